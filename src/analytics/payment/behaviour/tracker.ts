import { asArray, asString } from "../../../shared/values/objects";
import { neverThrowing } from "../../common/quietly";
import type { Build } from "./builds";
import { clickOperations } from "./capture/clicks";
import { exposureOperations } from "./capture/exposures";
import { defaultSettings, initialState } from "./core/defaults";
import { coreOperations } from "./core/operations";
import { awaitReadiness } from "./core/readiness";
import { logOperations } from "./records/logging";
import { sendOperations } from "./records/sending";
import type { BehaviourTracker } from "./types";

/** A tracker that queues commands until its plugins are done and it has been started. */
export function createTracker(build: Build) {
  const tracker: BehaviourTracker = {
    ...defaultSettings(build),
    ...initialState(),
    ...coreOperations,
    ...neverThrowing(
      {
        ...logOperations(build),
        ...sendOperations(build),
        ...clickOperations(build),
        ...exposureOperations(build),
        ...build.moreOperations?.(),
      },
      console.warn,
    ),
  };
  for (const command of asArray(window.PathloCmdCache)) {
    // A stub may have pushed its `arguments`, which is no array.
    const [name, ...args]: unknown[] = Array.prototype.slice.call(command ?? []);
    tracker.call(asString(name), ...args);
  }
  awaitReadiness(tracker);
  return tracker;
}
