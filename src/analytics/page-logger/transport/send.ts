import { postRecord, sendBeacon } from "../../../shared/network/beacon";
import { secureScheme } from "../../../shared/settings/url-parts";
import { appendQuery, decodeSafely } from "../../../shared/urls/query";
import { asRecord, type UnknownRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { pairs } from "../../common/pairs";
import { setting } from "../core/meta-info";
import { cleanLog } from "./clean-log";
import { reportOwnError } from "./error-report";
import { requestImage } from "./image-request";

const minTimeoutMs = 1000;
const maxTimeoutMs = 10_000;
const defaultTimeoutMs = 5000;
/** Many servers refuse longer ones. */
const maxUrlLength = 8000;

/** Posts a beacon or requests an image; a string of parameters is sent as it is. Returns the URL requested. */
export function send(url: string, given: unknown = "", method?: string) {
  const params = cleanLog(typeof given === "string" ? given : asRecord(given));
  const cleanUrl = url.replace(/\?(.+)/, (_, query: string) => `?${cleanLog(query)}`);
  const endpoint = url.startsWith("//") ? pageScheme() + cleanUrl : cleanUrl;
  const serialize = (encode: (values: UnknownRecord) => string) =>
    typeof params === "string" ? params : encode(params);
  if (method === "POST") {
    const body = serialize(encodedJson);
    const isSent = sendBeacon(endpoint, body) || (body.length > maxUrlLength && postRecord(endpoint, body));
    if (isSent) return endpoint;
  }

  // A bare "#" would end the query there.
  const imageUrl = appendQuery(endpoint, serialize(pairs).replace(/#/g, "%23"));
  requestImage(imageUrl, imageTimeoutMs(), (message, error) => {
    const logid = /cache=(\w+)/.exec(decodeSafely(imageUrl))?.[1] ?? "";
    reportOwnError({ message, error, filename: "sendImg", logid });
  });
  return imageUrl;
}

/** A frame without a URL of its own (`srcdoc`, "about:blank") takes the scheme of the page around it. */
const pageScheme = () => /https?:/.exec(location.protocol + document.baseURI)?.[0] ?? secureScheme;

/** The collector decodes every value but the device id. */
function encodedJson(params: UnknownRecord) {
  const encoded: UnknownRecord = {};
  for (const key of Object.keys(params)) {
    encoded[key] = key === "cna" ? params[key] : encodeText(params[key] ?? "");
  }
  return JSON.stringify(encoded);
}

function imageTimeoutMs() {
  const timeoutMs = Number(setting("statora-beaconry-timeout"));
  const isValid = Number.isInteger(timeoutMs) && timeoutMs >= minTimeoutMs && timeoutMs <= maxTimeoutMs;
  return isValid ? timeoutMs : defaultTimeoutMs;
}
