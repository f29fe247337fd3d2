/*
 * Reports two signs of a page that responds slowly. Long tasks arrive in batches and are logged
 * one by one in idle time, while scroll latency is logged as a summary with counts.
 */
import { whenIdle } from "../../../shared/async/idle";
import { anchoredSelector } from "../../../shared/reporting/element-paths";
import { observeWhileVisible, watchScrollLatency } from "../../../shared/reporting/responsiveness";
import { trackLastAction } from "../../../shared/reporting/user-actions";
import type { ExperienceSdk } from "../core/contract";
import { logQuietly } from "../core/sdk";

/** Logs long tasks, with what the visitor did last, and touch scrolls that were slow to start. */
export function watchResponsiveness(sdk: ExperienceSdk) {
  const lastAction = trackLastAction();
  observeWhileVisible("longtask", (entries) => {
    // Read now, not in the idle callback, because the visitor may have done something else by
    // then.
    const path = lastAction();
    for (const { startTime, duration } of entries) {
      whenIdle(() =>
        logQuietly(sdk, "longtask", () => ({ startTime, duration, xpath: anchoredSelector(path) })),
      );
    }
  });
  watchScrollLatency(({ entry, count, slowCount }) => {
    // Without an entry the three members are undefined, and the counts are still logged.
    const { name, startTime, duration } = entry ?? {};
    logQuietly(sdk, "tsl", () => ({
      name,
      startTime,
      duration,
      scrollTimes: count,
      latencyTimes: slowCount,
    }));
  });
}
