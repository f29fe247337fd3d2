import { monitoringConfigurationSign, monitoringUploadSign } from "../../shared/settings/monitoring";
import { joinPairs } from "../../shared/urls/query";
import { randomUuid } from "../../shared/values/random-ids";
import { encodeText } from "../../shared/values/text-encoding";
import type { LogRecord } from "./log-record";

/** Collectors read who reports from a "header", which browsers send as a parameter of the URL. */
export const withHeader = (url: string, header: string) => `${url}?obsly-header=${encodeText(header)}`;

export const nowInSeconds = () => Math.floor(Date.now() / 1000);
export const sequenceNumber = () => Date.now() + Math.floor(Math.random() * 10);

export const uploadPath = "/api/v1/jssdk/upload";

/** `app` is the id under which the page is monitored. */
export const uploadHeader = (app: unknown, { uid, w_rel, type, sdk_ver }: LogRecord) =>
  joinPairs({
    app: app ?? "",
    cp: "none",
    de: 4,
    seq: sequenceNumber(),
    tm: nowInSeconds(),
    ud: encodeText(uid),
    ver: w_rel ?? "",
    type,
    sver: sdk_ver,
    sign: monitoringUploadSign,
  });

/** Is this URL, without its query, one of a monitoring collector's, wherever that may be? */
export const isCollectorUrl = (url: string) => /\/api\/v1\/(jssdk\/upload|jconfig)$/.test(url);

/** Where a page gets its sampling rates. */
export function configUrl(endpoint: string, app: unknown, version: string) {
  const header = {
    app: app ?? "",
    tm: nowInSeconds(),
    ud: randomUuid(),
    sver: version,
    sign: monitoringConfigurationSign,
  };
  return withHeader(`${endpoint}/api/v1/jconfig`, joinPairs(header));
}
