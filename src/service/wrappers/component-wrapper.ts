import { olderBuild, reportSender } from "../../errorreport/api";
import type { Build } from "../gateway/builds";
import type { FailureCallback } from "../gateway/types";
import { callGateway, type Wrapper } from "./gateway-call";
import { ensureClient, sendOverClient } from "./page-client";
import type { WrapperCallback, WrapperParams } from "./types";

/** The request function of page components; a page without a gateway client gets one of the given build. */
export function componentRequest(build: Build, inMiniProgram: boolean) {
  ensureClient(build);
  const wrapper: Wrapper = { send: sendOverClient, report: reportSender(olderBuild), inMiniProgram };
  return <Data = unknown>(
    params: WrapperParams,
    onSuccess?: WrapperCallback<Data>,
    onFailure?: FailureCallback,
  ) => callGateway(wrapper, params, onSuccess, onFailure);
}
