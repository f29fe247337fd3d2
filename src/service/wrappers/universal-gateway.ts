import { report } from "../../errorreport/universal/module";
import { inNativeEngine } from "../../shared/runtime";
import { newerBuild } from "../gateway/builds";
import type { GatewayConfig, Received } from "../gateway/types";
import { callGateway, type Wrapper } from "./gateway-call";
import { type MiniProgramParams, sendFromMiniProgram } from "./mini-program";
import { nativeEngineSender } from "./native-engine";
import { config as configClient, ensureClient, sendOverClient } from "./page-client";

export { RESPONSE_TYPE } from "./failure";

const inPage = !inNativeEngine && typeof window !== "undefined" && "onload" in window;
if (inPage) ensureClient(newerBuild);

const wrapper: Wrapper = {
  send: inNativeEngine ? nativeEngineSender() : inPage ? sendOverClient : sendFromMiniProgram,
  report,
  reportsTimes: true,
  inMiniProgram: !inNativeEngine && !inPage,
};

/** Without `returnPromise` the callbacks alone hear of the outcome; with neither, nothing is sent. */
export function request(
  params: MiniProgramParams,
  success?: Received,
  failure?: Received,
  returnPromise = true,
): Promise<any> | undefined {
  if (returnPromise) return callGateway(wrapper, params, success, failure);
  if (success || failure) callGateway(wrapper, params, success, failure);
}

export function config(settings: string | GatewayConfig, value?: unknown) {
  if (!inNativeEngine) configClient(settings, value);
}
