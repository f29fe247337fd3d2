/*
 * Condenses the browser's navigation and resource entries into counts, sizes, speeds and time
 * shares. Entries are picked by their start against two cutoffs, the load event and the later of
 * load event and first screen. The second set feeds most figures, including the two sweeps that
 * find idle and busy time.
 */
import { store } from "../core/page-state";

/** An interval counts as busy when at least this many requests run through it. */
const minParallelRequests = 3;

const kilobytes = ({ transferSize }: PerformanceResourceTiming) => transferSize / 1024;
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
/**
 * An empty list gives NaN, as 0 / 0.
 */
const mean = (values: number[]) => sum(values) / values.length;

/** How well the page used the time until its first screen was done. */
export function loadProfile({ timestamp, cost }: { timestamp: number; cost: number }) {
  const entries = (performance.getEntries() as PerformanceResourceTiming[]).filter(
    ({ entryType }) => entryType === "resource" || entryType === "navigation",
  );
  const startedBefore = (time: number) =>
    entries.filter(({ fetchStart }) => fetchStart < time - store.timeOrigin);
  // Before the load event its time is 0, so the cutoff is negative and this set stays empty.
  const base = startedBefore(performance.timing.loadEventStart);
  const early = startedBefore(Math.max(performance.timing.loadEventStart, timestamp));
  // Kilobytes per second. Entries with no duration or no transferred bytes give 0 and are dropped,
  // so they don't pull down the mean.
  const speeds = early
    .map((entry) => entry.duration && (kilobytes(entry) / entry.duration) * 1000)
    .filter(Boolean);
  const durations = early.map(({ duration }) => duration).filter((duration) => duration > 0);
  const durationAvg = mean(durations);
  const deviation = Math.sqrt(mean(durations.map((duration) => (duration - durationAvg) ** 2)));
  return {
    speedMax: Math.max(0, ...speeds),
    speedAvg: mean(speeds),
    resourceCount: early.length,
    imgCount: early.filter(isImage).length,
    slowResourceCount: durations.filter((duration) => duration > durationAvg + 2 * deviation).length,
    totalTransferSize: sum(early.map(kilobytes)),
    baseResourceTransferSize: sum(base.map(kilobytes)),
    baseResourceCount: base.length,
    idleTime: idleTime(early),
    rateParallelUse: (busyTime(early) / cost) * 100,
    durationAvg,
  };
}

const isImage = ({ initiatorType, name }: PerformanceResourceTiming) =>
  initiatorType === "img" || (initiatorType === "css" && name.endsWith(".webp"));

/** The gaps in which nothing was requested. */
function idleTime(entries: PerformanceResourceTiming[]) {
  let idle = 0;
  let end = 0;
  // Relies on entries in order of their start, as `getEntries` returns them. The time before the
  // first request isn't counted.
  for (const { fetchStart, responseEnd } of entries) {
    if (end) idle += Math.max(fetchStart - end, 0);
    // A request can end before an earlier one does: after 300–500 and 350–450 the end stays 500,
    // so a next start at 600 adds 100, not 150.
    end = Math.max(end, responseEnd);
  }
  return idle;
}

/**
 * Sweeps over all starts and ends in order of time, keeping the number of running requests.
 * Changes at the same moment may come in either order, as the time between them is 0.
 */
function busyTime(entries: PerformanceResourceTiming[]) {
  const changes: [time: number, change: number][] = [];
  for (const { fetchStart, responseEnd } of entries) changes.push([fetchStart, 1], [responseEnd, -1]);
  changes.sort(([one], [other]) => one - other);
  let running = 0;
  let since = 0;
  let busy = 0;
  for (const [time, change] of changes) {
    // Judged before the change is applied, because the stretch since the last change ran with the
    // old number.
    if (running >= minParallelRequests) busy += time - since;
    running += change;
    since = time;
  }
  return busy;
}
