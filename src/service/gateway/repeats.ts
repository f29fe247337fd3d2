import type { GatewayRequest } from "./types";

/** Why a request may go out again: an answer without a result, a check of the page's scripts, a sign-in. */
type Reason = "empty" | "checkScripts" | "signIn";

/** No request goes out without end: it has three repeats for each reason. */
export function mayRepeat({ repeats }: GatewayRequest, reason: Reason) {
  repeats[reason] = (repeats[reason] || 0) + 1;
  return repeats[reason]! <= 3;
}
