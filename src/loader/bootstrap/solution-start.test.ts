/*
 * Runs the inline start scripts as text against a mocked loader and reads from the calls to
 * `require` which modules they ask for, and in what order. The mocks are made anew before each
 * test, so no calls carry over, and `Set` is put back after each.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startMallSolution, startMarketplaceSolution } from "./solution-start";

const page = window as any;
const ownSet = page.Set;
const run = (text: string) => new Function(text)();

beforeEach(() => {
  page.require = vi.fn((_ids, callback) => callback?.());
  page.rozadere = { getScript: vi.fn() };
});
afterEach(() => {
  page.Set = ownSet;
});

const required = () => page.require.mock.calls.map(([ids]: [string[]]) => ids[0]);

test("solutions start at once in browsers of today", () => {
  run(startMarketplaceSolution());
  run(startMallSolution());
  expect(required()).toEqual(["@orvq/psolution-vndq-solution/index", "@orvq/psolution-lmg-solution/index"]);
  expect(page.__needBabelPolyfill).toBe(false);
});

test("without Set the built-ins come first, and without them nothing starts", () => {
  delete page.Set;
  run(startMallSolution());
  // The script has already made its check, so `Set` can return before the assertions.
  page.Set = ownSet;
  expect(page.__needBabelPolyfill).toBe(true);
  const [address, { success, error }] = page.rozadere.getScript.mock.calls[0];
  expect(address).toBe("//g.orvqcdn.com/@orvq/mui-built-ins/1.0.0/index.js");
  // `toThrow` calls the handler without an argument, which leads to the "no err msg" text.
  expect(error).toThrow("get script mui-built-ins failed. no err msg");
  expect(required()).toEqual([]);
  success();
  expect(required()).toEqual(["@orvq/mui-built-ins/index", "@orvq/psolution-lmg-solution/index"]);
});
