import { defaultTimeoutMs } from "../results";
import type { ClientRequest, GatewayRequestOptions, GatewayRequestParams } from "../types";

/** Hands a request to the app container, which sends it with the app's own token and session. */
export function requestBreezel(this: ClientRequest) {
  const { params, options } = this;
  const { extendsBridges, sendsReferer } = this.client.build;
  const { needLogin, customBreezelClassName: customPlugin } = params;
  const timeoutMs = appTimeoutMs(params);
  const request: Record<string, unknown> = {
    api: params.api,
    v: params.v,
    post: options.postJSON ? "1" : "0",
    type: bridgeResponseFormat(params, options),
    isHttps: location.protocol === "https:" ? "1" : "0",
    ecode: String(params.ecode ?? 0),
    isSec: String(params.isSec ?? params.secType ?? 0),
    param: JSON.parse(String(params.data)),
    timer: timeoutMs,
    sessionOption: params.sessionOption ?? (needLogin === true ? "AutoLoginAndManualLogin" : "AutoLoginOnly"),
    ext_headers: Object.assign({}, params.ext_headers, sendsReferer && { referer: location.href }),
    ext_querys: params.ext_querys || {},
  };
  if (extendsBridges) request.needLogin = needLogin === true;
  if (options.dangerouslySetBZQTtid === true) request.ttid = params.ttid;
  Object.assign(request, params.dangerouslySetBreezelParams);

  return new Promise<void>((resolve) => {
    const onDone = (response: unknown) => {
      options.results = [response];
      resolve();
    };
    const plugin = extendsBridges && typeof customPlugin === "string" ? customPlugin : "GatxBZQPlugin";
    const call = window.lib!.breezel!.call(plugin, "send", request, onDone, onDone, 2 * timeoutMs);
    // A failure reaches `onDone` too.
    Promise.resolve(call).catch(() => {});
  });
}

/** "originaljson" asks a bridge for numbers and booleans as they are; without it, all values are strings. */
export function bridgeResponseFormat({ valueType }: GatewayRequestParams, options: GatewayRequestOptions) {
  const { getJSON, postJSON, getOriginalJSONP, useJsonpResultType } = options;
  const isOriginal =
    valueType === "original" || (valueType !== "string" && (getJSON || postJSON || getOriginalJSONP));
  return isOriginal && !useJsonpResultType ? "originaljson" : "";
}

/** How long an app tries. The page waits for twice that, so that the app's own timeout can still come back. */
export const appTimeoutMs = ({ timer, timeout }: GatewayRequestParams) =>
  toInteger(timer) || toInteger(timeout) || defaultTimeoutMs;

const toInteger = (value: unknown) => Number.parseInt(String(value), 10);
