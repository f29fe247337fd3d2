import type { Foreign } from "../../shared/foreign";
import { guarded } from "../../shared/guarded";
import { requestJsonp } from "../../shared/network/jsonp";
import { appendQuery } from "../../shared/urls/query";
import { guid, param } from "./helpers";

const defaultTimeoutSeconds = 30;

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
  const { url, data, jsonpCallback = guid("jsonp"), scriptCharset: charset, timeout } = options;
  const src = appendQuery(url, param({ ...data, callback: jsonpCallback }));
  const timeoutMs = (timeout || defaultTimeoutSeconds) * 1000;
  requestJsonp(src, jsonpCallback, { charset, timeoutMs }).then(
    (response) => {
      guarded(options.success, options, response);
      guarded(options.complete, options, response);
    },
    () => {
      guarded(options.error, options);
      guarded(options.complete, options);
    },
  );
}

export function jsonp(url: string, success: IoOptions["success"]): void {
  IO({ url, success });
}
