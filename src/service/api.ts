// What other areas may import from here, beside the published entries: types and pure helpers.

export type {
  FailureCallback,
  GatewayClient,
  GatewayConfig,
  GatewayFailure,
  GatewayRequest,
  GatewayRequestOptions,
  GatewayRequestParams,
  GatewayResponse,
  Step,
  SuccessCallback,
} from "../platform/contracts/gateway";
export { RESPONSE_TYPE } from "./gateway/results";
export { callGateway, type Wrapper } from "./wrappers/gateway-call";
export { sendOverClient } from "./wrappers/page-client";
export type { WrapperCallback, WrapperParams, WrapperResponse } from "./wrappers/types";
