/*
 * Asks the framework for page properties and hands the caller its response, or a timeout status
 * when none has come within 300 ms.
 */
import { asRecord } from "../../../shared/values/objects";
import { firstOutcome } from "../core/first-outcome";
import { send, startSpm } from "./framework";

export type Respond = (response: unknown) => void;

const timeoutMs = 300;

/** Unlike `getAllProperties`, this also passes on a response that comes after the timeout. */
export function getSpm(subType: string, field: "spmUrl" | "spmPre", respond: Respond) {
  const timer = setTimeout(() => respond({ status: "timeout", [field]: startSpm() || undefined }), timeoutMs);
  send({ type: "behavior", subType }, (response) => {
    clearTimeout(timer);
    const { status, [field]: spm } = asRecord(response);
    // On success the start link's position wins: with "s" there, a response of "late" still gives
    // "s". Any other response passes as it came.
    respond(status === "success" ? { status, [field]: startSpm() || spm } : response || {});
  });
}

export function getAllProperties(respond: Respond) {
  const finish = firstOutcome<unknown>(respond, timeoutMs, () => ({ status: "timeout" }));
  send({ type: "behavior", subType: "getPageAllProperties" }, (response) => finish(response || {}));
}
