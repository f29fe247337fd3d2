import { type IntervalTable, measureIntervals } from "../../../shared/reporting/navigation-timings";
import type { LogRecord } from "../core/log-record";
import { getPageOverview } from "../fields/page-overview";
import type { FirstScreen } from "../first-screen/detector";
import { loadProfile } from "./load-profile";
import { marksJson, setMark } from "./performance-marks";
import { timingMetrics } from "./timing-metrics";
import { finishVitals, vitals } from "./web-vitals";

const intervals: IntervalTable = {
  dns: ["domainLookupStart", "domainLookupEnd"],
  con: ["connectStart", "connectEnd"],
  req: ["requestStart", "responseStart"],
  res: ["responseStart", "responseEnd"],
  dcl: ["domLoading", "domContentLoadedEventEnd"],
  onload: ["domLoading", "loadEventStart"],
};

/** A visitor who leaves early has seen no load event; then there is nothing to measure. */
const between = (start: number, end: number) => (end ? end - start : undefined);

export function pageViewRecord(result?: FirstScreen): LogRecord {
  finishVitals();
  for (const [name, { value }] of Object.entries(vitals)) {
    if (value) setMark(name, name === "lcp" ? Math.floor(value) : value);
  }
  const record: LogRecord = {
    ...measureIntervals(performance.timing, intervals, between),
    ntype: performance.navigation.type,
    msg: "__PV",
    type: "pv",
    stack: timingMetrics(),
    __usertiming__: marksJson(),
  };
  if (result) {
    record.profileIndex = JSON.stringify(loadProfile(result));
    record.sfspLastImg = result.lastImg;
    if (result.haveIgnoreAttr) record.haveIgnoreAttr = "Y";
    for (const [name, vital] of Object.entries(vitals)) record[`__${name}__`] = JSON.stringify(vital);
  }
  // Not `reverse1`, the field that is dropped from long queries.
  record.reserve1 = getPageOverview(result?.domSize);
  return record;
}
