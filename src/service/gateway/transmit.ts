import { isWrite } from "./retries";
import type { ClientRequest, ClientStep, StepList } from "./types";

/**
 * Sends a request, and again for as long as a step has a remedy for the gateway's refusal. This is the only place that
 * does so, and only once all steps have seen the response. Each attempt runs them anew.
 */
export async function transmit(request: ClientRequest, gate: ClientStep) {
  let firstSteps: StepList<ClientRequest> | undefined = [gate, request.__processRequestMethod];
  for (let isRetry = false; firstSteps; isRetry = true) {
    try {
      await request.__sequence([
        firstSteps,
        request.__processRequestType,
        request.__processToken,
        request.__processRequestUrl,
        request.middlewares,
        request.__processRequest,
      ]);
    } catch (reason) {
      // The refusal of a read stands. A write that got no response may have been carried out this time.
      if (isRetry && !isWrite(request.params)) return;
      throw reason;
    }
    firstSteps = undefined;
    for (const remedy of request.remedies) firstSteps ??= await remedy().catch(() => undefined);
  }
}
