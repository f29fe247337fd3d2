import { attempt } from "../shared/guarded";
import { sendImage } from "../shared/network/beacon";
import { cleanRecord } from "../shared/reporting/credential-removal";
import { statisticsLogHost } from "../shared/settings/error-reporting";
import { joinPairs } from "../shared/urls/query";
import { asRecord } from "../shared/values/objects";
import { encodeText } from "../shared/values/text-encoding";

export const maxMessageLength = 1000;

/** A query string of the fields in their order. The names need no encoding. */
export const toQuery = (fields: Record<string, unknown>) =>
  joinPairs(fields, (value) => encodeText(value ?? ""));

/** The log of the verification page and of the anti-robot scripts; `pid` tells them apart. */
export function sendLog(pid: string, code: number | string, msg: string, details?: Record<string, unknown>) {
  const record = cleanRecord({
    code,
    msg,
    pid,
    page: location.href.split(/[?#]/)[0],
    query: location.search.slice(1),
    hash: location.hash,
    referrer: document.referrer,
    title: document.title,
    ua: navigator.userAgent,
    ...details,
  });
  sendImage(`//${statisticsLogHost}/fsp.1.1?${toQuery(record)}`);
}

/** The JSON of an `Error` itself would be "{}". */
export const errorJson = (error: unknown) =>
  attempt(() => JSON.stringify(error instanceof Error ? { message: error.message } : error));

export const errorMessage = (error: unknown) => String(asRecord(error).message || errorJson(error));
