import { afterEach, expect, test, vi } from "vitest";
import { helpers } from "../../../platform/tessel/helpers";
import { createLoader } from "../../../shared/async/one-shot-loader";
import { documentHelpers } from "../pc/document-helpers";
import { createFragmentClient } from "./fragments";
import { createLazyRunner, type LazyOptions } from "./lazy-runner";
import { formatPoint } from "./text";

afterEach(() => void vi.useRealTimers());

test.each([
  [9999, "9999"],
  [10_000, "1万"],
  [12_345, "1.2万+"],
  [100_000, "10万"],
  [1_234_567, "1百万+"],
  [20_000_001, "2千万+"],
  [100_000_000, "1亿"],
])("%i points are %s", (points, text) => {
  expect(formatPoint(points)).toBe(text);
});

const act = () => {
  dispatchEvent(new Event("scroll"));
  document.body.dispatchEvent(new Event("mousemove"));
};

test.each<[string, LazyOptions & { ageMs?: number; isActive?: boolean; isDebounced?: boolean }, number]>([
  ["after the load", { ageMs: 1000 }, 3000],
  ["on a page that loaded long ago", { ageMs: 10_000 }, 0],
  ["at the timeout", { load: false }, 8000],
  ["at a custom timeout", { load: false, customDelay: 1000 }, 5000],
  ["when the visitor acts", { isActive: true }, 0],
  ["when they have paused", { isActive: true, isDebounced: true }, 150],
])("the lazy runner runs once %s", (_, { ageMs = 0, isActive, isDebounced, ...options }, expectedMs) => {
  vi.useFakeTimers();
  const smartLazy = createLazyRunner({ debounce: isDebounced ? helpers.buffer : undefined });
  vi.advanceTimersByTime(ageMs);
  const start = Date.now();
  const times: number[] = [];
  smartLazy({ ...options, callback: () => times.push(Date.now() - start) });
  if (isActive) act();
  vi.runAllTimers();
  act();
  vi.runAllTimers();
  // A zero delay set inside a fake timer takes a millisecond.
  expect(times).toEqual([expect.closeTo(expectedMs, -0.5)]);
});

test("the one-shot loader starts once, and drops callbacks that won't wait", () => {
  const produce = vi.fn<(deliver: (value: string) => void) => void>();
  const load = createLoader(produce);
  const calls: string[] = [];
  load((value) => calls.push(`idle ${value}`), 0);
  load((value) => calls.push(`dropped ${value}`), 2);
  expect(produce).not.toHaveBeenCalled();
  load((value) => calls.push(`waiting ${value}`));
  load();
  produce.mock.calls[0]?.[0]("a");
  expect(load((value) => calls.push(`late ${value}`), 2)).toBe("a");
  expect([calls, produce.mock.calls.length]).toEqual([["idle a", "waiting a", "late a"], 1]);
});

test("fragments of one name in two groups take turns", () => {
  const responses: (() => void)[] = [];
  const request = createFragmentClient((url, _, onDone) => responses.push(() => onDone(url.slice(-3))));
  const got: unknown[] = [];
  for (const name of ["a/x", "b/x", "a/x"]) request(name, (html) => got.push(`${name}: ${html}`));
  for (const respond of responses) respond();
  expect(got).toEqual(["a/x: a/x", "a/x: a/x", "b/x: b/x"]);
});

test.each([
  ["a", "1 2"],
  ["bare", ""],
  ["broken", "%D6"],
  ["are", undefined],
  ["", undefined],
])("the cookie %j is %j", (name, value) => {
  expect(documentHelpers.getCookie(name, "aa=0; a=1+2; bare; broken=%D6")).toBe(value);
});
