/*
 * Sends one request through whichever request function the host offers and reports how it ended.
 * `get` picks the function by name, builds the request and hands it over; a response, a failure
 * reported by the host, an exception and the time limit all lead to the same `finish`, which
 * passes on only the first. Failures are printed as warnings and come back as an outcome, so
 * callers need no error handling of their own.
 */
import type { HostRequest, MiniProgramHost } from "../../../platform/hosts/mini-program";
import { attempt } from "../../../shared/guarded";
import { asRecord, isObject } from "../../../shared/values/objects";
import { printWarning } from "../core/common";
import { getContext } from "../core/environment";
import { firstOutcome } from "../core/first-outcome";

export const defaultTimeoutMs = 3000;

interface RequestOptions
  extends Partial<Pick<HostRequest, "dataType" | "timeout" | "method" | "data" | "_extInfo">> {
  /** The name of the host's request function. */
  requestMethodName?: string;
}

/** The host's response; or, with `failure`, what went wrong. */
interface Outcome {
  failure?: true;
  /**
   * With `failure` this is the host's error, or the message where there is no error to give.
   */
  data?: unknown;
}

const missingFunction = (name: string) => `方法"${name}"不存在!`;

function failure(message: string, data: unknown = message): Outcome {
  printWarning(message);
  return { failure: true, data };
}

/** Makes a request through the mini-program's host. The callback gets exactly one outcome. */
export function get(url: string, options: RequestOptions, callback: (outcome: Outcome) => void = () => {}) {
  const host = getContext();
  const name = requestFunctionName(host, options.requestMethodName);
  // Looked up by name, so the value may be anything; a non-function ends here, before a timer is
  // started.
  const send = asRecord(host)[name];
  if (typeof send !== "function") return callback(failure(missingFunction(name)));

  // `data` is used for a POST only; with a GET the same fields must already be in the URL.
  const { data, _extInfo } = options;
  const timeout = options.timeout || defaultTimeoutMs;
  const finish = firstOutcome(callback, timeout, () =>
    failure(`statora日志请求"${url}超时", 超时时长${timeout}ms`),
  );
  const fail = (error: unknown) =>
    finish(failure(`statora日志请求"${url}"失败，原因：${attempt(() => JSON.stringify(error))}`, error));
  const request: HostRequest = {
    url,
    method: options.method || "GET",
    dataType: options.dataType || "base64",
    timeout,
    success: finish,
    fail,
    ...(_extInfo && { _extInfo }),
  };
  if (request.method === "POST" && isObject(data)) {
    // `httpRequest` would send an object as a form.
    const json = { headers: { "Content-Type": "application/json" }, dataType: "json" };
    const body = name === "httpRequest" ? { ...json, data: JSON.stringify(data) } : { data };
    // The fields now travel in the body, so the query that repeats them is cut off.
    Object.assign(request, { url: url.split("?")[0] }, body);
  }
  // The host stays `this` for its own function.
  attempt(() => send.call(host, request), fail);
}

function requestFunctionName(host: MiniProgramHost, wanted?: string) {
  // A wanted name that the host lacks falls back to "request" without a warning.
  if (wanted && asRecord(host)[wanted]) return wanted;
  if (host.request) return "request";
  printWarning(missingFunction("request"));
  return "httpRequest";
}
