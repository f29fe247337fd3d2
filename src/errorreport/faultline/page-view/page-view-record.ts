import { type IntervalTable, measureIntervals } from "../../../shared/reporting/navigation-timings";
import { marksJson } from "./performance-marks";
import { timingMetrics } from "./timing-metrics";

/** How the search for the first screen ended, as the record's `sfspEndType` has it. */
export const endedBy = { itself: 0, unload: 1, input: 2, pageMark: 3 };

/** A page that doesn't look for its first screen sends the record this long after it has loaded, or is shown. */
export const delayWithoutFirstScreenMs = 3000;

export const defaultPageViewSampling = 10;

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

/** What the page-view record of every build begins with. The flows add what they know of the first screen. */
export const pageViewRecord = () => ({
  ...measureIntervals(performance.timing, intervals, between),
  ntype: performance.navigation.type,
  msg: "__PV",
  type: "pv",
  stack: timingMetrics(),
  __usertiming__: marksJson(),
});
