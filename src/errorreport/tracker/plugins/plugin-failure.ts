import type { ErrorTracker } from "../../../platform/contracts/error-tracker";
import { recordCodes } from "../record-codes";

/** A plugin's own failure goes to the tracker's project, with the page's project beside it. */
export function logFailure(tracker: ErrorTracker, error: unknown, requestUrl?: string) {
  tracker.logError(error, { pid: "fsp", code: recordCodes.pluginFailure, c4: tracker.pid, c5: requestUrl });
}
