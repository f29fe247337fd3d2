import { isPlainObject } from "../../shared/values/objects";
import { randomInt } from "../../shared/values/random-ids";
import { type JsonpResponse, jsonpResponse, openQuery } from "./jsonp-response";
import { param } from "./query-tool";
import { findStandardFetch } from "./standard-fetch";

interface JsonpFetchOptions extends Omit<RequestInit, "body"> {
  /** "JSONP" in any case selects JSONP; so does a URL with ".jsonp" in its path. */
  method?: string;
  /** In milliseconds. */
  timeout?: number;
  /** The query key that carries the callback's name; "callback" by default. */
  jsonpCallback?: string;
  /** The callback's name; a URL that names one itself wins. */
  callback?: string;
  /** With JSONP it goes into the query, and may be a plain object. */
  body?: RequestInit["body"] | Record<string, unknown>;
}

const defaultTimeoutMs = 2000;
const standardFetch = findStandardFetch();

/** Takes the place of the page's fetch and sends JSONP requests too. */
function jsonpFetch(
  url: string,
  options?: JsonpFetchOptions,
): Promise<JsonpResponse & { text(): Promise<string> }> {
  const isJsonp = /^jsonp$/i.test(options?.method ?? "") || /^[^?#]*\.jsonp/i.test(url);
  // What a body may be is for the browser to judge.
  return isJsonp ? sendJsonp(String(url), options || {}) : standardFetch(url, options as RequestInit);
}
jsonpFetch.jsonpcount = 0;
jsonpFetch.standard = standardFetch;

async function sendJsonp(givenUrl: string, options: JsonpFetchOptions) {
  const { timeout, body, jsonpCallback: callbackKey = "callback" } = options;
  const count = ++jsonpFetch.jsonpcount;
  const { url, callback = options.callback } = extractCallback(givenUrl, callbackKey);
  const callbackName = callback || `jsonp_${Date.now() % 100_000}${randomInt(1, 1000)}`;
  const query = body ? `${isPlainObject(body) ? param(body) : encodeURI(String(body))}&` : "";
  const response = await jsonpResponse(openQuery(url) + query, callbackKey, callbackName, {
    timeoutMs: timeout || defaultTimeoutMs,
    id: `${callbackKey}_${callbackName}_${count}`,
  });
  return Object.assign(response, { text: async () => JSON.stringify(await response.json()) });
}

/** A URL may name the callback itself, also under a longer key such as `jsonpcallback`, which then stays in it. */
function extractCallback(url: string, callbackKey: string): { url: string; callback?: string } {
  const queryStart = url.indexOf("?") + 1;
  const pairs = queryStart ? url.slice(queryStart).replace(/#.*/, "").split("&") : [];
  const pair = pairs.find((pair) => pair.split("=")[0]!.endsWith(callbackKey));
  if (pair === undefined) return { url };
  const [key, ...value] = pair.split("=");
  const others = key === callbackKey ? pairs.filter((other) => other !== pair) : pairs;
  return {
    url: url.slice(0, queryStart - 1) + (others.length ? `?${others.join("&")}` : ""),
    callback: value.join("="),
  };
}

Object.assign(window, { fetch: jsonpFetch });

export default jsonpFetch;
