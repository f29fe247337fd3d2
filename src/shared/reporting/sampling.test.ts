import { afterEach, expect, test, vi } from "vitest";
import { atRate, oneIn, readOneIn } from "./sampling";

afterEach(() => vi.restoreAllMocks());

test.each([
  [0.01, 100],
  ["0.3", 3],
  [1, 1],
  [0, 0],
  ["20 pages", 20],
  ["often", Number.NaN],
])("the setting %j means one in %d", (setting, n) => {
  expect(readOneIn(setting)).toBe(n);
});

test.each([
  [oneIn, 1, true],
  [oneIn, 0, true],
  [oneIn, 2, false],
  [oneIn, 1.9, true],
  [oneIn, Number.NaN, false],
  [atRate, 1, true],
  [atRate, "100%", true],
  [atRate, 0.51, true],
  [atRate, "50.5%", true],
  [atRate, "50%", false],
  [atRate, 0, false],
  [atRate, "1", false],
  [atRate, "-60%", false],
  [atRate, undefined, false],
] as [(setting: any) => boolean, unknown, boolean][])(
  "with a random number of 0.5, %o takes %j: %s",
  (decide, setting, taken) => {
    vi.spyOn(Math, "random").mockReturnValue(0.5);
    expect(decide(setting)).toBe(taken);
  },
);
