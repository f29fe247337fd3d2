import { attempt } from "../../shared/guarded";
import { withoutSecrets } from "../../shared/reporting/credential-removal";
import { asRecord } from "../../shared/values/objects";
import type { Feature } from "./build";
import { now } from "./core/clock";
import { quietly } from "./core/debug";
import type { LogRecord } from "./core/log-record";
import { onUnload } from "./core/unload";
import { pushCustom } from "./reporter/business-reports";

/** Counted from navigation start. */
const defaultCheckTimeMs = 10_000;
const maxHtmlLength = 20_000;

/** Reports a page that shows no text some time after it was opened, or when it is left before. */
export const whiteScreenCheck: Feature = () => (reporter) => {
  const settings = asRecord(reporter._config.whiteScreen);
  if (settings.enable !== undefined && !settings.enable) return;
  let isDone = false;

  const check = (atUnload: boolean) => {
    if (isDone) return;
    isDone = true;
    const record = quietly(() => blankPageRecord(settings, atUnload));
    if (record) pushCustom(reporter, record);
  };

  const checkTimeMs = Number(settings.startTime) || defaultCheckTimeMs;
  const timer = setTimeout(check, Math.max(checkTimeMs - now(), 0), false);
  if (settings.checkWhenUnload === false) return;
  onUnload(() => {
    clearTimeout(timer);
    // A page that is still loading has every right to be blank.
    if (document.readyState === "complete") check(true);
  });
};

/** None for a page that shows text. Images alone don't count. */
function blankPageRecord({ rootElementId, sampling, uploadInnerHtml }: LogRecord, atUnload: boolean) {
  const record = (message: string, hasPaint: unknown, hasImage: unknown) => ({
    code: "faultline_white_screen",
    message,
    sampling: sampling || 1,
    d1: `fcp: ${hasPaint}`,
    d2: `img: ${hasImage}`,
  });
  const root = rootElementId ? document.getElementById(String(rootElementId)) : document.body;
  if (rootElementId && !root)
    return record(`没有查找到id为：${rootElementId} 的节点！`, "not-exec", "not-exec");
  if (root && attempt(() => showsText(root))) return undefined;
  const hasPaint = attempt(() => performance.getEntriesByName("first-contentful-paint").length > 0);
  const hasImage =
    !!root && [...root.querySelectorAll("img")].some((image) => image.naturalHeight && image.clientHeight);
  return {
    ...record("textRendered: false", hasPaint, hasImage),
    c1: atUnload,
    checkTime: now(),
    html: uploadInnerHtml ? bodyMarkup() : undefined,
  };
}

const bodyMarkup = () => withoutSecrets(document.body?.innerHTML ?? "").slice(0, maxHtmlLength);

/** Of an element that isn't laid out, `innerText` is all that it holds, hidden or not. */
const showsText = (root: HTMLElement) =>
  // biome-ignore lint/performance/useDomNodeTextContent: only rendered text counts
  !!root.innerText && (root.getClientRects().length > 0 || getComputedStyle(root).display === "contents");
