import type { TrackerOptions, TrackerRecord } from "../../platform/contracts/error-tracker";

const pageLogCode = 11;

/** Installs the error tracker, if its script has arrived, and logs which page this is. */
export function startTracker(record: TrackerRecord, options?: TrackerOptions) {
  const { Tracker, interfaceTrackerPlugin, performanceTrackerPlugin } = window;
  if (!Tracker) return;
  const tracker = new Tracker({
    pid: "punish-page",
    plugins: [[interfaceTrackerPlugin], [performanceTrackerPlugin, { sampleRate: 1 }]],
    ...options,
  });
  tracker.install();
  tracker.log({ code: pageLogCode, ...record, sampleRate: 1 });
}
