import { type IntervalTable, navigationType } from "../../shared/reporting/navigation-timings";

/** The stages of a page's loading that both generations of the timing record measure alike. */
export const loadStages: IntervalTable = {
  w_unload: ["unloadEventStart", "unloadEventEnd"],
  w_redirect: ["redirectStart", "redirectEnd"],
  w_appcache: ["fetchStart", "domainLookupStart"],
  w_dns: ["domainLookupStart", "domainLookupEnd"],
  w_tcp: ["connectStart", "connectEnd"],
  w_ssl: ["secureConnectionStart", "connectEnd"],
  w_contentdownload: ["responseStart", "responseEnd"],
  w_domparsing: ["responseEnd", "domInteractive"],
  w_res: ["domContentLoadedEventEnd", "loadEventStart"],
  w_firstbyte: ["fetchStart", "responseStart"],
  w_tti: ["fetchStart", "domInteractive"],
  w_domready: ["fetchStart", "domContentLoadedEventEnd"],
  w_load: ["fetchStart", "loadEventStart"],
  w_total: ["fetchStart", "loadEventEnd"],
};

export const maxStageMs = 60_000;

export const toHundredths = (value: number) => Math.round(value * 100) / 100;

/** The first stage that no real load has; it voids the record. */
export const findInvalidStage = (stages: Record<string, number>) =>
  Object.entries(stages).find(([, ms]) => ms < 0 || ms > maxStageMs);

/** How the visitor came, and the document's sizes; `unknownSize` where the browser has no navigation entry. */
export function describeNavigation(
  entry: PerformanceNavigationTiming | undefined,
  unknownSize: number | null,
) {
  return {
    w_navtype: navigationType() ?? "other",
    w_enbdsize: entry ? entry.encodedBodySize : unknownSize,
    w_debdsize: entry ? entry.decodedBodySize : unknownSize,
    w_transize: entry ? entry.transferSize : unknownSize,
  };
}
