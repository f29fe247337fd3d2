import { readOneIn } from "../../../shared/reporting/sampling";
import { print } from "./debug";

/** The N of a "one in N" setting. An invalid setting gives NaN, which samples nothing, and a warning. */
export function readSampling(setting: unknown) {
  const sampling = readOneIn(setting);
  if (Number.isNaN(sampling)) print("warn", "Faultline2 sampling is invalid, please set a integer!");
  return sampling;
}
