import type { Tessel } from "../../../platform/tessel/page-framework";
import { readCookie } from "../../../shared/cookies";
import { attempt } from "../../../shared/guarded";
import { joinPairs } from "../../../shared/urls/query";
import { encodeText } from "../../../shared/values/text-encoding";
import { statisticsUrl } from "../common/environment";
import { mallNamespace } from "./namespace";

export interface ErrorLogRecord {
  url?: string;
  /** In epoch milliseconds. Default: now. */
  time?: number;
  category?: string;
  desc?: string;
  /** How many occurrences this record stands for. */
  sampling?: number;
  line?: number;
}

export function sendFaultline(framework: Tessel, entry: ErrorLogRecord = {}) {
  const { url = "", time = Date.now(), category = "", desc = "", sampling = 1, line = 0 } = entry;
  sendLogLine(framework, `[u${url}][t${time}][c${category}][r${sampling}]${desc}`, location.href, line);
}

export function sendLogLine({ DOM }: Tessel, message: string, file: string, line: number) {
  const { record, withoutSecrets } = mallNamespace().globalToolFn;
  const nick = attempt(() => decodeURIComponent(readCookie("_nk_") || "")) || "";
  const fields = {
    type: 9,
    id: "faultline",
    v: "1.0.11",
    nick,
    msg: withoutSecrets(message),
    file: withoutSecrets(file),
    ua: navigator.userAgent,
    line,
    scrolltop: document.documentElement.scrollTop || document.body?.scrollTop || 0,
    screen: `${screen.width}x${screen.height}`,
    viewport: `${DOM.viewportWidth()}x${DOM.viewportHeight()}`,
    t: Date.now(),
  };
  record(statisticsUrl(`/faultline.2?${joinPairs(fields, encodeText)}`));
}
