import { statisticsLogHost } from "../../shared/settings/error-reporting";
import { encodeText } from "../../shared/text-encoding";
import { isAppleLike } from "./container";
import { wholeNow } from "./page-state";

export type LogRecord = Record<string, any>;

const path = "/faultline.3?";
const longestQuery = 2083;
const longestImageQuery = 8192;
const shortenedText = 512;

/** Zero and false are values too. */
export function withoutEmpty(record: LogRecord) {
  const rest: LogRecord = {};
  for (const name of Object.keys(record)) {
    const value = record[name];
    if (value !== "" && value !== null && value !== undefined) rest[name] = value;
  }
  return rest;
}

/** A record as `name=value` pairs in its own order; `reverse1` comes last, and only when there is room for it. */
export function stringify(record: LogRecord) {
  const filled = withoutEmpty(record);
  const pairs: string[] = [];
  let last = "";
  for (const name of Object.keys(filled)) {
    const pair = `${name}=${encodeText(filled[name])}`;
    if (name === "reverse1") last = pair;
    else pairs.push(pair);
  }
  const text = pairs.join("&");
  return last && text.length + last.length <= longestQuery ? `${text}&${last}` : text;
}

function logAddress() {
  const { _config = {} } = (window as any).Faultline2 || {};
  return (_config.server || `//${statisticsLogHost}`) + path;
}

export function post(query: string) {
  navigator.sendBeacon(logAddress(), JSON.stringify({ gmkey: "OTHER", gokey: encodeText(query) }));
}

function requestImage(query: string) {
  // Held by the page until it has loaded, or the browser may drop the request.
  const page = window as any;
  let name = `jsFeImage_${wholeNow()}`;
  while (page[name]) name += "_";
  const image = new Image();
  page[name] = image;
  image.onload = image.onerror = () => {
    page[name] = null;
  };
  image.referrerPolicy = "no-referrer-when-downgrade";
  image.src = logAddress() + query;
}

/** Posts a record's query text, or requests it as a picture where that isn't possible or not wanted. */
export function transmit(record: LogRecord, query: string, atUnload?: boolean) {
  const avoidsBeacons = record.noPostAtIOS && isAppleLike();
  if (typeof navigator.sendBeacon === "function" && !avoidsBeacons) post(query);
  // Nothing but a beacon outlives the page.
  else if (!atUnload || avoidsBeacons) {
    requestImage(query.length > longestImageQuery ? stringify(shorten(record)) : query);
  }
}

function shorten(record: LogRecord) {
  const cut = (text: unknown) => text && String(text).slice(0, shortenedText);
  return { ...record, msg: cut(record.msg), message: cut(record.message), stack: cut(record.stack) };
}
