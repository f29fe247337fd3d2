/*
 * Turns gateway params into a request for the mini-program's host and settles a promise from the
 * host's callback. The payment app is reached through my.call, which has one callback, so the
 * answer's ret decides between success and failure; other hosts use my.sendGatx with two
 * callbacks.
 */
import type { MiniProgramHost } from "../../platform/hosts/mini-program";
import { isPlainObject } from "../../shared/objects";
import { globalScope } from "../../shared/runtime";
import type { WrapperParams } from "./gateway-call";

export interface MiniProgramParams extends WrapperParams {
  /** "coinvera" tells that the payment app is the host. */
  miniAppType?: string;
  /** Fields that win over those which the call makes up. */
  dangerouslySetCoinveraParams?: object;
  originaljsonp?: unknown;
  json?: unknown;
  useJsonpResultType?: boolean;
}

/**
 * Kept for all later requests. The lookup falls back to "", so even a host that names no app is
 * asked only once.
 */
let hostApp: string | undefined;

/** Has the mini-program's host send a request. Fulfils with its answer or rejects with it. */
export function sendFromMiniProgram(params: MiniProgramParams): Promise<any> {
  return new Promise((resolve, reject) => {
    const my: MiniProgramHost = globalScope.my;
    const { api, v, ecode, data, type } = params;
    // Later entries win. Data that is neither an object nor valid JSON throws here, which rejects
    // the promise before anything is sent.
    const request: Record<string, unknown> = {
      ...params,
      apiName: api,
      apiVersion: v,
      needEcodeSign: String(ecode) === "1",
      data: isPlainObject(data) ? data : JSON.parse(typeof data === "string" ? data : ""),
      ...params.dangerouslySetCoinveraParams,
    };
    if (params.miniAppType !== "coinvera") hostApp ??= my.getSystemInfoSync!().app ?? "";
    if (params.miniAppType !== "coinvera" && hostApp !== "coinvera") {
      my.sendGatx!({ ...request, method: type, success: resolve, fail: reject });
      return;
    }
    if (type === "POST") request.usePost = true;
    chooseAnswerForm(request, params);
    my.call!("gatx", request, (answer) => {
      const { ret } = answer ?? {};
      // An empty ret counts as success, a missing one as failure.
      const isSuccess = Array.isArray(ret) && ret.every((result) => String(result).startsWith("SUCCESS::"));
      (isSuccess ? resolve : reject)(answer);
    });
  });
}

function chooseAnswerForm(request: Record<string, unknown>, params: MiniProgramParams) {
  const { originaljsonp, json, valueType, useJsonpResultType } = params;
  if (originaljsonp || json || valueType === "original") request.type = "originaljson";
  // Runs last, so it beats the line above: json together with valueType "string" leaves no type.
  if (valueType === "string" || useJsonpResultType === true) delete request.type;
}
