// How a fallback file is fetched: as a script on web pages, as text in mini-programs and in the native engine.
import { engineModule } from "../../../platform/hosts/native-engine";
import { withTimeout } from "../../../shared/async/with-timeout";
import { callbackQueryValue, requestJsonp } from "../../../shared/network/jsonp";
import { globalScope, inMiniProgram, isNatyx } from "../../../shared/runtime";
import { secureScheme } from "../../../shared/settings/url-parts";
import { asRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";

export interface FileOptions {
  url: string;
  /** The name of the function that the file calls. */
  callback: string;
  /** Milliseconds. */
  timeout: number;
  jsonpScriptCORS?: boolean;
}

export async function fetchFile({ url, callback, timeout, jsonpScriptCORS }: FileOptions) {
  // An existing query is continued: "/f?x=1" gets "&", "/f" gets "?".
  const base = `${url}${url.includes("?") ? "&" : "?"}`;
  const jsonpUrl = `${base}callback=${callbackQueryValue(callback)}`;
  const fail = (reason: unknown) => {
    throw new Error(`JSONP request to ${base} ${reason === "timeout" ? "timed out" : "error"}`);
  };
  // Only the two text transports need this timer; `requestJsonp` is given the time limit itself.
  const inTime = (request: Promise<unknown>) => withTimeout(request, timeout, () => fail("timeout"));
  if (inMiniProgram) return inTime(fetchInMiniProgram(url));
  // A URL that already contains "callback" goes to the engine unchanged.
  if (isNatyx()) return inTime(fetchInEngine(url.includes("callback") ? url : jsonpUrl));
  return requestJsonp(jsonpUrl, callback, { timeoutMs: timeout, crossorigin: jsonpScriptCORS }).catch(fail);
}

/** A mini-program can't run a fallback file; the document is the JSON between its parentheses. */
export async function fetchInMiniProgram(url: string): Promise<unknown> {
  const response = await new Promise<{ data?: unknown }>((success, fail) => {
    const { my } = globalScope;
    // A throw inside the promise's executor becomes a rejection, so callers see it like a failed
    // request.
    if (!my?.request) throw new Error("the mini-program can't send requests");
    const fullUrl = url.startsWith("http") ? url : secureScheme + url;
    my.request({ url: fullUrl, method: "GET", dataType: "text", success, fail });
  });
  // This rejects with the response object itself, which is not an `Error`.
  if (!response.data) throw response;
  const script = String(response.data);
  // The + 1 skips the opening parenthesis and keeps the closing brace: `cb({"a":1})` is cut from 3
  // to 10, which leaves `{"a":1}`. Without parentheses both ends are 0, and parsing the empty text
  // throws.
  return JSON.parse(script.slice(script.indexOf("({") + 1, script.lastIndexOf("})") + 1));
}

type StreamRequest = (request: object, onDone: (response: unknown) => void) => void;

/** The engine's module "stream". Older engines have only `sendHttp`. */
interface Stream {
  fetch?: StreamRequest;
  sendHttp?: StreamRequest;
}

async function fetchInEngine(givenUrl: string) {
  const stream = engineModule<Stream>("stream");
  const lacksScheme = givenUrl.startsWith("//");
  if (lacksScheme) console.error(`Failed to parse URL from ${givenUrl}, URL scheme is must in Natyx. `);
  // "//cdn/f" takes the page's protocol, or the secure scheme where there is no location.
  const url = lacksScheme ? (globalScope.location?.protocol || secureScheme) + givenUrl : givenUrl;
  const response = await new Promise((resolve) => {
    if (stream.fetch) stream.fetch({ url, method: "GET", type: "jsonp" }, resolve);
    else if (stream.sendHttp) stream.sendHttp({ url, method: "GET" }, resolve);
    else throw new Error("No fetch or sendhttp service");
  }).then(parseIfText);
  // `sendHttp` hands over the file's data directly, while `fetch` wraps it in an object with `ok`,
  // `status` and `data`.
  if (!stream.fetch) return response;
  const { ok, status, statusText, data } = asRecord(response);
  if (!ok) throw new Error(`${status} ${statusText}`);
  // The data can be JSON text inside the parsed response, so it needs a parse of its own.
  return parseIfText(data);
}

function parseIfText(value: unknown) {
  // Broken JSON gives undefined here, and so does a response without data; both end in the same
  // error.
  const parsed = typeof value === "string" ? parseJson(value) : value;
  if (parsed === undefined) throw new Error("the response.data in not valid json");
  return parsed;
}
