/*
 * Drives the marketplace row step through several passes over one store, with fake timers. `open`
 * builds the page and runs the first pass; after that a test changes the page data or classes and
 * calls `run`, or has a module change its rows with `edit`. Results are read mainly from the row
 * ids in `bodyModList` and from the calls of `later`, a step that follows this one.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { ModuleRow } from "../../render/api";
import { abilityContext } from "../engine/ability-context-for-tests";
import splitRows from "../entries/marketplace/row-step";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A page whose modules have as many rows as named, each half a first screen high. */
function open(cells: Record<string, number>, hasMoreModules: boolean) {
  const later = vi.fn();
  const context = abilityContext({ laterSteps: [later] });
  const { store } = context;
  // The budget of a low-end device is 1334, so two rows of 700 fill the first screen and further
  // ones wait.
  store.set("env", { deviceLevel: "low_end" });
  store.set("moduleDefineMap", {
    list: { getModuleRows: ({ rows }: any) => rows, getModuleRowHeight: 700 },
  });
  store.set("pageData.hasMoreModules", hasMoreModules);
  store.set("pageData.modules", []);
  store.set("pageData.data", {});
  // Only extends the page data; the rows come with the next `run`.
  const add = (id: string, count: number, fullName = "list") => {
    store.get("pageData.modules")!.push({ uuid: id, fullName });
    store.get("pageData.data")![id] = { rows: Array.from({ length: count }, (_, n) => ({ n })) };
  };
  for (const id of Object.keys(cells)) add(id, cells[id]!);
  const run = () => splitRows.call(context, {});
  run();
  const rows = () => store.get("moduleRows")!;
  return {
    context,
    later,
    add,
    run,
    rows,
    shown: () => rows().bodyModList.map((row) => row.rowId),
  };
}

const edit = (moduleId: string, option: object) =>
  window.dispatchEvent(new CustomEvent("optCell", { detail: { moduleId, option } }));

test("rows below the first screen follow by themselves on a complete page", async () => {
  const { shown, later } = open({ a: 1, b: 3 }, false);
  expect(shown()).toEqual(["a-0", "b-0"]);
  await vi.advanceTimersByTimeAsync(800);
  expect(shown()).toEqual(["a-0", "b-0", "b-1", "b-2"]);
  expect(later).toHaveBeenCalledTimes(1);
});

test("when another screen follows, they wait for it, and go before its modules", async () => {
  const { shown, add, run } = open({ a: 3 }, true);
  // Even with all timers run, `a-2` is held back, because more modules are announced.
  await vi.runAllTimersAsync();
  expect(shown()).toEqual(["a-0", "a-1"]);
  add("b", 4);
  run();
  // The second pass shows all of `b`, with no first-screen limit.
  expect(shown()).toEqual(["a-0", "a-1", "a-2", "b-0", "b-1", "b-2", "b-3"]);
});

test("modules without a class or without rows are noted, and the others stay", () => {
  vi.spyOn(console, "error").mockReturnValue();
  const { add, rows, run, shown } = open({ a: 1, b: 0 }, false);
  add("c", 1, "unknown");
  run();
  expect(shown()).toEqual(["a-0"]);
  // `b` has a class but an empty list; `c` has no class at all.
  expect(rows().emptyRowModIds).toEqual(["b", "c"]);
});

test("a module whose code comes late gets its rows then, in its place on the page", () => {
  const consoleError = vi.spyOn(console, "error").mockClear().mockReturnValue();
  const { context, add, rows, run, shown } = open({ a: 1 }, false);
  add("late", 2, "slow");
  add("z", 1);
  run();
  // One more pass must not log the missing class again: the id is already in `emptyRowModIds`.
  run();
  expect(shown()).toEqual(["a-0", "z-0"]);
  expect(consoleError.mock.calls).toEqual([["can't get module class define of slow"]]);

  const classes = context.store.get("moduleDefineMap")!;
  classes.slow = classes.list;
  run();
  // The search for the place goes back from the end past `z-0`, which belongs to no earlier
  // module, and stops after `a-0`.
  expect(shown()).toEqual(["a-0", "late-0", "late-1", "z-0"]);
  expect(rows().emptyRowModIds).toEqual([]);
});

test("a module whose data is still on its way holds up no other, and is not reported", () => {
  const consoleError = vi.spyOn(console, "error").mockClear();
  const { context, rows, run, shown, add } = open({ a: 1 }, false);
  add("b", 1);
  add("c", 1);
  context.store.set("pageData.incomplete", ["b"]);
  run();
  // `b` is neither shown nor noted as empty, and a later pass can still take it up.
  expect([shown(), rows().emptyRowModIds]).toEqual([["a-0", "c-0"], []]);
  context.store.set("pageData.incomplete", []);
  run();
  expect(shown()).toEqual(["a-0", "b-0", "c-0"]);
  expect(consoleError).not.toHaveBeenCalled();
});

const describeRow = ({ rowId, isFirstCell, isLastCell }: ModuleRow) =>
  [rowId, isFirstCell && "first", isLastCell && "last"].filter(Boolean).join(" ");

// Each case starts with four rows of `m`. Replacing two by one leaves 4 - 2 + 1 = 3, and a length
// of 9 is cut down to the four there are.
test.each([
  [{ optType: "update", startPos: 1, length: 2, data: [{}] }, ["m-0 first", "m-1", "m-2 last"]],
  [{ optType: "update", length: 9, data: [{}] }, ["m-0 first last"]],
  [{ optType: "update", startPos: -1, length: 1, data: [] }, ["m-0 first", "m-1", "m-2 last"]],
  [{ optType: "append", data: [{}] }, ["m-0 first", "m-1", "m-2", "m-3", "m-4 last"]],
  [{ optType: "append", data: "string" }, ["m-0 first", "m-1", "m-2", "m-3 last"]],
  [{ optType: "other", data: [{}] }, ["m-0 first", "m-1", "m-2", "m-3 last"]],
])("a module edits its rows with %o", async (option, expected) => {
  const { rows, later, context } = open({ m: 4, z: 1 }, false);
  await vi.advanceTimersByTimeAsync(800);
  // Drops the call made when the waiting rows came in, so that only the edit counts.
  later.mockClear();
  edit("m", option);
  await vi.advanceTimersByTimeAsync(0);
  expect(rows().bodyModList.map(describeRow)).toEqual([...expected, "z-0 first last"]);
  expect(context.store.get("pageData.modules")![0]!.cellLength).toBe(expected.length);
  expect(later).toHaveBeenCalledTimes(option.data === "string" || option.optType === "other" ? 0 : 1);
});

test("an edit of a module that the first screen cuts in two brings in all its rows first", () => {
  const { shown, rows } = open({ a: 1, m: 3, z: 2 }, true);
  edit("z", { optType: "append", data: [{}] });
  // `z` has no row on the page yet, so its edit is dropped and not made up for later.
  expect(shown()).toEqual(["a-0", "m-0"]);
  edit("m", { optType: "append", data: [{ n: "new" }] });
  // The new row goes to index 1 + 3 = 4, after all of `m` and before the released rows of `z`.
  expect(shown()).toEqual(["a-0", "m-0", "m-1", "m-2", "m-3", "z-0", "z-1"]);
  expect(rows().bodyModList[4]!.splitResult.rowData).toEqual({ n: "new" });
});
