import { report } from "../../errorreport/universal/module";
import { watchDeparture } from "../../shared/departure";
import { isNatyx } from "../../shared/runtime";
import { newerBuild } from "../gateway/builds";
import type { FailureCallback } from "../gateway/types";
import { callGateway, type Wrapper } from "./gateway-call";
import { type MiniProgramParams, sendFromMiniProgram } from "./send-from-mini-program";
import { nativeEngineSender } from "./send-from-native-engine";
import { config as configClient, ensureClient, sendOverClient } from "./send-over-page-client";
import type { WrapperCallback, WrapperResponse } from "./types";

export { RESPONSE_TYPE } from "../gateway/results";

const inEngine = isNatyx();
const inPage = !inEngine && typeof window !== "undefined" && "onload" in window;
if (inPage) ensureClient(newerBuild);

const wrapper: Wrapper = {
  send: inEngine ? nativeEngineSender() : inPage ? sendOverClient : sendFromMiniProgram,
  report,
  reportsTiming: true,
  inMiniProgram: !inEngine && !inPage,
  departure: inPage ? watchDeparture() : undefined,
};

/** With `returnPromise` false only the callbacks get the outcome; without any, nothing is sent. */
export function request<Data = unknown>(
  params: MiniProgramParams,
  onSuccess?: WrapperCallback<Data>,
  onFailure?: FailureCallback,
  returnPromise?: true,
): Promise<WrapperResponse<Data>>;
export function request<Data = unknown>(
  params: MiniProgramParams,
  onSuccess: WrapperCallback<Data> | undefined,
  onFailure: FailureCallback | undefined,
  returnPromise: boolean,
): Promise<WrapperResponse<Data>> | undefined;
export function request<Data>(
  params: MiniProgramParams,
  onSuccess?: WrapperCallback<Data>,
  onFailure?: FailureCallback,
  returnPromise = true,
) {
  if (returnPromise) return callGateway(wrapper, params, onSuccess, onFailure);
  if (onSuccess || onFailure) callGateway(wrapper, params, onSuccess, onFailure);
}

export const config: typeof configClient = (settings, value) => {
  if (inPage) configClient(settings, value);
};
