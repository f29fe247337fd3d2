import { readDecodedCookie } from "../../../shared/cookies";
import { isObject } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { abortResult, defaultTimeoutMs, timeoutResult } from "../results";
import { serializeQuery } from "../steps/signed-url";
import { crossDomainCookie } from "../steps/token";
import type { ClientRequest } from "../types";

/** Sends a request by XHR: as a form with POST, else with everything in the URL. */
export function requestJSON(this: ClientRequest, fail: (reason: string) => void) {
  const { params, options } = this;
  const { signUrl } = this.client.build;
  const { querystring = {}, postdata, CDR, postJSON } = options;
  const crossDomainToken = CDR && readDecodedCookie(crossDomainCookie);
  if (crossDomainToken) querystring.c = crossDomainToken;
  const form = serializeQuery(postdata);
  const url = `${options.path}?${serializeQuery(querystring)}${postJSON ? "" : `&${form}`}`;

  return new Promise<void>((resolve) => {
    const xhr = new XMLHttpRequest();
    xhr.open(postJSON ? "POST" : "GET", signUrl ? signUrl(url, params) : url);
    xhr.withCredentials = true;
    const headers: Record<string, unknown> = Object.assign(
      { Accept: "application/json", "Content-type": "application/x-www-form-urlencoded" },
      params.ext_headers || params.headers,
    );
    for (const name in headers) xhr.setRequestHeader(name, String(headers[name]));
    const timer = setTimeout(() => {
      fail(options.timeoutErrMsg || timeoutResult);
      xhr.abort();
    }, Number(params.timeout) || defaultTimeoutMs);
    xhr.onloadend = () => {
      clearTimeout(timer);
      const { status, responseText } = xhr;
      if ((status < 200 || status > 299) && status !== 304) return fail(options.abortErrMsg || abortResult);
      const response = responseText.trim() ? parseJson(responseText) : {};
      if (response === undefined) return fail("PARSE_JSON_ERROR::解析JSON失败");
      if (isObject(response)) response.responseHeaders = xhr.getAllResponseHeaders() || "";
      options.results = [response];
      resolve();
    };
    xhr.send(postJSON ? form : null);
  });
}
