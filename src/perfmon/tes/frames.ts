export type FrameSamplers = ReturnType<typeof createFrameSamplers>;

/** Animation-frame loops that measure the time between frames, one for each id. */
export function createFrameSamplers() {
  const pendingFrames = new Map<string, number>();
  return {
    start(id: string, onInterval: (intervalMs: number) => void) {
      if (pendingFrames.has(id) || typeof requestAnimationFrame !== "function") return;
      let previous: number | undefined;
      const onFrame = () => {
        const now = performance.now();
        // Before the callback, which may stop the loop.
        pendingFrames.set(id, requestAnimationFrame(onFrame));
        // Browsers that protect against fingerprinting have coarse clocks.
        if (previous !== undefined && now > previous) onInterval(now - previous);
        previous = now;
      };
      pendingFrames.set(id, requestAnimationFrame(onFrame));
    },
    stop(id: string) {
      const frame = pendingFrames.get(id);
      if (frame !== undefined) cancelAnimationFrame(frame);
      pendingFrames.delete(id);
    },
  };
}

/** Appends an interval, and drops the oldest where there are more than `maxLength` already. */
export function addInterval(intervals: number[], intervalMs: number, maxLength: number) {
  if (intervals.length > maxLength) intervals.shift();
  intervals.push(intervalMs);
}

export const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

/** Frames per second: the min, max, mean, median and most frequent rate. */
export function summarizeFrames(intervalsMs: number[]) {
  const rates = intervalsMs.map((interval) => Math.round(1000 / interval));
  const sorted = [...rates].sort((a, b) => a - b);
  const { length } = sorted;
  const median = mean(sorted.slice(Math.ceil(length / 2) - 1, Math.floor(length / 2) + 1));
  return [sorted[0], sorted[length - 1], Math.round(mean(rates)), median, mostFrequent(rates)];
}

/** Among equals, the one that got there first. */
function mostFrequent(values: number[]) {
  const counts = new Map<number, number>();
  let leader: number | undefined;
  let maxCount = 0;
  for (const value of values) {
    const count = (counts.get(value) ?? 0) + 1;
    counts.set(value, count);
    if (count > maxCount) [leader, maxCount] = [value, count];
  }
  return leader;
}
