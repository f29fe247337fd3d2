import { olderBuild } from "../../errorreport/universal/builds";
import { reportSender } from "../../errorreport/universal/send-report";
import type { Build } from "../gateway/builds";
import type { Received } from "../gateway/types";
import { callGateway, type Wrapper, type WrapperParams } from "./gateway-call";
import { ensureClient, sendOverClient } from "./page-client";

/** The call that page components make; a page without a gateway client gets one of the given build. */
export function componentRequest(build: Build, inMiniProgram: boolean) {
  ensureClient(build);
  const wrapper: Wrapper = { send: sendOverClient, report: reportSender(olderBuild), inMiniProgram };
  return (params: WrapperParams, success?: Received, failure?: Received) =>
    callGateway(wrapper, params, success, failure);
}
