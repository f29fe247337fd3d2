import { paintTime } from "../../../shared/reporting/buffered-observers";
import {
  type IntervalTable,
  measureIntervals,
  navigationEntry,
} from "../../../shared/reporting/navigation-timings";
import { store } from "../core/page-state";
import { stringify } from "../core/senders";

declare global {
  interface Window {
    /** Set by servers on pages that they deliver over IPv6. */
    __IPV6__?: unknown;
  }
  interface Performance {
    /** Chromium only. */
    memory?: { usedJSHeapSize: number; totalJSHeapSize: number };
  }
}

/** Anything longer comes from a wrong clock or a suspended page. */
const maxDurationMs = 600_000;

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
  const duration = end - start;
  return start && end && duration >= 0 && duration < maxDurationMs ? duration : undefined;
};

/** How the page loaded, as the query string that the page-view record carries. */
export function timingMetrics() {
  const { interactive, fsp, sfsp_type, tavrix0 } = store;
  return stringify({
    firstPaint: Math.floor(paintTime("first-paint")) || undefined,
    fcp: Math.floor(paintTime("first-contentful-paint")) || undefined,
    ...measureIntervals(performance.timing, intervals, between),
    ...heapUse(),
    interactive,
    sfsp: fsp,
    sfspEndType: fsp === undefined ? undefined : sfsp_type,
    tavrix0,
    ...documentSize(),
    ipv: window.__IPV6__ ? 6 : undefined,
  });
}

/** In megabytes, and as a share of the whole heap. */
function heapUse() {
  const { usedJSHeapSize: used, totalJSHeapSize: total } = performance.memory || {};
  if (!used || !total) return undefined;
  return { jsHeapUsed: (used / 1024 / 1024).toFixed(2), jsHeapUsedRate: (used / total).toFixed(4) };
}

/** Kilobytes, and kilobytes per millisecond. */
function documentSize() {
  const entry = navigationEntry();
  if (!entry?.decodedBodySize) return undefined;
  const { decodedBodySize, encodedBodySize } = entry;
  // A cached or small document can arrive within one tick of the browser's coarse clock.
  const downloadMs = entry.responseEnd - entry.responseStart;
  return {
    size: Math.floor(decodedBodySize / 1024),
    ratio: (encodedBodySize / decodedBodySize).toFixed(2),
    speed: downloadMs > 0 ? (encodedBodySize / downloadMs / 1024).toFixed(2) : undefined,
  };
}
