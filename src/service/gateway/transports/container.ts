import type { GatewayRequest, GatewayRequestOptions, GatewayRequestParams } from "../types";

/** Hands a request to the app container, which sends it with the app's own token and session. */
export function requestBreezel(this: GatewayRequest) {
  const { params, options } = this;
  const { extendsBridges, sendsReferer } = this.build;
  const { needLogin, customBreezelClassName: plugin } = params;
  const timer = toInteger(params.timer) || toInteger(params.timeout) || 20000;
  const request: Record<string, unknown> = {
    api: params.api,
    v: params.v,
    post: options.postJSON ? "1" : "0",
    type: bridgeAnswerForm(params, options),
    isHttps: location.protocol === "https:" ? "1" : "0",
    ecode: String(params.ecode ?? 0),
    isSec: String(params.isSec ?? params.secType ?? 0),
    param: JSON.parse(params.data as string),
    timer,
    sessionOption: params.sessionOption ?? (needLogin === true ? "AutoLoginAndManualLogin" : "AutoLoginOnly"),
    ext_headers: Object.assign({}, params.ext_headers, sendsReferer && { referer: location.href }),
    ext_querys: params.ext_querys || {},
  };
  if (extendsBridges) request.needLogin = needLogin === true;
  if (options.dangerouslySetBZQTtid === true) request.ttid = params.ttid;
  Object.assign(request, params.dangerouslySetBreezelParams);

  return new Promise<void>((done) => {
    const receive = (answer: unknown) => {
      options.results = [answer];
      done();
    };
    const name = extendsBridges && typeof plugin === "string" ? plugin : "GatxBZQPlugin";
    const answer = window.lib!.breezel!.call(name, "send", request, receive, receive, 2 * timer);
    // The failure has been received already.
    Promise.resolve(answer).catch(() => {});
  });
}

/** "originaljson" asks a bridge for numbers and flags as they are; without it, all values are texts. */
export function bridgeAnswerForm({ valueType }: GatewayRequestParams, options: GatewayRequestOptions) {
  const { getJSON, postJSON, getOriginalJSONP, useJsonpResultType } = options;
  const isOriginal =
    valueType === "original" || (valueType !== "string" && (getJSON || postJSON || getOriginalJSONP));
  return isOriginal && !useJsonpResultType ? "originaljson" : "";
}

const toInteger = (value: unknown) => Number.parseInt(value as string, 10);
