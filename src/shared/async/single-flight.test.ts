import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { singleFlight } from "./single-flight";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const respondAfter = (delayMs: number) =>
  vi.fn(() => new Promise<string>((resolve) => setTimeout(resolve, delayMs, "data")));
const outcome = (result: Promise<unknown>) => result.catch(({ message }) => message);
const gaveUp = "JSONP request to a? timed out";

test("whoever shares an operation keeps their own time limit", async () => {
  const load = respondAfter(3000);
  const once = singleFlight();
  const callers = [once("a", load, 1000), once("a", load, 5000), once("a", load, 2000), once("a", load)];
  const outcomes = Promise.all(callers.map(outcome));
  await vi.advanceTimersByTimeAsync(3000);
  expect(await outcomes).toEqual([gaveUp, "data", gaveUp, "data"]);
  expect(load).toHaveBeenCalledOnce();
});

test("an operation that all have given up on doesn't end the sharing of its successor", async () => {
  const once = singleFlight();
  const first = outcome(once("a", respondAfter(2000), 1000));
  await vi.advanceTimersByTimeAsync(1000);
  await first;
  const load = respondAfter(3000);
  const second = once("a", load);
  await vi.advanceTimersByTimeAsync(2000);
  const third = once("a", load);
  await vi.advanceTimersByTimeAsync(1000);
  expect(await Promise.all([second, third])).toEqual(["data", "data"]);
  expect(load).toHaveBeenCalledOnce();
});

test("after the last one has given up, the next call tries again", async () => {
  const once = singleFlight();
  const first = outcome(once("a", respondAfter(10_000), 1000));
  await vi.advanceTimersByTimeAsync(1000);
  expect(await first).toBe(gaveUp);
  const second = once("a", respondAfter(100), 1000);
  await vi.advanceTimersByTimeAsync(100);
  expect(await second).toBe("data");
});
