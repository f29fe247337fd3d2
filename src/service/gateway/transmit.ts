import type { GatewayRequest, StepList } from "./types";

/** Takes a request through the given steps, then from its token to its answer; every middleware acts anew. */
export function transmit(request: GatewayRequest, ...first: StepList) {
  return request.__sequence([
    first,
    request.__processToken,
    request.__processRequestUrl,
    request.middlewares,
    request.__processRequest,
  ]);
}
