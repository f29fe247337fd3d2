import { globalScope } from "../../shared/runtime";
import { asRecord, isPlainObject } from "../../shared/values/objects";
import { defaultTimeoutMs, RESPONSE_TYPE, timeoutResult } from "../gateway/results";
import type { WrapperParams } from "./types";

export interface MiniProgramParams extends WrapperParams {
  /** "coinvera" says that the payment app is the host. */
  miniAppType?: string;
  originaljsonp?: unknown;
  json?: unknown;
  useJsonpResultType?: boolean;
}

let hostApp: string | undefined;

/** Has the mini-program's host send a request. Fulfils or rejects with its response. */
export function sendFromMiniProgram(params: MiniProgramParams): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const { my = {} } = globalScope;
    const { api, v, ecode, data, type, miniAppType } = params;
    const request: Record<string, unknown> = {
      ...params,
      apiName: api,
      apiVersion: v,
      needEcodeSign: String(ecode) === "1",
      // Hosts take objects only; anything but an object or its JSON fails here.
      data: isPlainObject(data) ? data : JSON.parse(typeof data === "string" ? data : ""),
      ...params.dangerouslySetCoinveraParams,
    };
    if (miniAppType !== "coinvera") hostApp ??= my.getSystemInfoSync?.().app ?? "";
    const inPaymentApp = miniAppType === "coinvera" || hostApp === "coinvera";

    // The host's own timeout can still come back, as from the other apps.
    const timeoutMs = 2 * (Number(params.timeout) || defaultTimeoutMs);
    setTimeout(reject, timeoutMs, { ret: [timeoutResult], retType: RESPONSE_TYPE.ERROR });
    if (inPaymentApp && my.call) {
      if (type === "POST") request.usePost = true;
      chooseResponseFormat(request, params);
      my.call("gatx", request, (response) => (isSuccess(response) ? resolve : reject)(response));
    } else if (!inPaymentApp && my.sendGatx) {
      my.sendGatx({ ...request, method: type, success: resolve, fail: reject });
    } else reject(new Error("no host that sends gateway requests"));
  });
}

function isSuccess(response: unknown) {
  const { ret } = asRecord(response);
  return Array.isArray(ret) && ret.every((result) => String(result).startsWith("SUCCESS::"));
}

function chooseResponseFormat(request: Record<string, unknown>, params: MiniProgramParams) {
  const { originaljsonp, json, valueType, useJsonpResultType } = params;
  if (originaljsonp || json || valueType === "original") request.type = "originaljson";
  if (valueType === "string" || useJsonpResultType === true) delete request.type;
}
