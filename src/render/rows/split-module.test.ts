/*
 * Checks which rows a module's data is split into, by group size, by the module's own function or
 * not at all. Each case also checks the row ids and the marks on the first and last row.
 */
import { expect, test, vi } from "vitest";
import type { ModuleClass } from "./module-row";
import { splitModule } from "./split-module";

const common = { $theme: "t", $attr: "a" };
/**
 * Seven items in groups of three leave a last row of one. `$config` is kept out of `common`
 * because split rows don't get it, while an unsplit module keeps its data whole.
 */
const data = { title: "Fruit", items: [1, 2, 3, 4, 5, 6, 7], ...common, $config: "c" };
/**
 * Two arrays make the group size give way to this function, whose undefined counts as no rows;
 * without it the whole data would be one row.
 */
const noRows = { getModuleRows: () => undefined };

test.each<[string, ModuleClass, Record<string, unknown>, object[]]>([
  [
    "a group size",
    { gSize: 3 },
    data,
    [[1, 2, 3], [4, 5, 6], [7]].map((items) => ({ title: "Fruit", items, ...common })),
  ],
  ["a group size without an array", { gSize: 3 }, { title: "Fruit" }, [{ title: "Fruit" }]],
  ["a group size and two arrays", { gsize: 3, ...noRows }, { a: [1], b: [2] }, []],
  ["an empty array", { gSize: 2 }, { items: [] }, []],
  [
    "a rows function, items that are no objects left out",
    { getModuleRows: ({ items }: any) => items.slice(0, 2).map((n: number) => (n === 1 ? { n } : n)) },
    data,
    [{ n: 1, ...common }],
  ],
  [
    "a rows function that throws",
    {
      // The error is caught and gives no rows, rather than falling back to a single one.
      getModuleRows() {
        throw new Error("broken");
      },
    },
    data,
    [],
  ],
  ["neither", {}, data, [data]],
])("a module with %s", (_, moduleClass, moduleData, rowData) => {
  vi.spyOn(console, "error").mockReturnValue();
  vi.spyOn(console, "warn").mockReturnValue();
  const moduleInfo = { uuid: "m", fullName: "f" };
  const rows = splitModule(moduleInfo, moduleClass, moduleData, { pageInfo: {}, sysInfo: {} });
  expect(rows.map((row) => row.splitResult.rowData)).toEqual(rowData);
  expect(rows.map((row) => row.rowId)).toEqual(rowData.map((_, index) => `m-${index}`));
  expect(rows.findIndex((row) => row.isFirstCell)).toBe(rowData.length ? 0 : -1);
  // Without rows both sides are -1.
  expect(rows.findIndex((row) => row.isLastCell)).toBe(rowData.length - 1);
});
