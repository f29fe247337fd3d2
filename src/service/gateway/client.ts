import type { Build } from "./builds";
import { gatewayDomain, pageHost } from "./gateway-domain";
import { requestClass } from "./request";
import type {
  GatewayClient,
  GatewayConfig,
  GatewayRequestOptions,
  GatewayRequestParams,
  Received,
} from "./types";

/** What all requests of one client share: they inherit it. */
export interface ClientState {
  gatx: GatewayClient;
  build: Build;
  /** Stays the client's own, whatever a page puts in the place of `lib.gatx.config`. */
  config: GatewayConfig;
  requests: number;
  callbacks: number;
  /** The page's first request of its own; all later ones wait for it. */
  __firstProcessor?: Promise<unknown>;
  /** The request that renews the token, and its id. */
  __cookieProcessor?: Promise<unknown>;
  __cookieProcessorId?: string;
}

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
  const gatx = ((params) => new gatx.CLASS(params)) as GatewayClient;
  return Object.assign(gatx, {
    CLASS: requestClass({ gatx, build, config, requests: 0, callbacks: 0 }),
    config,
    middlewares: [],
    RESPONSE_TYPE: { ERROR: -1, SUCCESS: 0, TOKEN_EXPIRED: 1, SESSION_EXPIRED: 2 } as const,
    request: requester(gatx, ({ H5Request, BreezelRequest, LoginRequest, AntiCreep, AntiFlood }) => ({
      H5Request,
      BreezelRequest,
      LoginRequest,
      AntiCreep,
      AntiFlood,
    })),
    H5Request: requester(gatx, () => ({ H5Request: true })),
  });
}

/** Adds the steps that sign visitors in and tell them from programs. */
export function addMiddlewares(gatx: GatewayClient | undefined, { middlewares, errors }: Build) {
  if (!gatx || gatx.ERROR) throw new Error(errors.noClient);
  gatx.middlewares.push(...middlewares);
  return Object.assign(gatx, {
    loginRequest: requester(gatx, () => ({ LoginRequest: true, H5Request: true })),
    antiFloodRequest: requester(gatx, () => ({ AntiFlood: true })),
    antiCreepRequest: requester(gatx, () => ({ AntiCreep: true })),
  });
}

function requester(gatx: GatewayClient, choose: (params: GatewayRequestParams) => GatewayRequestOptions) {
  return (params: GatewayRequestParams, successCallback?: Received, failure?: Received) =>
    gatx(params).request(
      Object.assign(choose(params), { successCallback, failureCallback: failure || successCallback }),
    );
}
