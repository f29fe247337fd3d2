import type { Build } from "./builds";
import { gatewayDomain, pageHost } from "./gateway-domain";
import { requestClass } from "./request";
import { RESPONSE_TYPE } from "./results";
import type {
  FailureCallback,
  GatewayClient,
  GatewayConfig,
  GatewayRequestOptions,
  GatewayRequestParams,
  RequestFunction,
  Step,
  SuccessCallback,
} from "./types";

/** Puts a new client on the page, in the place of any other. */
export function installGateway(build: Build): GatewayClient {
  window.lib ??= {};
  window.lib.gatx = createClient(build);
  return addMiddlewares(window.lib.gatx, build);
}

function createClient(build: Build) {
  const config: GatewayConfig = Object.assign(
    { useJsonpResultType: false, safariGoLogin: true, useCoinveraJSBridge: false },
    gatewayDomain(pageHost()),
    build.readApp(),
  );
  // The client is a function; its members follow here and in `addMiddlewares`.
  const gatx = ((params) => new gatx.CLASS(params)) as GatewayClient;
  return Object.assign(gatx, {
    CLASS: requestClass({ gatx, build, config, requestCount: 0, callbackCount: 0, attemptCount: 0 }),
    config,
    middlewares: [],
    RESPONSE_TYPE,
    request: requestFunction(gatx, ({ H5Request, BreezelRequest, LoginRequest, AntiCreep, AntiFlood }) => ({
      H5Request,
      BreezelRequest,
      LoginRequest,
      AntiCreep,
      AntiFlood,
    })),
    H5Request: requestFunction(gatx, () => ({ H5Request: true })),
  });
}

/** Adds the build's middlewares, and the request functions that switch each of them on. */
export function addMiddlewares(gatx: GatewayClient | undefined, { middlewares, errors }: Build) {
  if (!gatx || gatx.ERROR) throw new Error(errors.noClient);
  // They only ever run on this client's requests, which have what they need.
  gatx.middlewares.push(...(middlewares as Step[]));
  return Object.assign(gatx, {
    loginRequest: requestFunction(gatx, () => ({ LoginRequest: true, H5Request: true })),
    antiFloodRequest: requestFunction(gatx, () => ({ AntiFlood: true })),
    antiCreepRequest: requestFunction(gatx, () => ({ AntiCreep: true })),
  });
}

function requestFunction(
  gatx: GatewayClient,
  optionsFor: (params: GatewayRequestParams) => GatewayRequestOptions,
) {
  const request = (params: GatewayRequestParams, onSuccess?: SuccessCallback, onFailure?: FailureCallback) =>
    gatx(params).request(
      Object.assign(optionsFor(params), {
        successCallback: onSuccess,
        failureCallback: onFailure || onSuccess,
      }),
    );
  // The type of `data` is the caller's claim; nothing here can check it.
  return request as RequestFunction;
}
