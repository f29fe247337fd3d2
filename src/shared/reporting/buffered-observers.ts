interface LayoutShift extends PerformanceEntry {
  value: number;
  hadRecentInput: boolean;
  sources?: { node: Node | null; currentRect: DOMRectReadOnly; previousRect: DOMRectReadOnly }[];
}

interface ElementTiming extends PerformanceEntry {
  identifier: string;
  url: string;
  element: Element | null;
  naturalWidth: number;
  naturalHeight: number;
}

/** What reporters observe of a page's loading, and the type of its entries. */
export interface ObservedEntries {
  paint: PerformanceEntry;
  "largest-contentful-paint": LargestContentfulPaint;
  "first-input": PerformanceEventTiming;
  "layout-shift": LayoutShift;
  longtask: PerformanceEntry;
  mark: PerformanceEntry;
  measure: PerformanceEntry;
  element: ElementTiming;
}

/**
 * Calls back with each entry of one type, buffered ones included. The returned function delivers those still
 * pending and stops observing. Returns undefined where the browser doesn't support the type.
 */
export function observeEntries<Type extends keyof ObservedEntries>(
  type: Type,
  onEntry: (entry: ObservedEntries[Type]) => void,
) {
  const { supportedEntryTypes = [] } = window.PerformanceObserver || {};
  if (!supportedEntryTypes.includes(type)) return undefined;
  const deliver = (entries: PerformanceEntry[]) => {
    for (const entry of entries) onEntry(entry as ObservedEntries[Type]);
  };
  const observer = new PerformanceObserver((list) => deliver(list.getEntries()));
  try {
    observer.observe({ type, buffered: true });
  } catch {
    // The first browsers to list their types keep no buffer.
    observer.observe({ entryTypes: [type] });
  }
  return () => {
    deliver(observer.takeRecords());
    observer.disconnect();
  };
}

/** When the page first painted, in milliseconds since navigation start; 0 when it hasn't. */
export function paintTime(name: "first-paint" | "first-contentful-paint") {
  const [paint] = performance.getEntriesByName(name);
  return paint ? paint.startTime : 0;
}
