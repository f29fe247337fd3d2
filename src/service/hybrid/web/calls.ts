import type { HybridResult } from "../../../platform/contracts/hybrid";

/** Callers may leave the callback out. */
export function respond(callback: unknown, result: HybridResult | GeolocationPosition = {}) {
  if (typeof callback === "function") callback(result);
}

/** Callers may pass the one option that matters as a string, in place of the options. */
export function toOptions<Options extends object>(
  options: string | Options | undefined,
  fromString: (value: string) => Partial<NoInfer<Options>>,
): Partial<Options> {
  return typeof options === "string" ? fromString(options) : options || {};
}
