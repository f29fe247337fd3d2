import { readDecodedCookie } from "../../../shared/cookies";
import { toPairs } from "../signed-address";
import { crossDomainCookie } from "../token";
import type { GatewayRequest } from "../types";

/** Sends a request by XHR: as a form with POST, else with everything in the address. */
export function requestJSON(this: GatewayRequest, fail: (reason: string) => void) {
  const { params, options } = this;
  const { sign } = this.build;
  const { querystring, postdata, CDR, postJSON } = options;
  const c = CDR && readDecodedCookie(crossDomainCookie);
  if (c) querystring!.c = c;
  const form = toPairs(postdata);
  const address = `${options.path}?${toPairs(querystring)}${postJSON ? "" : `&${form}`}`;

  return new Promise<void>((done) => {
    const xhr = new XMLHttpRequest();
    xhr.open(postJSON ? "POST" : "GET", sign ? sign(address, params) : address);
    xhr.withCredentials = true;
    const headers: Record<string, unknown> = Object.assign(
      { Accept: "application/json", "Content-type": "application/x-www-form-urlencoded" },
      params.ext_headers || params.headers,
    );
    for (const name in headers) xhr.setRequestHeader(name, headers[name] as string);
    const timer = setTimeout(() => {
      fail(options.timeoutErrMsg || "TIMEOUT::接口超时");
      xhr.abort();
    }, Number(params.timeout) || 20000);
    xhr.onloadend = () => {
      clearTimeout(timer);
      const { status, responseText } = xhr;
      if ((status < 200 || status > 299) && status !== 304) {
        return fail(options.abortErrMsg || "ABORT::接口异常退出");
      }
      try {
        const answer = responseText.trim() ? JSON.parse(responseText) : {};
        if (Object(answer) === answer) answer.responseHeaders = xhr.getAllResponseHeaders() || "";
        options.results = [answer];
      } catch {
        return fail("PARSE_JSON_ERROR::解析JSON失败");
      }
      done();
    };
    xhr.send(postJSON ? form : null);
  });
}
