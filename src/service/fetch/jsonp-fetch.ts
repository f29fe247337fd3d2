import { isPlainObject } from "../../shared/objects";
import { randomInt } from "../../shared/random-ids";
import { jsonpResponse, openQuery } from "./jsonp-response";
import { param } from "./query-tool";
import { standardFetch } from "./standard-fetch";

interface JsonpFetchOptions {
  /** "JSONP" in any case makes it one; so does an address with ".jsonp" in its path. */
  method?: string;
  /** Milliseconds; 2000 by default. */
  timeout?: number;
  /** The query key that carries the function's name; "callback" by default. */
  jsonpCallback?: string;
  /** The function's name; an address that names one itself wins. */
  callback?: string;
  /** Goes into the query. */
  body?: any;
  [option: string]: unknown;
}

/** Takes the place of the page's fetch and sends JSONP requests too. */
function jsonpFetch(address: string, options?: JsonpFetchOptions): Promise<any> {
  const isJsonp = /^jsonp$/i.test(options?.method ?? "") || /^[^?#]*\.jsonp/i.test(address);
  return isJsonp ? sendJsonp(String(address), options || {}) : standardFetch(address, options);
}
jsonpFetch.jsonpcount = 0;
jsonpFetch.standard = standardFetch;

async function sendJsonp(url: string, options: JsonpFetchOptions) {
  const { timeout, body, jsonpCallback: key = "callback" } = options;
  const count = ++jsonpFetch.jsonpcount;
  const { address, callback = options.callback } = takeName(url, key);
  const name = callback || `jsonp_${Date.now() % 100000}${randomInt(1, 1000)}`;
  const query = body ? `${isPlainObject(body) ? param(body) : encodeURI(body)}&` : "";
  const response = await jsonpResponse(openQuery(address) + query, key, name, {
    timeoutMs: timeout || 2000,
    id: `${key}_${name}_${count}`,
    absorbLate: true,
  });
  return Object.assign(response, { text: async () => JSON.stringify(await response.json()) });
}

/** An address may name the function itself, also under a longer key, which then stays. */
function takeName(address: string, key: string): { address: string; callback?: string } {
  const at = address.indexOf("?") + 1;
  const pairs = at ? address.slice(at).replace(/#.*/, "").split("&") : [];
  const pair = pairs.find((pair) => pair.split("=")[0]!.endsWith(key));
  if (pair === undefined) return { address };
  const [name, ...value] = pair.split("=");
  const others = name === key ? pairs.filter((other) => other !== pair) : pairs;
  return {
    address: address.slice(0, at - 1) + (others.length ? `?${others.join("&")}` : ""),
    callback: value.join("="),
  };
}

(window as any).fetch = jsonpFetch;

export default jsonpFetch;
