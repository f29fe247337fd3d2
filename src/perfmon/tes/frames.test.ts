/*
 * Drives the frame loop by hand with a mocked clock, and checks the five figures of a summary.
 */
import { afterEach, expect, test, vi } from "vitest";
import { createFrameSamplers, summarizeFrames } from "./frames";

afterEach(() => vi.restoreAllMocks());

test("frames between which a coarse clock stands still don't count", () => {
  const intervals: number[] = [];
  const request = vi.spyOn(window, "requestAnimationFrame").mockReturnValue(1);
  createFrameSamplers().start("a", (interval) => intervals.push(interval));
  for (const time of [0, 0, 16, 16, 50]) {
    vi.spyOn(performance, "now").mockReturnValue(time);
    // Each frame requests the next, so the last call holds the callback that is due.
    request.mock.lastCall?.[0](time);
  }
  expect(intervals).toEqual([16, 34]);
});

test.each([
  { intervals: [16, 17, 33], summary: [30, 63, 51, 59, 63] },
  { intervals: [100, 10, 10, 100], summary: [10, 100, 55, 55, 100] },
  { intervals: [400], summary: [3, 3, 3, 3, 3] },
])("frames of $intervals ms", ({ intervals, summary }) => {
  // 16, 17 and 33 ms give rates of 63, 59 and 30, whose mean rounds to 51.
  expect(summarizeFrames(intervals)).toEqual(summary);
});
