import type { Foreign } from "../../shared/foreign";
import { guarded } from "../../shared/guarded";
import { element } from "../../shared/markup";
import { cancelScript } from "../../shared/network/script-element";
import { globalsByName } from "../../shared/runtime";
import { appendQuery } from "../../shared/urls/query";
import { guid, param } from "./helpers";

interface IoOptions {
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
  const receive = (value: unknown) => {
    response = [value];
  };
  globalsByName[name] = receive;
  const src = appendQuery(url, param({ ...data, callback: name }));
  // The charset counts only if it is there when the script is inserted.
  const script = element("script", { src, charset });
  script.onload = script.onerror = finish;
  document.head.append(script);
  const timer = timeout && setTimeout(finish, timeout * 1000);

  function finish() {
    clearTimeout(timer);
    script.onload = script.onerror = null;
    // After a timeout it would miss its callback, or call that of a later request with the same name.
    cancelScript(script);
    if (globalsByName[name] === receive) delete globalsByName[name];
    if (response) guarded(options.success, options, ...response);
    else guarded(options.error, options);
    guarded(options.complete, options, response?.[0]);
  }
}

export function jsonp(url: string, success: IoOptions["success"]): void {
  IO({ url, success });
}
