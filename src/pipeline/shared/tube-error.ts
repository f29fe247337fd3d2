import type { TubeError } from "../../platform/contracts/abilities";
import { asRecord, asString } from "../../shared/objects";

export function pushTubeError(error: TubeError) {
  window.dispatchEvent(new CustomEvent("pushTubeError", { detail: error }));
}

/** The message of whatever was thrown; "" when it has none. */
export const messageOf = (error: unknown) => asString(asRecord(error).message);
