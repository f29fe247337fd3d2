/*
 * Reads the browser's navigation timings when the visitor leaves and logs them as one record.
 * Thresholds are first raised to their minimums in the caller's own options object, then merged
 * with the defaults into the settings that the departure callback uses. That callback turns pairs
 * of timestamps into durations and adds the slow resources on request. It then either logs the
 * record or, if a duration is spoilt, drops it with a debug notice.
 */
import type { ErrorTracker, TrackerRecord } from "../../../platform/contracts/error-tracker";
import { whenUnloading } from "../../../shared/departure";
import { attempt } from "../../../shared/guarded";
import { connection } from "../../../shared/reporting/connection";
import {
  firstPaintTimestamp,
  type IntervalTable,
  measureIntervals,
} from "../../../shared/reporting/navigation-timings";
import { globalScope } from "../../../shared/runtime";
import { withoutQuery } from "../query-codec";
import { recordCodes } from "../record-codes";
import { logFailure } from "./plugin-failure";

/** In milliseconds. A duration from `dirtyThreshold` on spoils the record; the others say which resources are slow. */
const minThresholds = { dirtyThreshold: 60_000, scriptThreshold: 250, cssThreshold: 250, imgThreshold: 500 };
type Thresholds = typeof minThresholds;

interface TimingPluginOptions extends Partial<Thresholds> {
  sampleRate?: number;
  /** Also record slow and empty resources. */
  isCalEntry?: boolean;
}

const defaultSampleRate = 0.1;
const resourceBufferSize = 200;
/** What stands in place of a duration. */
const unknown = -1;
const spoilt = -2;

const intervals: IntervalTable = {
  loadTime: ["fetchStart", "loadEventEnd"],
  domReadyTime: ["domInteractive", "domComplete"],
  readyStart: ["navigationStart", "fetchStart"],
  redirectTime: ["redirectStart", "redirectEnd"],
  appcacheTime: ["fetchStart", "domainLookupStart"],
  unloadEventTime: ["unloadEventStart", "unloadEventEnd"],
  lookupDomainTime: ["domainLookupStart", "domainLookupEnd"],
  connectTime: ["connectStart", "connectEnd"],
  requestTime: ["requestStart", "responseEnd"],
  initDomTreeTime: ["responseEnd", "domInteractive"],
  loadEventTime: ["loadEventStart", "loadEventEnd"],
  tillDomLookupEndTime: ["navigationStart", "domainLookupEnd"],
  tillResponseEndTime: ["navigationStart", "responseEnd"],
  tillDomReadyTime: ["navigationStart", "domInteractive"],
  totalTime: ["navigationStart", "loadEventEnd"],
};

/** Records how the page loaded, when the visitor leaves it. */
export function recordPageTiming(tracker: ErrorTracker, options?: TimingPluginOptions) {
  // This has to come before the merge, where the caller's values win over the minimums. A
  // `scriptThreshold` of 100 becomes 250, while 400 stays.
  if (options) raiseThresholds(options);
  const settings = { sampleRate: defaultSampleRate, ...minThresholds, ...options };
  if (!globalScope.performance?.timing) return;
  performance.setResourceTimingBufferSize?.(resourceBufferSize);

  let isRecorded = false;
  function collect() {
    // A departure before the document is ready records nothing and leaves the flag unset, so a
    // later one may still record.
    if (isRecorded || !/^(loaded|complete)$/.test(document.readyState)) return;
    // Set before measuring, so a failure further down is logged once and not repeated at the next
    // departure signal.
    isRecorded = true;
    const measure = (start: number, end: number) => {
      const duration = end - start;
      // The negated comparison also catches NaN, so a missing timestamp gives -1, just as an end
      // before its start does.
      if (!(duration >= 0)) return unknown;
      // With the default threshold, 59,999 ms is kept and 60,000 ms becomes -2. No real duration
      // can be mistaken for either marker, as negative ones have already become -1.
      return duration >= settings.dirtyThreshold ? spoilt : Number(duration.toFixed(2));
    };
    const record: TrackerRecord = {
      code: recordCodes.pageTiming,
      pid: tracker.pid,
      page: withoutQuery(location.href),
      sampleRate: settings.sampleRate,
      base: "/fsp.1.3",
      ...measureIntervals(performance.timing, intervals, measure),
      firstPaintTime: measure(performance.timing.navigationStart, firstPaintTimestamp()),
      effectiveType: connection().effectiveType,
      entry: settings.isCalEntry ? JSON.stringify(slowResources(settings)) : undefined,
    };
    const spoiltField = Object.keys(record).find((name) => record[name] === spoilt);
    if (spoiltField) tracker._notice(`数据${spoiltField}没有被采集到，本条日志作废`);
    else tracker.log(record);
  }

  whenUnloading(() => attempt(collect, (error) => logFailure(tracker, error)));
  tracker._notice("性能监控已打开");
}

function raiseThresholds(options: TimingPluginOptions) {
  for (const name of Object.keys(minThresholds) as (keyof Thresholds)[]) {
    const given = options[name];
    if (typeof given === "number" && given < minThresholds[name]) options[name] = minThresholds[name];
  }
}

/** Those that were slow or came empty, by URL. */
function slowResources({ scriptThreshold, cssThreshold, imgThreshold }: Thresholds) {
  const thresholds: Record<string, number> = {
    script: scriptThreshold,
    css: cssThreshold,
    img: imgThreshold,
  };
  // Keyed by URL, so a resource loaded twice keeps its later entry.
  const slow: Record<string, object> = {};
  for (const entry of performance.getEntriesByType("resource") as PerformanceResourceTiming[]) {
    const { name, decodedBodySize: size, initiatorType: type } = entry;
    const loadTime = entry.responseEnd - entry.fetchStart;
    // A type without a threshold is compared with infinity. Such an entry is listed for an empty
    // size or a NaN time, not for slowness.
    const isSlow = loadTime >= (thresholds[type] ?? Number.POSITIVE_INFINITY);
    if (size === 0 || Number.isNaN(loadTime) || isSlow) slow[name] = { size, type, loadTime };
  }
  return slow;
}
