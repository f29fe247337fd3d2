import { olderBuild, reportSender } from "../../errorreport/api";
import { watchDeparture } from "../../shared/departure";
import type { Build } from "../gateway/builds";
import type { FailureCallback } from "../gateway/types";
import { callGateway, type Wrapper } from "./gateway-call";
import { ensureClient, sendOverClient } from "./send-over-page-client";
import type { WrapperCallback, WrapperParams } from "./types";

// What page components find beside `request`, in both builds.
export { isPlainObject as isObject } from "../../shared/values/objects";
export { RESPONSE_TYPE } from "../gateway/results";
export { getCommonError } from "./common-failure";
export { config } from "./send-over-page-client";

/** The request function of page components; a page without a gateway client gets one of the given build. */
export function componentRequest(build: Build, inMiniProgram: boolean) {
  ensureClient(build);
  const wrapper: Wrapper = {
    send: sendOverClient,
    report: reportSender(olderBuild),
    inMiniProgram,
    departure: watchDeparture(),
  };
  return <Data = unknown>(
    params: WrapperParams,
    onSuccess?: WrapperCallback<Data>,
    onFailure?: FailureCallback,
  ) => callGateway(wrapper, params, onSuccess, onFailure);
}
