/*
 * Finds an API by name among all services, runs it and wraps its outcome in the gateway's response
 * format. Failures become responses too, so callers tell them apart with `isSuccess` rather than
 * by catching. Token and signature play no part here, which lets other routes than the web one use
 * the same call.
 */
import type { Marketplace } from "../../server/api.ts";
import { indexByName } from "../../server/service.ts";
import { type ApiRequest, GatewayError } from "./api.ts";

export interface GatewayResponse {
  api: string;
  v: string;
  ret: [string];
  data: object;
}

const success = "SUCCESS::调用成功";

export const isSuccess = ({ ret }: GatewayResponse) => ret[0] === success;

/** The APIs of all services by their lower-case names. Fails if two have the same. */
export function apisOf({ services }: Pick<Marketplace, "services">) {
  // Names are put in lower case here and again at the lookup in `callApi`; both must agree, or an
  // API with capitals in its name would not be found.
  const claims = [...services].flatMap(([service, { gatewayApis = [] }]) =>
    gatewayApis.map((value) => ({ service, name: value.name.toLowerCase(), value })),
  );
  return indexByName("gateway API", claims);
}

/** The gateway's response to a request that has passed its checks. */
export async function callApi(
  marketplace: Marketplace,
  { api, v = "1.0", data = {}, query = {}, cookies = {} }: Partial<ApiRequest> & { api: string },
): Promise<GatewayResponse> {
  // The handler is awaited inside the try, so a rejected promise reaches the catch just as a
  // direct throw does.
  try {
    const found = apisOf(marketplace).get(api.toLowerCase());
    if (!found) throw new GatewayError(`FAIL_SYS_API_NOT_FOUND::没有接口 ${api}`);
    return {
      api,
      v,
      ret: [success],
      data: await found.handle({ api, v, data, query, cookies }, marketplace),
    };
  } catch (error) {
    // A `GatewayError` is an answer the API chose to give, so it isn't logged. Anything else is
    // printed and reported as a system error.
    if (error instanceof GatewayError) return errorResponse(api, v, error);
    console.error(error);
    return errorResponse(api, v, new GatewayError(`FAIL_SYS_ERROR::${error}`));
  }
}

export function errorResponse(api: string, v: string, { ret, data, extra }: GatewayError): GatewayResponse {
  // `extra` is spread last, so a member of the same name would replace one of the standard four.
  return { api, v, ret: [ret], data, ...extra };
}
