/*
 * Checks how a row's height is found from its module's statics, and which rows a height budget
 * leaves in place.
 */
import { expect, test, vi } from "vitest";
import type { ModuleClass, ModuleRow } from "./module-row";
import { cutBeyond, rowHeight } from "./row-height";

// The third function throws a TypeError, which ends as 0 just as the text "high" does.
test.each<[ModuleClass, number]>([
  [{ getModuleRowHeight: 120 }, 120],
  [{ getModuleRowHeight: ({ lines }: any) => lines * 40 }, 80],
  [{ getModuleRowHeight: ({ missing }: any) => missing.length }, 0],
  [{ getModuleRowHeight: () => "high" }, 0],
  [{ getModuleRows: () => [] }, 300],
  [{}, 0],
])("the height of a row: %o gives %i", (moduleClass, height) => {
  vi.spyOn(console, "error").mockReturnValue();
  expect(rowHeight(moduleClass, "f", { lines: 2 })).toBe(height);
});

// In the third case the sum reaches 1000 at the fourth row, so the last is cut although it has no
// height.
test.each([
  ["the row that reaches the budget stays", [400, 600, 1], 2],
  ["a first row that is too high stays", [2000, 10], 1],
  ["rows without height go with those before them", [500, 0, 0, 500, 0], 4],
  ["all rows fit", [100, 100], 2],
])("%s", (_, heights, remaining) => {
  const rows = heights.map((layoutHeight) => ({ splitResult: { layoutHeight } }) as ModuleRow);
  const cut = cutBeyond(1000, rows);
  expect([rows.length, cut.length]).toEqual([remaining, heights.length - remaining]);
});
