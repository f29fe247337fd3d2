// What keeps a page from responding: long tasks, slow input handlers, late scrolling.

import { watchHiding, watchVisibility } from "../departure";
import { attempt } from "../guarded";

interface LiveEntries {
  longtask: PerformanceEntry;
  event: PerformanceEventTiming;
  /** Only the group's browser measures this. */
  touchscrolllatency: PerformanceEntry;
}

/** Coming back to the foreground is itself a long task, and none of the page's. */
const resumeDelayMs = 100;
const slowScrollMs = 100;

/** Observes the entries of a type from now on; undefined where the browser has none. */
function observeLive<Type extends keyof LiveEntries>(
  type: Type,
  onBatch: (entries: LiveEntries[Type][]) => void,
) {
  // Browsers from before the list of types throw at a type that they don't know.
  if (window.PerformanceObserver?.supportedEntryTypes?.includes(type) === false) return undefined;
  return attempt(() => {
    const observer = new PerformanceObserver((list) => {
      attempt(() => onBatch(list.getEntries() as LiveEntries[Type][]));
    });
    observer.observe({ entryTypes: [type] });
    return observer;
  });
}

/** Calls back with each batch of entries, except while the page is hidden. */
export function observeWhileVisible<Type extends keyof LiveEntries>(
  type: Type,
  onBatch: (entries: LiveEntries[Type][]) => void,
) {
  const observer = observeLive(type, onBatch);
  if (!observer) return;
  let resumeTimer: ReturnType<typeof setTimeout> | undefined;
  watchVisibility((isVisible) => {
    clearTimeout(resumeTimer);
    if (isVisible) resumeTimer = setTimeout(() => observer.observe({ entryTypes: [type] }), resumeDelayMs);
    else observer.disconnect();
  });
}

interface ScrollLatency {
  /** The slow scroll; missing in a summary. */
  entry?: PerformanceEntry;
  count: number;
  slowCount: number;
}

/** Calls back at each touch scroll that was slow to start, and with a summary when the page is hidden after scrolls. */
export function watchScrollLatency(report: (latency: ScrollLatency) => void) {
  let count = 0;
  let slowCount = 0;
  let summarizedCount = 0;
  const observer = observeLive("touchscrolllatency", (entries) => {
    for (const entry of entries) {
      count++;
      if (entry.duration > slowScrollMs) report({ entry, count, slowCount: ++slowCount });
    }
  });
  if (!observer) return;
  watchHiding(() => {
    if (count === summarizedCount) return;
    summarizedCount = count;
    report({ count, slowCount });
  });
}
