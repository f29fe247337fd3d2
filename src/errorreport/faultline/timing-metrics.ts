/*
 * Gathers load times, heap use and document size into one query text. Each helper gives undefined,
 * or another value that spreads to nothing, when the browser has no figure, and `stringify` then
 * leaves out what is empty. Values that the page or other features put into `store` are read at
 * the moment of the call.
 */
import { paintTime } from "../../shared/reporting/buffered-observers";
import { type IntervalTable, measureIntervals } from "../../shared/reporting/navigation-timings";
import { store } from "./page-state";
import { stringify } from "./senders";

/**
 * In milliseconds, so ten minutes; an interval this long or longer is left out.
 */
const longest = 600_000;

/**
 * Each metric runs from the first named mark of `performance.timing` to the second.
 */
const intervals: IntervalTable = {
  load: ["navigationStart", "loadEventStart"],
  domReady: ["responseEnd", "domComplete"],
  readyStart: ["navigationStart", "fetchStart"],
  redirect: ["redirectStart", "redirectEnd"],
  appcache: ["fetchStart", "domainLookupStart"],
  unloadEvent: ["unloadEventStart", "unloadEventEnd"],
  lookupDomain: ["domainLookupStart", "domainLookupEnd"],
  connect: ["connectStart", "connectEnd"],
  request: ["requestStart", "responseEnd"],
  initDomTree: ["responseEnd", "domInteractive"],
  loadEvent: ["loadEventStart", "loadEventEnd"],
  domContentLoaded: ["navigationStart", "domContentLoadedEventStart"],
  ttfb: ["navigationStart", "responseStart"],
  tti: ["fetchStart", "domInteractive"],
};

const between = (start: number, end: number) => {
  const length = end - start;
  // A mark that never happened is 0, as `redirectStart` is without a redirect, and gives no
  // interval. Two equal marks give a valid 0.
  return start && end && length >= 0 && length < longest ? length : undefined;
};

/** How the page loaded, as the query text that the page-view record carries. */
export function timingMetrics() {
  const { interactive, fsp, sfsp_type, tavrix0 } = store;
  return stringify({
    firstPaint: Math.floor(paintTime("first-paint")) || "",
    fcp: Math.floor(paintTime("first-contentful-paint")) || "",
    ...measureIntervals(performance.timing, intervals, between),
    ...heapUse(),
    interactive,
    sfsp: fsp,
    sfspEndType: fsp === undefined ? fsp : sfsp_type,
    tavrix0,
    ...documentSize(),
    ipv: (window as any).__IPV6__ && 6,
  });
}

/** In megabytes, and as a share of the whole heap. */
function heapUse() {
  const { usedJSHeapSize: used, totalJSHeapSize: total } = (performance as any).memory || {};
  // 52428800 bytes used of 104857600 give "50.00" and "0.5000".
  return used && { jsHeapUsed: (used / 1024 / 1024).toFixed(2), jsHeapUsedRate: (used / total).toFixed(4) };
}

/** Kilobytes, and kilobytes per millisecond. */
function documentSize() {
  const [entry] = performance.getEntriesByType("navigation") as PerformanceNavigationTiming[];
  // With 204800 bytes decoded from 51200 sent in 100 ms, size is 200, ratio "0.25" and speed
  // "0.50". A decoded size of 0 adds no fields.
  const { decodedBodySize: whole, encodedBodySize: sent, responseStart, responseEnd } = entry || ({} as any);
  return (
    whole && {
      size: Math.floor(whole / 1024),
      ratio: (sent / whole).toFixed(2),
      speed: (sent / (responseEnd - responseStart) / 1024).toFixed(2),
    }
  );
}
