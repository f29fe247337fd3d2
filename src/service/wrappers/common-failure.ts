import { attempt } from "../../shared/guarded";
import { isObject } from "../../shared/values/objects";
import { RESPONSE_TYPE } from "../gateway/results";
import type { GatewayFailure, GatewayRequestParams } from "../gateway/types";

/** The shape in which callers get every failure that is no response of the gateway. */
export function getCommonError({ api, v }: GatewayRequestParams, reason = ""): GatewayFailure {
  return { api, v, data: {}, ret: [`FAIL::${reason}`], retType: RESPONSE_TYPE.ERROR };
}

/** What a caller gets, whatever the reason why a request failed. */
export function toFailure(params: GatewayRequestParams, reason: unknown): GatewayFailure {
  const failure = isGatewayResponse(reason) ? reason : getCommonError(params, toJson(reason));
  failure.retType ??= RESPONSE_TYPE.ERROR;
  return failure;
}

/** The gateway echoes the API and its version. */
const isGatewayResponse = (value: unknown): value is GatewayFailure =>
  isObject(value) && !!(value.api || value.v);

/** By itself, an error would stringify as "{}". Pages also throw what has no JSON form. */
const toJson = (reason: unknown) =>
  attempt(() =>
    JSON.stringify(reason instanceof Error ? { name: reason.name, message: reason.message } : reason),
  );
