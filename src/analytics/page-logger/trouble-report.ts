import { sendBeacon } from "../../shared/beacon";
import { encodeText } from "../../shared/text-encoding";
import { requestImage } from "./image-request";
import { type Params, scriptName, version } from "./logger";
import { pairs } from "./pairs";
import { recordAddress } from "./record-address";

/**
 * Tells the record log host of trouble in the logger itself. Nobody watches whether the report arrives: it
 * would be reported in turn, and so on, for as long as the host is out of reach.
 */
export function reportTrouble(details: Params) {
  const gokey = encodeText(pairs({ ...details, ratio: 1, jsver: scriptName, lver: version }));
  const address = recordAddress("/statora.logger.error");
  if (!sendBeacon(address, JSON.stringify({ gmkey: "OTHER", gokey }))) {
    requestImage(`${address}?gmkey=OTHER&gokey=${gokey}`);
  }
}
