import type { Marketplace } from "../../server/api.ts";

declare module "../../server/service.ts" {
  interface Service {
    /** Reachable on every gateway host, through the apps' bridges and as fallback files. */
    gatewayApis?: GatewayApi[];
  }
}

/** One API behind the gateway. Token, signature, JSONP and CORS are the gateway's business. */
export interface GatewayApi {
  /** Compared without regard to case. */
  name: string;
  /** Returns the `data` of the response, or throws a {@link GatewayError}. */
  handle(request: ApiRequest, marketplace: Marketplace): object | Promise<object>;
}

export interface ApiRequest {
  api: string;
  v: string;
  /** The caller's `data`, parsed. */
  data: Record<string, unknown>;
  /** The request's query, or what an app's bridge passed on beside the data. */
  query: Record<string, unknown>;
  cookies: Record<string, string>;
}

/** A failure as the gateway reports it: `ret` is a code and a message joined by "::". */
export class GatewayError extends Error {
  constructor(
    readonly ret: string,
    readonly data: object = {},
    /** Further members of the response. */
    readonly extra: object = {},
  ) {
    super(ret);
  }
}

export const sessionExpired = () => new GatewayError("FAIL_SYS_SESSION_EXPIRED::请先登录");

/** A member of `data` that the API can't do without. */
export function requiredString({ data }: ApiRequest, name: string) {
  const value = data[name];
  if (typeof value === "number" || (typeof value === "string" && value)) return String(value);
  throw new GatewayError(`FAIL_SYS_BIZPARAM_MISSED::缺少业务参数${name}`);
}
