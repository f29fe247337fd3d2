import { expect, test } from "vitest";
import type { ModuleRow } from "../shared/page-data";
import { cutBeyond, firstScreenBudget } from "./first-screen-budget";

const iPhone = { width: 375, height: 812 };

test.each([
  [{ isNode: true, isIOS: true, deviceLevel: "low_end" }, undefined, 1948.8],
  [{ isIOS: true, deviceLevel: "medium" }, iPhone, 2436],
  [{ deviceLevel: "medium" }, iPhone, 1948.8],
  [{ deviceLevel: "high_end" }, { width: 360, height: 780 }, 2439],
  [{ deviceLevel: "low_end" }, iPhone, 1334],
  [{}, { width: 0, height: 0 }, 1800],
])("the first screen of %o on %o takes %d", (device, screen, budget) => {
  expect(firstScreenBudget(device, screen)).toBeCloseTo(budget);
});

test.each([
  ["the row that reaches the budget stays", [400, 600, 1], 2],
  ["a first row that is too high stays", [2000, 10], 1],
  ["rows without height go with those before them", [500, 0, 0, 500, 0], 4],
  ["all rows fit", [100, 100], 2],
])("%s", (_, heights, left) => {
  const rows = heights.map((layoutHeight) => ({ splitResult: { layoutHeight } }) as ModuleRow);
  const held = cutBeyond(1000, rows);
  expect([rows.length, held.length]).toEqual([left, heights.length - left]);
});
