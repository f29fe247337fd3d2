import type { ErrorTrackerClass, TrackerOptions } from "../../platform/contracts/error-tracker";
import { globalScope } from "../../shared/runtime";
import type { TrackerBuild } from "./builds";
import { TrackerCore } from "./tracker";

/** Puts the class `Tracker` on the page. */
export function defineTracker(build: TrackerBuild) {
  const script = { build, loadedAt: Date.now() };
  const earlier = globalScope.Tracker;

  // A function, because pages also call it without `new`.
  function Tracker(options?: TrackerOptions) {
    return new TrackerCore(script, options || {});
  }
  Tracker.prototype = TrackerCore.prototype;
  Tracker.noConflict = () => {
    if (globalScope.Tracker === trackerClass) globalScope.Tracker = earlier;
    return trackerClass;
  };
  const trackerClass = Tracker as unknown as ErrorTrackerClass;
  globalScope.Tracker = trackerClass;
}
