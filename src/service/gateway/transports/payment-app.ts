import { timeoutResult } from "../results";
import type { ClientRequest } from "../types";
import { appTimeoutMs, bridgeResponseFormat } from "./container";

/** Hands a request to the payment app. */
export function requestCoinvera(this: ClientRequest, fail: (reason: string) => void) {
  const { params, options } = this;
  const { extendsBridges } = this.client.build;
  const { customCoinveraJSBridgeApi: customApi } = params;
  if (typeof params.data === "string") params.data = JSON.parse(params.data);
  const request: Record<string, unknown> = {
    apiName: params.api,
    apiVersion: params.v,
    needEcodeSign: String(params.ecode) === "1",
    usePost: !!options.postJSON,
    data: params.data,
  };
  const type = bridgeResponseFormat(params, options);
  if (type) request.type = type;
  if (extendsBridges) request.headers = params.ext_headers || {};
  if (options.dangerouslySetBZQTtid === true) request.ttid = params.ttid;
  Object.assign(request, params.dangerouslySetCoinveraParams);

  return new Promise<void>((resolve) => {
    const name = extendsBridges && typeof customApi === "string" ? customApi : "gatx";
    // Nothing can fail any more once there is a response.
    setTimeout(fail, 2 * appTimeoutMs(params), options.timeoutErrMsg || timeoutResult);
    window.CoinveraJSBridge!.call!(name, request, (response) => {
      options.results = [response];
      resolve();
    });
  });
}
