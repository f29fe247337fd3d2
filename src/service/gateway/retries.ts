import { hasCode, RESPONSE_TYPE } from "./results";
import type { ClientRequest, GatewayRequestParams, GatewayResponse, RetryReason } from "./types";

// What may have been carried out is never sent again: the visitor would have it twice in the cart.

/** Callers send what changes something as a POST. */
export const isWrite = ({ type }: GatewayRequestParams) => type === "post";

/** Did the gateway refuse the request, for one of these reasons? What it calls a success, it has carried out. */
export const isRefused = (response: GatewayResponse, codes: RegExp) =>
  response.retType !== RESPONSE_TYPE.SUCCESS && hasCode(response, codes);

const maxRetries = 3;

/** Counts a retry; false once the request has used up its retries for this reason. */
export function mayRetry({ retries }: ClientRequest, reason: RetryReason) {
  retries[reason] = (retries[reason] || 0) + 1;
  return retries[reason] <= maxRetries;
}
