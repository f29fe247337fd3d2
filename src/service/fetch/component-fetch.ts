import { randomInt } from "../../shared/values/random-ids";
import { type JsonpResponse, jsonpResponse, openQuery } from "./jsonp-response";

interface JsonpOptions {
  mode: "jsonp";
  /** In milliseconds. */
  timeout?: number;
  /** The query key that carries the callback's name; "callback" by default. */
  jsonpCallback?: string;
  jsonpCallbackFunctionName?: string;
  /** Request the script in anonymous cross-origin mode. */
  jsonpScriptCORS?: boolean;
}

const defaultTimeoutMs = 5000;

/** The page's fetch, with the further mode "jsonp". */
export default function componentFetch(url: string, options?: RequestInit): Promise<Response>;
export default function componentFetch(
  url: string,
  options: JsonpOptions | RequestInit,
): Promise<JsonpResponse>;
export default function componentFetch(url: string, options: JsonpOptions | RequestInit = {}) {
  if (options.mode !== "jsonp") return fetch(url, options);
  const {
    timeout = defaultTimeoutMs,
    jsonpCallback = "callback",
    jsonpCallbackFunctionName = `jsonp_${Date.now()}_${randomInt(1, 100_000)}`,
    jsonpScriptCORS,
  } = options;
  return jsonpResponse(openQuery(url), jsonpCallback, jsonpCallbackFunctionName, {
    timeoutMs: timeout,
    crossorigin: jsonpScriptCORS === true,
  });
}
