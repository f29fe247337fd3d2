import { gatewayFallbackHost } from "../../shared/settings/gateway";
import { asRecord, isPlainObject } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { findStandardFetch } from "../fetch/standard-fetch";
import type { WrapperParams } from "./types";

// Report codes
const notLoadedCode = "0011";
const notFallbackCode = "0210";

/** Fetches a request's fallback document from the CDN. When there is none to use, `onError` gets the report code. */
export async function fetchFallback(params: WrapperParams, onError: (code: string) => void) {
  const body = await fetchBody(params).catch(() => undefined);
  const fallback = parseJson(body);
  if (isPlainObject(fallback) && !isLiveResponse(fallback)) return fallback;
  onError(body === undefined ? notLoadedCode : notFallbackCode);
  return undefined;
}

/** A success that isn't flagged as a fallback has reached the CDN by mistake. */
const isLiveResponse = ({ success, result }: Record<string, unknown>) =>
  !!success && !!result && !asRecord(result).backup;

async function fetchBody(params: WrapperParams) {
  if (typeof params.data === "string") params.data = JSON.parse(params.data);
  // Not the page's fetch: its replacement runs any URL with ".jsonp" in the path as a script.
  const response = await findStandardFetch()(fallbackUrl(params), { credentials: "omit" });
  return response.status === 200 ? response.text() : undefined;
}

/** The fallback file's name holds the request's data, sorted. */
function fallbackUrl({ api, v, data, requiredParams, encodeParam }: WrapperParams) {
  const encodeValue = encodeParam ? encodeURIComponent : escapePath;
  const fileName = Object.entries(data ?? {})
    .filter(([key, value]) => value !== undefined && value !== "" && (requiredParams?.includes(key) ?? true))
    .map(([key, value]) => `${escapePath(key)}-${encodeValue(String(value))}`)
    .sort()
    .join("_");
  return `//${gatewayFallbackHost}/gatx/${escapePath(`${api}_${v || "1.0"}`)}/${fileName}`;
}

/** "." or ".." as a path segment; browsers also take "%2e" for a dot, and drop blanks at the end of a URL. */
const dotSegment = /(^|\/)(\.|%2e){1,2}(\/|[\0- ]*$)/i;

/** Escapes only what would lead to another file: the files' names rely on the rest staying as it is. */
function escapePath(part: string) {
  const escaped = part.replace(/[?#\\\t\n\r]/g, encodeURIComponent);
  return dotSegment.test(escaped) ? escaped.replace(/\//g, "%2F") : escaped;
}
