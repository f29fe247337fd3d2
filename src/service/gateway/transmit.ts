import type { ClientRequest, Remedy, StepList } from "./types";

/** Sends a request: runs the given steps, then all others, every middleware included. */
export const transmit = (request: ClientRequest, firstSteps: StepList<ClientRequest>) =>
  request.__sequence([
    firstSteps,
    request.__processRequestType,
    request.__processToken,
    request.__processRequestUrl,
    request.middlewares,
    request.__processRequest,
  ]);

/**
 * Sends a request again if a step has a remedy for the gateway's refusal. This is the only place that does so. The steps
 * before that one go on once the repeat is over.
 */
export async function retryWith(request: ClientRequest, remedy: Remedy) {
  if (request.isRepeated) return;
  const firstSteps = await remedy();
  if (!firstSteps) return;
  // If that gets no response, the refusal of a read stands; that of a write has given way to the failure.
  await transmit(request, firstSteps).catch(() => {});
  request.isRepeated = true;
}
