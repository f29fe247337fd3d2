/*
 * Checks the document's size, compression ratio and download speed as they come back out of the
 * query string, for a measurable download and one of 0 ms.
 */
import { expect, test, vi } from "vitest";
import { parseQuery } from "../../../shared/urls/query";
import { timingMetrics } from "./timing-metrics";

test.each([
  [4, "0.50"],
  [0, undefined],
])("a document that took %d ms to download has the speed %s", (downloadMs, expected) => {
  // 8192 bytes are 8 kilobytes, 2048 / 8192 is 0.25, and 2 kilobytes in 4 ms are 0.50.
  const entry = {
    decodedBodySize: 8192,
    encodedBodySize: 2048,
    responseStart: 10,
    responseEnd: 10 + downloadMs,
  };
  vi.spyOn(performance, "getEntriesByType").mockReturnValue([entry as PerformanceNavigationTiming]);
  const { size, ratio, speed } = parseQuery(timingMetrics());
  expect([size, ratio, speed]).toEqual(["8", "0.25", expected]);
});
