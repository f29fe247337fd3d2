/*
 * Collects layout shift, largest paint, first input delay and blocking time in module-level
 * objects that `vitals` exposes. Observers update these objects in place, so a reader of `vitals`
 * sees the values of the moment. `observeVitals` has to run before `finishVitals`, which calls the
 * stop functions it stored.
 */
import { type ObservedEntries, observeEntries } from "../../../shared/reporting/buffered-observers";
import { selectorPath } from "../../../shared/reporting/element-paths";

const burstGapMs = 1000;
const maxBurstMs = 5000;
const blockingThresholdMs = 50;

/** The worst burst of layout shifts with its last shift, and the sum of all. */
const cls: { value: number; total: number; entries: object } = { value: 0, total: 0, entries: [] };
const lcp: { value: number; entry: object; entries: object[] } = { value: 0, entry: {}, entries: [] };
const fid = { value: 0 };
const tbt = { value: 0 };

/** The values so far. Browsers that don't report long tasks have no `tbt`. */
export const vitals: Record<string, { value: number }> = { cls, lcp, fid };

let stopFunctions: ReturnType<typeof observeEntries>[];

export function observeVitals() {
  const longTasks = observeEntries("longtask", ({ duration }) => {
    // Only the part over the threshold counts: 80 ms adds 30, 40 ms adds nothing.
    tbt.value += Math.max(duration - blockingThresholdMs, 0);
  });
  if (longTasks) vitals.tbt = tbt;
  stopFunctions = [
    longTasks,
    observeEntries("layout-shift", countShift),
    observeEntries("largest-contentful-paint", (paint) => {
      const { duration, size, startTime, renderTime, loadTime, url } = paint;
      // The render time is 0 for images from other origins that don't allow timing; the load time
      // stands in. Each later candidate replaces the value, while `entries` keeps them all.
      lcp.value = renderTime || loadTime;
      lcp.entry = { duration, size, startTime, renderTime, loadTime, url };
      lcp.entries.push(lcp.entry);
    }),
    observeEntries("first-input", ({ processingStart, startTime }) => {
      fid.value = processingStart - startTime;
    }),
  ];
}

/** Takes what the browser has measured up to now, and stops observing. */
export function finishVitals() {
  for (const stop of stopFunctions) stop?.();
}

let burst = 0;
let burstStart = 0;
let burstEnd = 0;

function countShift({ value, startTime, sources = [], hadRecentInput }: ObservedEntries["layout-shift"]) {
  // Leaving here also keeps `burstEnd` as it was, so a shift caused by input can't prolong a
  // burst.
  if (hadRecentInput) return;
  // A burst ends after a gap of 1000 ms or once it spans 5000 ms; the shift that reaches either
  // limit opens the next.
  if (!burst || startTime - burstEnd >= burstGapMs || startTime - burstStart >= maxBurstMs) {
    burst = 0;
    burstStart = startTime;
  }
  burstEnd = startTime;
  burst += value;
  cls.total += value;
  // The total is already updated by now. A burst that only equals the worst one leaves the earlier
  // entry in place.
  if (burst <= cls.value) return;
  cls.value = burst;
  cls.entries = {
    sources: sources.map(({ node, currentRect, previousRect }) => ({
      currentRect,
      previousRect,
      nodePath: selectorPath(node),
    })),
    value,
    startTime,
    entryType: "layout-shift",
    hadRecentInput,
  };
}
