import { expect, test, vi } from "vitest";
import { watchLine } from "./line-return";

test("after a tunnel, a service that fails is asked again at longer and longer intervals, and then no more", () => {
  vi.useFakeTimers();
  const startTime = Date.now();
  const triedAfterMs: number[] = [];
  const whenLineIsBack = watchLine();
  const ask = () => {
    triedAfterMs.push(Date.now() - startTime);
    whenLineIsBack(ask);
  };
  whenLineIsBack(ask);
  window.dispatchEvent(new Event("online"));
  vi.advanceTimersByTime(3_600_000);
  expect(triedAfterMs).toEqual([0, 1000, 2000, 4000, 8000, 16_000, 32_000]);
  vi.useRealTimers();
});
