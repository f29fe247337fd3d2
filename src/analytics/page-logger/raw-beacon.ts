import { sendBeacon } from "../../shared/beacon";
import { appendQuery } from "../../shared/query";
import { secureScheme } from "../../shared/settings";
import { encodeText } from "../../shared/text-encoding";
import { requestImage } from "./image-request";
import type { Params } from "./logger";
import { setting } from "./meta-info";
import { pairs } from "./pairs";

/** Sends anything to a log address; text parameters go as they stand. Answers the address. */
export function send(address: string, params: Params | string = "", method?: string) {
  const target = address.startsWith("//") ? pageScheme() + address : address;
  if (method === "POST" && sendBeacon(target, typeof params === "string" ? params : encodedJson(params))) {
    return target;
  }
  const query = typeof params === "string" ? params : pairs(params);
  // A bare "#" would end the query there.
  return requestImage(appendQuery(target, query.replace(/#/g, "%23")), timeLimit());
}

/** A frame whose document has no address of its own has the scheme of the page around it. */
const pageScheme = () =>
  /^https?:/.exec(location.protocol)?.[0] ?? /^https?:/.exec(document.baseURI)?.[0] ?? secureScheme;

function encodedJson(params: Params) {
  const encoded: Params = {};
  for (const key of Object.keys(params)) {
    encoded[key] = key === "cna" ? params[key] : encodeText(params[key] ?? "");
  }
  return JSON.stringify(encoded);
}

function timeLimit() {
  const wanted = String(setting("statora-beaconry-timeout") ?? "");
  const limit = /^\d+$/.test(wanted) ? Number(wanted) : 0;
  return limit >= 1000 && limit <= 10000 ? limit : 5000;
}
