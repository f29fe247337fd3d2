import { sendBeacon } from "../../shared/beacon";
import { appendQuery, decodeSafely } from "../../shared/query";
import { secureScheme } from "../../shared/settings/url-parts";
import { encodeText } from "../../shared/text-encoding";
import { requestImage } from "./image-request";
import type { Params } from "./logger";
import { setting } from "./meta-info";
import { pairs } from "./pairs";
import { reportTrouble } from "./trouble-report";

/** Sends anything to a log address; text parameters go as they stand. Answers the address. */
export function send(address: string, params: Params | string = "", method?: string) {
  const target = address.startsWith("//") ? pageScheme() + address : address;
  if (method === "POST" && sendBeacon(target, typeof params === "string" ? params : encodedJson(params))) {
    return target;
  }
  const query = typeof params === "string" ? params : pairs(params);
  // A bare "#" would end the query there.
  const full = appendQuery(target, query.replace(/#/g, "%23"));
  return requestImage(full, timeLimit(), (message, error) => {
    const logid = /cache=(\w+)/.exec(decodeSafely(full))?.[1] ?? "";
    reportTrouble({ message, error, filename: "sendImg", logid });
  });
}

/** A frame whose document has no address of its own has the scheme of the page around it. */
const pageScheme = () => /https?:/.exec(location.protocol + document.baseURI)?.[0] ?? secureScheme;

function encodedJson(params: Params) {
  const encoded: Params = {};
  for (const key of Object.keys(params)) {
    encoded[key] = key === "cna" ? params[key] : encodeText(params[key] ?? "");
  }
  return JSON.stringify(encoded);
}

function timeLimit() {
  const limit = Number(setting("statora-beaconry-timeout"));
  return Number.isInteger(limit) && limit >= 1000 && limit <= 10000 ? limit : 5000;
}
