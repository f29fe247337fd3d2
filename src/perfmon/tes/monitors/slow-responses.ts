/*
 * Reports long tasks, slow event handlers and slow scrolling. The first two take the path of the
 * last user action when the entries arrive, then build the selector and send in idle time. Their
 * counters live as long as the watcher and rise with each record sent.
 */
import type { ExperienceStatistics } from "../../../platform/contracts/experience-statistics";
import { whenIdle } from "../../../shared/async/idle";
import { fullSelector } from "../../../shared/reporting/element-paths";
import { observeWhileVisible, watchScrollLatency } from "../../../shared/reporting/responsiveness";

// The records' names are numbered, so that the code tracker doesn't merge them.

type LastAction = () => EventTarget[];

const minProcessingMs = 1;

export function watchLongTasks(statistics: ExperienceStatistics, lastAction: LastAction) {
  let count = 0;
  observeWhileVisible("longtask", (entries) => {
    // Taken before the idle callback, by which time the user may have done something else.
    const path = lastAction();
    for (const { startTime, duration } of entries) {
      whenIdle(() =>
        statistics.send(`longtask_${count++}`, ["longtask", startTime, duration, fullSelector(path)]),
      );
    }
  });
}

/**
 * The time spent in handlers alone, without the wait before them or the painting after them.
 */
const processingMs = (entry: PerformanceEventTiming) => entry.processingEnd - entry.processingStart;

/** One action fires several events. Reports the one whose handlers took longest. */
export function watchSlowInput(statistics: ExperienceStatistics, lastAction: LastAction) {
  let count = 0;
  observeWhileVisible("event", (entries) => {
    // Of handlers that took 5, 12 and 12 ms, the first with 12 wins. Without an initial value,
    // `reduce` needs at least one entry.
    const slowest = entries.reduce((max, entry) => (processingMs(entry) > processingMs(max) ? entry : max));
    if (processingMs(slowest) <= minProcessingMs) return;
    const { name, duration, startTime } = slowest;
    const path = lastAction();
    whenIdle(() => {
      const fields = ["eventTiming", name, duration, processingMs(slowest), fullSelector(path), startTime];
      statistics.send(`eventTiming_${count++}`, fields);
    });
  });
}

export function watchSlowScrolls(statistics: ExperienceStatistics) {
  watchScrollLatency(({ entry, count, slowCount }) => {
    // The entry may be missing; empty strings then keep the later fields in their places.
    const { name = "", startTime = "", duration = "" } = entry ?? {};
    statistics.send(`tsl_${slowCount}`, ["tsl", name, startTime, duration, count, slowCount]);
  });
}
