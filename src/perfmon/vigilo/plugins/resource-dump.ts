import { RESTIMING } from "../../monitoring/log-record";
import type { VigiloReporter } from "../reporter";

/** Reports the timings of all resources, to explain a slow or blank page. Once per page, whichever plugin asks. */
export function dumpResourceTimings(reporter: VigiloReporter, sampleRate?: number) {
  if (reporter._hasCollectResTiming || !window.performance?.getEntriesByType) return;
  reporter._hasCollectResTiming = true;
  reporter.report({
    category: RESTIMING,
    sampleRate,
    bl1: JSON.stringify(performance.getEntriesByType("resource")),
    bl2: performance.timeOrigin || performance.timing.fetchStart,
    _forcePost: true,
  });
}
