/*
 * Feeds a made-up request timeline to `loadProfile` and checks every figure it returns, with
 * entries placed on the edges of its filters.
 */
import { expect, test, vi } from "vitest";
import { store } from "../core/page-state";
import { loadProfile } from "./load-profile";

const kilobyte = 1024;

/** A request from one time to another, in milliseconds since navigation start. */
const request = (fetchStart: number, responseEnd: number, kilobytes: number, others = {}) => ({
  entryType: "resource",
  initiatorType: "script",
  name: "/a.js",
  fetchStart,
  responseEnd,
  duration: responseEnd - fetchStart,
  transferSize: kilobytes * kilobyte,
  ...others,
});

test("the profile shows how the time until the first screen was used", () => {
  vi.spyOn(performance, "timing", "get").mockReturnValue({ loadEventStart: 10_500 } as PerformanceTiming);
  // The paint entry is dropped by type. The request at 1000 starts exactly at the cutoff, 11,000 -
  // 10,000, and the comparison is strict, so its 99 kilobytes stay out.
  vi.spyOn(performance, "getEntries").mockReturnValue([
    request(0, 100, 10, { entryType: "navigation" }),
    { entryType: "paint", fetchStart: 0, responseEnd: 900 },
    request(200, 400, 0),
    request(300, 500, 20, { initiatorType: "img" }),
    request(350, 450, 30, { initiatorType: "css", name: "/b.webp" }),
    request(600, 600, 5),
    request(700, 800, 10),
    request(1000, 1100, 99),
  ] as any);
  store.timeOrigin = 10_000;
  // Speeds are 100, 100, 300 and 100, hence the mean of 150. Idle are 100–200, 500–600 and
  // 600–700. Three requests overlap only from 350 to 400, and 50 of 1000 ms is 5 percent.
  expect(loadProfile({ timestamp: 11_000, cost: 1000 })).toEqual({
    speedMax: 300,
    speedAvg: 150,
    resourceCount: 6,
    imgCount: 2,
    slowResourceCount: 0,
    totalTransferSize: 75,
    baseResourceTransferSize: 60,
    baseResourceCount: 4,
    idleTime: 300,
    rateParallelUse: 5,
    durationAvg: 140,
  });
});
