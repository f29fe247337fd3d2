interface LayoutShift extends PerformanceEntry {
  value: number;
  hadRecentInput: boolean;
  sources?: { node: Node | null; currentRect: DOMRectReadOnly; previousRect: DOMRectReadOnly }[];
}

/** What reporters observe of a page's loading, and the entries that tell of it. */
export interface ObservedEntries {
  paint: PerformanceEntry;
  "largest-contentful-paint": LargestContentfulPaint;
  "first-input": PerformanceEventTiming;
  "layout-shift": LayoutShift;
  longtask: PerformanceEntry;
}

/**
 * Hands over each entry of one type, those from before the call included. The returned function ends that, after
 * it has handed over what the browser still held back. Nothing where browsers don't measure it.
 */
export function observeEntries<Type extends keyof ObservedEntries>(
  type: Type,
  take: (entry: ObservedEntries[Type]) => void,
) {
  const { supportedEntryTypes = [] } = window.PerformanceObserver || {};
  if (!supportedEntryTypes.includes(type)) return undefined;
  const takeAll = (entries: PerformanceEntry[]) => {
    for (const entry of entries) take(entry as ObservedEntries[Type]);
  };
  const observer = new PerformanceObserver((list) => takeAll(list.getEntries()));
  observer.observe({ type, buffered: true });
  return () => {
    takeAll(observer.takeRecords());
    observer.disconnect();
  };
}

/** When the page first painted, in milliseconds since navigation start; 0 when it hasn't. */
export function paintTime(name: "first-paint" | "first-contentful-paint") {
  const [paint] = performance.getEntriesByName(name);
  return paint ? paint.startTime : 0;
}
