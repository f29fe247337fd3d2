/*
 * Builds the object through which pages record events, timings and frame rates, and through which
 * the monitors are started. The methods turn their arguments into a list of fields, headed by its
 * kind, and pass that to `send`. One set of frame loops serves the named measurements as well as
 * the scroll and animation monitors, and one tracker of the last user action serves long tasks and
 * slow input. Without a `navigationStart`, the methods that measure time do nothing.
 */
import type { ExperienceStatistics } from "../../platform/contracts/experience-statistics";
import { withoutSecretFields } from "../../shared/reporting/credential-removal";
import { trackLastAction } from "../../shared/reporting/user-actions";
import { isObject } from "../../shared/values/objects";
import { afterLoad } from "./after-load";
import { createFrameSamplers, summarizeFrames } from "./frames";
import { watchAnimationFrames, watchScrollFrames } from "./monitors/frame-rates";
import { watchInvalidClicks } from "./monitors/invalid-clicks";
import { watchLongTasks, watchSlowInput, watchSlowScrolls } from "./monitors/slow-responses";
import { createSend } from "./send";

/** March 2019. A smaller number is no moment but, most likely, a duration. */
const minEpochMs = 1552293392133;
const isMoment = (value: unknown): value is number => typeof value === "number" && value > minEpochMs;

/** The object `ZEV`. Everything goes through its current `send`, which the page renderer may replace. */
export function createStatistics() {
  const frames = createFrameSamplers();
  // Holds a list only between `fps` and `fpsEnd` of the same name.
  const frameIntervals = new Map<string, number[]>();
  const lastAction = trackLastAction();

  const statistics: ExperienceStatistics = {
    navigationStart: window.performance?.timing?.navigationStart || undefined,
    _timeRecord: Object.create(null),
    send: createSend(),

    record: (key, name, a, b, full, immediate) =>
      statistics.send(name, ["normal", key, a, b], full, immediate),
    monitor: (key, name, a, b, full, immediate) =>
      statistics.send(name, ["monitor", key, a, b], full, immediate),
    // Unlike in the methods above, leaving out `full` means true here; only an explicit `false`
    // turns it off.
    error: (key, name, a, b, full, immediate) =>
      statistics.send(name, ["error", key, a, b], full !== false, immediate),
    math: (name, a, b) => statistics.send(name, ["math", a, b], true),

    // Has two uses. With a moment and a number it sends at once, and `end` is a duration: a start
    // 250 ms after navigation and an `end` of 80 give the fields 250 and 80. With anything else it
    // starts a stopwatch that `timeEnd` reads.
    time(name, start, end, extra) {
      const { navigationStart, _timeRecord } = statistics;
      if (!navigationStart) return;
      if (isMoment(start) && typeof end === "number") {
        statistics.send(name, ["time", start - navigationStart, end, extra], true);
      } else _timeRecord[name] = Date.now();
    },
    timeEnd(name, extra) {
      const { navigationStart, _timeRecord } = statistics;
      // The record has no prototype, so a name such as `toString` is undefined here until `time`
      // sets it.
      const start = _timeRecord[name];
      if (!navigationStart || start === undefined) return;
      // A second `timeEnd` without another `time` therefore sends nothing.
      delete _timeRecord[name];
      statistics.send(name, ["time", start - navigationStart, Date.now() - start, extra], true);
    },
    timeStamp(name, at, extra) {
      const { navigationStart } = statistics;
      if (!navigationStart) return;
      // `at` may be left out, or hold the extra data instead: an object there is sent as `extra`,
      // with the current time as the moment.
      const moment = isMoment(at) ? at : Date.now();
      statistics.send(name, ["timeStamp", moment - navigationStart, isObject(at) ? at : extra], true);
    },
    timing() {
      if (statistics.navigationStart) statistics.send("timing", ["perf", performance.timing]);
    },
    entries(filter) {
      afterLoad(() => {
        const timeline: { getEntries?(filter: unknown): PerformanceEntry[] } = performance;
        // The URLs of API calls are among them.
        for (const entry of timeline.getEntries?.(filter) ?? [])
          statistics.send("entries", ["perf", withoutSecretFields(entry)], true);
      });
    },

    _fps: frames.start,
    fps(name) {
      // Calling `fps` again under a running name starts no second loop. The running one looks its
      // list up by name at every frame, so it simply goes on with this new, empty list.
      frameIntervals.set(name, []);
      frames.start(name, (interval) => frameIntervals.get(name)?.push(interval));
    },
    fpsEnd(name) {
      const intervals = frameIntervals.get(name);
      frames.stop(name);
      frameIntervals.delete(name);
      // Nothing is sent for an unknown name or before the first interval, since a summary of no
      // frames would have no figures.
      if (intervals?.length) statistics.send(name, ["fps", ...summarizeFrames(intervals)]);
    },

    // The monitors start only when these are called, and each call adds its own listeners or
    // observers.
    scrollFPS: () => watchScrollFrames(statistics, frames),
    animFPS: () => watchAnimationFrames(statistics, frames),
    longTask: () => watchLongTasks(statistics, lastAction),
    eventTiming: () => watchSlowInput(statistics, lastAction),
    tsl: () => watchSlowScrolls(statistics),
    invalidClick: () => watchInvalidClicks(statistics),
  };
  return statistics;
}
