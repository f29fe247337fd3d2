import { type JsonpFailure, requestJsonp } from "../../../shared/network/jsonp";
import { abortResult, defaultTimeoutMs, timeoutResult } from "../results";
import { serializeQuery } from "../steps/signed-url";
import type { ClientRequest } from "../types";

/** Sends a request as a script, which hands the response to the callback that the URL names. */
export function requestJSONP(this: ClientRequest, fail: (reason: string) => void) {
  const { params, options, client } = this;
  const { signUrl } = client.build;
  const { querystring = {}, postdata } = options;
  const callbackName = `gatxjsonp${params.jsonpIncPrefix || ""}${++client.callbackCount}`;
  querystring.callback = callbackName;
  const url = `${options.path}?${serializeQuery(querystring)}&${serializeQuery(postdata)}`;
  return new Promise<void>((resolve) => {
    requestJsonp(signUrl ? signUrl(url, params) : url, callbackName, {
      timeoutMs: Number(params.timeout) || defaultTimeoutMs,
    }).then(
      (response) => {
        options.results = [response];
        resolve();
      },
      (reason: JsonpFailure) =>
        fail(
          reason === "timeout" ? options.timeoutErrMsg || timeoutResult : options.abortErrMsg || abortResult,
        ),
    );
  });
}
