import type { GatewayRequest } from "../types";
import { bridgeAnswerForm } from "./container";

/** Hands a request to the payment app. */
export function requestCoinvera(this: GatewayRequest) {
  const { params, options } = this;
  const { extendsBridges } = this.build;
  const { customCoinveraJSBridgeApi: api } = params;
  if (typeof params.data === "string") params.data = JSON.parse(params.data);
  const request: Record<string, unknown> = {
    apiName: params.api,
    apiVersion: params.v,
    needEcodeSign: String(params.ecode) === "1",
    usePost: !!options.postJSON,
    data: params.data,
  };
  const type = bridgeAnswerForm(params, options);
  if (type) request.type = type;
  if (extendsBridges) request.headers = params.ext_headers || {};
  if (options.dangerouslySetBZQTtid === true) request.ttid = params.ttid;
  Object.assign(request, params.dangerouslySetCoinveraParams);

  return new Promise<void>((done) => {
    const name = extendsBridges && typeof api === "string" ? api : "gatx";
    window.CoinveraJSBridge!.call!(name, request, (answer) => {
      options.results = [answer];
      done();
    });
  });
}
