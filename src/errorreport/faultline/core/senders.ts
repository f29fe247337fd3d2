import { sendBeacon, sendImage } from "../../../shared/network/beacon";
import { fieldText, withoutSecrets } from "../../../shared/reporting/credential-removal";
import { globalsByName } from "../../../shared/runtime";
import { statisticsLogHost } from "../../../shared/settings/error-reporting";
import { encodeText } from "../../../shared/values/text-encoding";
import { isMacOsLike } from "../container/app-info";
import { wholeNow } from "./clock";
import type { LogRecord } from "./log-record";

const defaultPath = "/faultline.3?";
const maxQueryLength = 2083;
const maxImageQueryLength = 8192;
const truncatedLength = 512;

/** A record as a query string, without secrets and in its own order; `reverse1` comes last, and only when there is room for it. */
export function stringify(record: LogRecord) {
  const pairs: string[] = [];
  let last = "";
  for (const [name, value] of Object.entries(record)) {
    if (value === undefined) continue;
    const pair = `${name}=${encodeText(fieldText(name, value))}`;
    if (name === "reverse1") last = pair;
    else pairs.push(pair);
  }
  const query = pairs.join("&");
  return last && query.length + last.length <= maxQueryLength ? `${query}&${last}` : query;
}

/** The installed instance's `server` counts for the records of all instances. */
const logUrl = (path = defaultPath) =>
  `${window.Faultline2?._config?.server || `//${statisticsLogHost}`}${path}`;

/** Sends a query string by beacon; without beacons, not at all. */
export function post(query: string, path?: string) {
  sendBeacon(logUrl(path), JSON.stringify({ gmkey: "OTHER", gokey: encodeText(query) }));
}

/** Sends a query string as an image would, and shows that as a global until it has ended. */
export function push(query: string, path?: string) {
  let name = `jsFeImage_${wholeNow()}`;
  while (globalsByName[name]) name += "_";
  const end = () => {
    globalsByName[name] = null;
  };
  // The collector also learns the page's URL from the request, unless there is a secret in it.
  const isSafe = withoutSecrets(location.href) === location.href;
  const policy = isSafe ? "no-referrer-when-downgrade" : "origin";
  globalsByName[name] = sendImage(logUrl(path) + query, end, policy);
}

/** Sends a record's query string by beacon, or as an image request where beacons are missing or unwanted. */
export function transmit(record: LogRecord, query: string, atUnload?: boolean) {
  const avoidsBeacons = record.noPostAtIOS && isMacOsLike();
  if (typeof navigator.sendBeacon === "function" && !avoidsBeacons) post(query);
  // Nothing but a beacon outlives the page.
  else if (!atUnload || avoidsBeacons) {
    push(query.length > maxImageQueryLength ? stringify(truncate(record)) : query);
  }
}

function truncate(record: LogRecord) {
  const cut = (value: unknown) => value && String(value).slice(0, truncatedLength);
  return { ...record, msg: cut(record.msg), message: cut(record.message), stack: cut(record.stack) };
}
