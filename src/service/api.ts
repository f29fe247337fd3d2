// What other areas may import from here, beside the published entries: types and pure helpers.

export type {
  GatewayConfig,
  GatewayRequestOptions,
  GatewayRequestParams,
  GatewayResponse,
  Step,
} from "../platform/contracts/gateway";
export { isVisitorAsked } from "./gateway/overlay/layer";
export { callGateway, type Wrapper } from "./wrappers/gateway-call";
export { sendOverClient } from "./wrappers/send-over-page-client";
export type { WrapperParams, WrapperResponse } from "./wrappers/types";
