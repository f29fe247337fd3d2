import type { ClientRequest, StepList } from "./types";

/** Sends a request: runs the given steps, then all from the token to the response, every middleware included. */
export function transmit(request: ClientRequest, ...firstSteps: StepList<ClientRequest>) {
  return request.__sequence([
    firstSteps,
    request.__processToken,
    request.__processRequestUrl,
    request.middlewares,
    request.__processRequest,
  ]);
}
