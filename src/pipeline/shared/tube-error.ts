import type { TubeError } from "../../platform/contracts/abilities";
import { globalScope } from "../../shared/runtime";
import { asRecord, asString } from "../../shared/values/objects";

export function pushTubeError(error: TubeError) {
  // Servers and the native engine have no window events.
  globalScope.dispatchEvent?.(new CustomEvent("pushTubeError", { detail: error }));
}

/** The message of whatever was thrown; "" when it has none. */
export const messageOf = (error: unknown) => asString(asRecord(error).message);
