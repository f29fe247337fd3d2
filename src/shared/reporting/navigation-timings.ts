import { asRecord, valueAt } from "../values/objects";

type Mark = Exclude<keyof PerformanceTiming, "toJSON">;

/** For each name the two marks of the navigation timing between which it lies. */
export type IntervalTable = Record<string, readonly [from: Mark, to: Mark]>;

/**
 * The durations of a table's intervals, in its order. Reporters differ in which marks they trust: `measure`
 * returns the duration that counts, or undefined to leave the interval out.
 */
export function measureIntervals(
  timing: Partial<Record<Mark, number>>,
  table: IntervalTable,
  measure: (start: number, end: number) => number | undefined,
) {
  const durations: Record<string, number> = {};
  for (const [name, [from, to]] of Object.entries(table)) {
    const duration = measure(timing[from] ?? 0, timing[to] ?? 0);
    if (duration !== undefined) durations[name] = duration;
  }
  return durations;
}

/** Missing in Safari before 15. */
export const navigationEntry = () =>
  performance.getEntriesByType?.("navigation")[0] as PerformanceNavigationTiming | undefined;

/** How the visitor has come to the page: "navigate", "reload" or "back_forward". */
export const navigationType = (): string | undefined =>
  navigationEntry()?.type ?? ["navigate", "reload", "back_forward"][performance.navigation?.type];

/** In epoch milliseconds, from facilities that few browsers have; NaN without them. */
export function firstPaintTimestamp() {
  const loadTimes = valueAt(window, "chrome", "loadTimes");
  if (typeof loadTimes === "function") return Number(asRecord(loadTimes()).firstPaintTime) * 1000;
  return Number(asRecord(performance.timing).msFirstPaint);
}
