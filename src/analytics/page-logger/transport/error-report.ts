import type { LogParams } from "../../../platform/contracts/logger";
import { sendBeacon } from "../../../shared/network/beacon";
import { cleanRecord } from "../../../shared/reporting/credential-removal";
import { encodeText } from "../../../shared/values/text-encoding";
import { pairs } from "../../common/pairs";
import { scriptName, version } from "../core/state";
import { requestImage } from "./image-request";
import { recordUrl } from "./log-hosts";

/**
 * Reports an error of the logger itself. The report isn't watched: its failure would be reported in turn, and
 * so on, for as long as the host is unreachable.
 */
export function reportOwnError(details: LogParams) {
  const gokey = encodeText(pairs(cleanRecord({ ...details, ratio: 1, jsver: scriptName, lver: version })));
  const url = recordUrl("/statora.logger.error");
  if (!sendBeacon(url, JSON.stringify({ gmkey: "OTHER", gokey }))) {
    requestImage(`${url}?gmkey=OTHER&gokey=${gokey}`);
  }
}
