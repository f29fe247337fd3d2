import { randomInt } from "../../shared/random-ids";
import { jsonpResponse, openQuery } from "./jsonp-response";

interface ComponentFetchOptions {
  /** "jsonp" makes it a JSONP request; anything else is for the page's own fetch. */
  mode?: string;
  /** Milliseconds; 5000 by default. */
  timeout?: number;
  /** The query key that carries the function's name; "callback" by default. */
  jsonpCallback?: string;
  jsonpCallbackFunctionName?: string;
  /** Request the script in anonymous cross-origin mode. */
  jsonpScriptCORS?: boolean;
  [option: string]: unknown;
}

export default function componentFetch(address: string, options: ComponentFetchOptions = {}): Promise<any> {
  if (options.mode !== "jsonp") return fetch(address, options as RequestInit);
  const {
    timeout = 5000,
    jsonpCallback = "callback",
    jsonpCallbackFunctionName = `jsonp_${Date.now()}_${randomInt(1, 100000)}`,
    jsonpScriptCORS,
  } = options;
  return jsonpResponse(openQuery(address), jsonpCallback, jsonpCallbackFunctionName, {
    timeoutMs: timeout,
    crossorigin: jsonpScriptCORS === true,
  });
}
