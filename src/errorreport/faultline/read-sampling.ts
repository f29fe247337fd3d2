import { readOneIn } from "../../shared/reporting/sampling";
import { say } from "./quietly";

/** The N of a "one in N" setting; one that can't be read takes no records, and the developer hears of it. */
export function readSampling(setting: unknown) {
  const sampling = readOneIn(setting);
  if (Number.isNaN(sampling)) say("warn", "Faultline2 sampling is invalid, please set a integer!");
  return sampling;
}
