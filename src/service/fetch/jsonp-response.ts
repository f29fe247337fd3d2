import { callbackQueryValue, type JsonpOptions, requestJsonp } from "../../shared/network/jsonp";

/** As much of a `Response` as JSONP can offer. */
export interface JsonpResponse {
  ok: boolean;
  json(): Promise<unknown>;
}

/** Requests JSONP for callers who expect the response of a fetch. `url` ends in "?" or "&". */
export async function jsonpResponse(
  url: string,
  callbackKey: string,
  callbackName: string,
  options: JsonpOptions,
): Promise<JsonpResponse> {
  try {
    const fullUrl = `${url}${callbackKey}=${callbackQueryValue(callbackName)}`;
    const data = await requestJsonp(fullUrl, callbackName, options);
    return { ok: true, json: () => Promise.resolve(data) };
  } catch (reason) {
    throw new Error(`JSONP request to ${url} ${reason === "timeout" ? "timed out" : "error"}`);
  }
}

/** The URL, ready for a further query parameter: without its fragment, and ending in "?" or "&". */
export function openQuery(url: string) {
  const base = url.replace(/#.*/, "");
  return base + (base.includes("?") ? "&" : "?");
}
