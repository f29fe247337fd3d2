import { monitoringConfigurationSign, monitoringUploadSign } from "../../shared/settings/monitoring";
import { encodeText } from "../../shared/text-encoding";
import type { LogRecord } from "./log-record";

/** Collectors read who reports from this "header", which is a parameter of the URL. */
const withHeader = (url: string, header: object) => `${url}?obsly-header=${encodeText(plainPairs(header))}`;

/** `a=1&b=2`, without any encoding. */
export const plainPairs = (values: object) =>
  Object.entries(values)
    .map(([name, value]) => `${name}=${value}`)
    .join("&");

const nowInSeconds = () => Math.floor(Date.now() / 1000);

/** Where a record goes. `app` is the id under which the page is monitored. */
export function uploadUrl(endpoint: string, app: string, { uid, w_rel, type, sdk_ver }: LogRecord) {
  return withHeader(`${endpoint}/api/v1/jssdk/upload`, {
    app,
    cp: "none",
    de: 4,
    seq: Date.now() + Math.floor(Math.random() * 10),
    tm: nowInSeconds(),
    ud: encodeText(uid),
    ver: w_rel,
    type,
    sver: sdk_ver,
    sign: monitoringUploadSign,
  });
}

/** Where a page gets its sampling rates. */
export function configUrl(endpoint: string, app: string, requestId: string, version: string) {
  return withHeader(`${endpoint}/api/v1/jconfig`, {
    app,
    tm: nowInSeconds(),
    ud: requestId,
    sver: version,
    sign: monitoringConfigurationSign,
  });
}
