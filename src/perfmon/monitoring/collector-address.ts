import { monitoringConfigurationSign, monitoringUploadSign } from "../../shared/settings/monitoring";
import { encodeText } from "../../shared/text-encoding";
import type { LogRecord } from "./log-record";

/** Collectors read who reports from this header, which travels in the address. */
const withHeader = (address: string, header: LogRecord) =>
  `${address}?obsly-header=${encodeText(plainPairs(header))}`;

/** `a=1&b=2`, without any encoding. */
export const plainPairs = (values: LogRecord) =>
  Object.keys(values)
    .map((name) => `${name}=${values[name]}`)
    .join("&");

const seconds = () => Math.floor(Date.now() / 1000);

/** Where a record goes. `app` is the id under which the page is monitored. */
export function uploadAddress(endpoint: string, app: string, { uid, w_rel, type, sdk_ver }: LogRecord) {
  return withHeader(`${endpoint}/api/v1/jssdk/upload`, {
    app,
    cp: "none",
    de: 4,
    seq: Date.now() + Math.floor(Math.random() * 10),
    tm: seconds(),
    ud: encodeText(uid),
    ver: w_rel,
    type,
    sver: sdk_ver,
    sign: monitoringUploadSign,
  });
}

/** Where the sampling rates for a page are to be had. */
export function configurationAddress(endpoint: string, app: string, ud: string, sver: string) {
  return withHeader(`${endpoint}/api/v1/jconfig`, {
    app,
    tm: seconds(),
    ud,
    sver,
    sign: monitoringConfigurationSign,
  });
}
