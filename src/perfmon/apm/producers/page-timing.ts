import { whenLoaded } from "../../../shared/async/page-ready";
import { whenUnloading } from "../../../shared/departure";
import { paintTime } from "../../../shared/reporting/buffered-observers";
import {
  firstPaintTimestamp,
  type IntervalTable,
  measureIntervals,
  navigationEntry,
  navigationType,
} from "../../../shared/reporting/navigation-timings";
import { caught, debug } from "../core/log";
import type { Payload } from "../core/records";
import type { Sdk } from "../core/sdk";

const maxPlausibleMs = 600_000;

const intervals: IntervalTable = {
  unload: ["unloadEventStart", "unloadEventEnd"],
  redirect: ["redirectStart", "redirectEnd"],
  appcache: ["fetchStart", "domainLookupStart"],
  dns: ["domainLookupStart", "domainLookupEnd"],
  tcp: ["connectStart", "connectEnd"],
  ssl: ["secureConnectionStart", "connectEnd"],
  ttfb: ["requestStart", "responseStart"],
  trans: ["responseStart", "responseEnd"],
  dom: ["responseEnd", "domInteractive"],
  res: ["domContentLoadedEventEnd", "loadEventStart"],
  firstbyte: ["fetchStart", "responseStart"],
  tti: ["fetchStart", "domInteractive"],
  ready: ["fetchStart", "domContentLoadedEventEnd"],
  load: ["loadEventStart", "loadEventEnd"],
  total: ["fetchStart", "loadEventEnd"],
};

/** Reports the page's timing after it has loaded; if it has painted no content by then, when it is left. */
export function watchPageTiming({ collect }: Sdk) {
  if (!window.performance?.timing) return debug("基础性能插件仅支持浏览器环境");
  let isReported = false;
  const report = () => {
    if (isReported) return;
    isReported = true;
    caught(() => {
      const timing = readTiming();
      if (!timing) return;
      collect("perf", timing);
      collect("perf_fcp", { fcp: timing.fcp });
    });
  };
  whenLoaded(() => {
    // The load event's own end is known only after it.
    if (caught(readTiming)?.fcp) setTimeout(report);
    else whenUnloading(report);
  });
  debug("性能模块初始化正常");
}

/** Undefined when one of its values is implausible. */
function readTiming(): Payload | undefined {
  const entry = navigationEntry();
  const timing = entry ?? performance.timing;
  const between = (start: number, end: number) => (start > 0 && end > 0 ? Math.round(end - start) : 0);
  const durations = measureIntervals(timing, intervals, between);
  // A page that tries to open an app while it loads gets no load event.
  durations.total ||= between(timing.fetchStart, timing.domComplete);
  durations.fpt = Math.round(
    paintTime("first-paint") || (entry ? entry.responseEnd - entry.fetchStart : legacyFirstPaintMs()),
  );
  const fcp = paintTime("first-contentful-paint");
  if (fcp) durations.fcp = Math.round(fcp);

  for (const [field, duration] of Object.entries(durations)) {
    if (duration >= 0 && duration <= maxPlausibleMs) continue;
    debug("性能数据异常：", field);
    return undefined;
  }
  return {
    ...durations,
    navtype: navigationType() ?? "other",
    /** The visitor left before the page had loaded. */
    jump: durations.total ? "N" : "Y",
  };
}

function legacyFirstPaintMs() {
  const { responseEnd, fetchStart } = performance.timing;
  const paintedAt = firstPaintTimestamp() || responseEnd;
  return paintedAt < fetchStart ? -1 : paintedAt - fetchStart;
}
