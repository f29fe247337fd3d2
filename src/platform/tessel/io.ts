import type { Foreign } from "../../shared/foreign";
import { guarded } from "../../shared/guarded";
import { appendQuery } from "../../shared/query";
import { globalsByName } from "../../shared/runtime";
import { addScript } from "../../shared/script-element";
import { delay } from "../../shared/with-timeout";
import { guid, param } from "./helpers";

export interface IoOptions {
  url: string;
  data?: object;
  /** The only kind that there is. */
  dataType?: "jsonp";
  scriptCharset?: string;
  /** The name of the global that the response calls. Default: a new one. */
  jsonpCallback?: string;
  /** Seconds. */
  timeout?: number;
  success?(data: Foreign): void;
  error?(): void;
  /** After either of the two; without data on failure. */
  complete?(data?: Foreign): void;
}

/** A JSONP request. Pages call it with and without `new`. */
export function IO(options: IoOptions): void {
  const { url, data = {}, jsonpCallback: name = guid("jsonp"), scriptCharset: charset, timeout } = options;
  let response: [data: unknown] | undefined;
  // It stays after a timeout, so that a late response raises no error.
  const receive = (value: unknown) => {
    response = [value];
  };
  globalsByName[name] = receive;
  const { element, loaded } = addScript(appendQuery(url, param({ ...data, callback: name })));
  if (charset) element.setAttribute("charset", charset);
  const ended = timeout ? Promise.race([loaded, delay(timeout * 1000)]) : loaded;
  ended.then(finish, finish);

  function finish() {
    element.remove();
    if (response && globalsByName[name] === receive) delete globalsByName[name];
    if (response) guarded(options.success, options, ...response);
    else guarded(options.error, options);
    guarded(options.complete, options, response?.[0]);
  }
}

export function jsonp(url: string, success: IoOptions["success"]): void {
  IO({ url, success });
}
