/*
 * Observes three browser metrics and decides when a record that waits for them may go out.
 * `collectVitals` returns the support flags at once and delivers values later through the
 * callback; the caller merges both into one object. `isAwaitingVitals` and `vitalsFields` then
 * read that object.
 */
import { observeEntries } from "../../../shared/reporting/buffered-observers";
import { nearPath } from "../../../shared/reporting/element-paths";
import { maxStageMs } from "../../monitoring/load-stages";

/** First contentful paint, first input delay and largest contentful paint, in milliseconds. */
export interface Vitals {
  fcp?: number;
  /**
   * From the input to the start of its handling: an input at 1200 that is processed from 1216
   * gives 16.
   */
  fid?: number;
  lcp?: number;
  lcpElement?: string;
  supportsFcp?: boolean;
  supportsFid?: boolean;
  supportsLcp?: boolean;
}

/** Calls back with each value that the browser measures. Returns which ones it can. */
export function collectVitals(onValue: (measured: Vitals) => void): Vitals {
  return {
    supportsFcp: !!observeEntries("paint", ({ name, startTime }) => {
      if (name === "first-contentful-paint") onValue({ fcp: startTime });
    }),
    supportsLcp: !!observeEntries("largest-contentful-paint", ({ startTime, element }) =>
      onValue({ lcp: startTime, lcpElement: nearPath(element) }),
    ),
    supportsFid:
      "PerformanceEventTiming" in window &&
      !!observeEntries("first-input", ({ startTime, processingStart }) =>
        onValue({ fid: processingStart - startTime }),
      ),
  };
}

/**
 * A metric without its support flag is never waited for, so an empty object isn't waiting. A
 * measured 0 counts as present.
 */
export const isAwaitingVitals = ({ fcp, fid, lcp, supportsFcp, supportsFid, supportsLcp }: Vitals) =>
  (supportsFcp && fcp === undefined) ||
  (supportsFid && fid === undefined) ||
  (supportsLcp && lcp === undefined);

export const vitalsFields = ({ fcp, fid, lcp, lcpElement }: Vitals) => ({
  wl_fcp: ifPlausible(fcp),
  wl_fid: ifPlausible(fid),
  wl_lcp: ifPlausible(lcp),
  w_lcp_ele: lcpElement,
});

/**
 * The default 0 fails the first test, so a missing value, a 0 and one above `maxStageMs` all
 * become undefined.
 */
const ifPlausible = (ms = 0) => (ms > 0 && ms <= maxStageMs ? ms : undefined);
