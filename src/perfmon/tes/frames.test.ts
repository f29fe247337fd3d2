import { expect, test } from "vitest";
import { summarizeFrames } from "./frames";

test.each([
  { intervals: [16, 17, 33], summary: [30, 63, 51, 59, 63] },
  { intervals: [100, 10, 10, 100], summary: [10, 100, 55, 55, 100] },
  { intervals: [400], summary: [3, 3, 3, 3, 3] },
])("frames of $intervals ms", ({ intervals, summary }) => {
  expect(summarizeFrames(intervals)).toEqual(summary);
});
