/*
 * Turns browser performance entries into log entries. User timings and element timings are logged
 * one by one as they arrive. The page's paints are instead gathered by two observers into shared
 * variables and logged as one entry, whose moment depends on whether the largest paint can be
 * observed.
 */
import { watchHiding } from "../../../shared/departure";
import { observeEntries } from "../../../shared/reporting/buffered-observers";
import type { UnknownRecord } from "../../../shared/values/objects";
import type { ExperienceSdk } from "../core/contract";
import { logQuietly } from "../core/sdk";

/** Logs when the page painted, when its marked elements did, and, if asked to, its own marks and measures. */
export function watchPaints(sdk: ExperienceSdk) {
  if (sdk.getConfig("plugin_perf_enableUserTimingObserve")) watchUserTimings(sdk);
  watchPagePaints(sdk);
  watchElementTimings(sdk);
}

function watchUserTimings(sdk: ExperienceSdk) {
  for (const type of ["mark", "measure"] as const) {
    observeEntries(type, ({ startTime, duration, name }) =>
      logQuietly(sdk, "usertiming", () => ({ p1: startTime, p2: duration, p3: type, p4: name })),
    );
  }
}

/** The largest paint is final only when the page is hidden. Browsers without it log after the first two. */
function watchPagePaints(sdk: ExperienceSdk) {
  const paints: { p1?: number; p2?: number } = {};
  let largest: UnknownRecord | undefined;
  const log = () => logQuietly(sdk, "paint", () => ({ p1: paints.p1, p2: paints.p2, ...largest }));

  const finishLargest = observeEntries("largest-contentful-paint", ({ startTime, element, url }) => {
    // A later candidate replaces the earlier one, so the last before the page is hidden counts.
    // Text has an empty `url`, which becomes undefined.
    largest = { p3: startTime, p4: element?.tagName, p5: url || undefined };
  });
  observeEntries("paint", ({ name, startTime }) => {
    paints[name === "first-paint" ? "p1" : "p2"] = startTime;
    // With no largest paint to wait for, the second of the two paints triggers the log.
    if (!finishLargest && "p1" in paints && "p2" in paints) log();
  });
  if (!finishLargest) return;
  const stopWatching = watchHiding(() => {
    // Hiding can happen repeatedly, but the paints are logged once.
    stopWatching();
    finishLargest();
    if (largest || Object.keys(paints).length) log();
  });
}

function watchElementTimings(sdk: ExperienceSdk) {
  const seen = new Set<string>();
  observeEntries("element", ({ startTime, identifier, name, url, element, naturalHeight, naturalWidth }) => {
    // Elements that share an identifier count once, with the first entry that arrives.
    if (seen.has(identifier)) return;
    seen.add(identifier);
    logQuietly(sdk, "elementtiming", () => ({
      p1: startTime,
      p2: identifier,
      p3: name,
      p4: url,
      p5: element?.tagName,
      p6: naturalHeight,
      p7: naturalWidth,
    }));
  });
}
