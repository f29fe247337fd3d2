import type { GatewayRequestParams, GatewayResponse } from "../gateway/types";

export const RESPONSE_TYPE = { ERROR: -1, SUCCESS: 0, TOKEN_EXPIRED: 1, SESSION_EXPIRED: 2 } as const;

/** The form that callers get every failure in that is no answer of the gateway. */
export function getCommonError({ api, v }: GatewayRequestParams, reason = ""): GatewayResponse {
  return { api, v, data: {}, ret: [`FAIL::${reason}`], retType: RESPONSE_TYPE.ERROR };
}

/** What a caller gets for any reason why a call failed. */
export function toFailure(params: GatewayRequestParams, reason: any): GatewayResponse {
  const failure = reason?.api || reason?.v ? reason : getCommonError(params, toJson(reason));
  failure.retType ??= RESPONSE_TYPE.ERROR;
  return failure;
}

/** An error by itself has no JSON text. */
function toJson(reason: unknown) {
  return JSON.stringify(reason instanceof Error ? { name: reason.name, message: reason.message } : reason);
}
