/*
 * Tests how the floor-title step adds title rows and keeps the navigation's list of floors in step
 * with the page. `open` fills a store with rows and page data and returns `pass`, which runs the
 * step once; several tests pass repeatedly, since the step must cope with its own earlier results.
 * Modules speak through window events, which `fire` dispatches, and the resulting list is read
 * from `addFloorTitles.aum` or from the store. Fake timers are needed because changes are
 * announced with a delay.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { ModuleRow } from "../../render/api";
import { abilityContext } from "../engine/ability-context-for-tests";
import splitRows from "../entries/marketplace/row-step";
import { marketplaceData } from "../page-data/builds";
import { emptyPageData, mergeScreen } from "../page-data/screens/store-merge";
import { commonBlocks, createModuleRows } from "../row-splitting/module-rows";
import addFloorTitles from "./floor-title-step";

beforeEach(() => void vi.useFakeTimers());
// Whatever is still scheduled runs before the real timers return. A dropped timer could leave
// `allUIRefreshAllowFlag` false, and that manager would announce nothing more.
afterEach(() => void vi.runAllTimers().useRealTimers());

const Title = () => null;
const titled = (floorTitle: string, floorTitleEnable: unknown = "true") => ({ floorTitle, floorTitleEnable });
const rowsOf = (uuid: string, settings: object, count = 1) =>
  Array.from({ length: count }, (_, rowIndex) => ({
    rowId: `${uuid}-${rowIndex}`,
    rowIndex,
    moduleInfo: { uuid, fullName: "f", settings },
  })) as ModuleRow[];

function open(rows: object, pageData: any) {
  const context = abilityContext({ modules: { "@orvq/pcom-floor-title": Title } });
  // Starts from empty row lists, of which a test replaces only those it names.
  context.store.set("moduleRows", { ...createModuleRows(commonBlocks), ...rows });
  context.store.set("pageData", pageData);
  return { ...context, pass: () => addFloorTitles.call(context, {}) };
}

// Module `a` has two rows but gets one title, in front of `a-0`. The flag may be the text "true"
// or the boolean; `c` fails by its title and `d` by its flag.
test("a title goes before the first row of each module that asks for one, once", async () => {
  const { store, pass } = open(
    {
      bodyModList: [
        ...rowsOf("a", titled("A"), 2),
        ...rowsOf("b", titled("B", true)),
        ...rowsOf("c", titled("")),
        ...rowsOf("d", titled("D", "false")),
      ],
      footerModList: rowsOf("e", titled("E")),
    },
    {},
  );
  await pass();
  // The second pass finds the title rows of the first and must not add them again.
  await pass();
  const { bodyModList, footerModList } = store.get("moduleRows")!;
  const ids = (rows: ModuleRow[]) => rows.map((row) => row.rowId);
  expect(ids(bodyModList)).toEqual(["a-floorTitle", "a-0", "a-1", "b-floorTitle", "b-0", "c-0", "d-0"]);
  expect(ids(footerModList!)).toEqual(["e-floorTitle", "e-0"]);
  expect(bodyModList[0]!.moduleClass).toBe(Title);
});

const floor = (id: string) => ({ elevator: id.toUpperCase(), elevatorid: id });
const fire = (name: string, detail: object) => window.dispatchEvent(new CustomEvent(name, { detail }));

test("the page's floors follow what its modules show", async () => {
  const announced = vi.fn();
  window.addEventListener("onRefreshAllUI", (event) => announced(event.detail.allUI));
  const ids = () => addFloorTitles.aum.allUI.map(({ elevatorid }) => elevatorid);

  const { store, pass, reset } = open(
    { emptyRowModIds: ["b"] },
    {
      allUI: ["a", "b", "c", "d"].map(floor),
      fri: {
        moduleIdList: ["a", "b", "x", "c", "d", "e"],
        allUIUpdates: { add: [null, floor("x"), { elevatorid: "nameless" }], remove: ["d"] },
      },
    },
  );
  await pass();
  // `b` has no row and `d` is removed, which leaves `a` and `c`. The nearest module before `x` is
  // `b`, but it has no floor any more, so the search goes on to `a` and `x` lands behind it.
  expect(store.get("pageData.allUI")).toMatchObject([floor("a"), floor("x"), floor("c")]);

  fire("hideFloorTitle", { moduleId: "a" });
  // Without a `moduleId` the event is ignored, and `c` keeps its floor.
  fire("hideFloorTitle", { titleData: floor("c") });
  fire("customTitleCreated", { moduleId: "c", titleData: { floorTitle: "Own", elevatorid: "own" } });
  // Said a second time, `own` is already the last entry of module `c`, so the list stays as it is.
  fire("customTitleCreated", { moduleId: "c", titleData: { floorTitle: "Own", elevatorid: "own" } });
  // `a` has lost its floor and no module comes before it on the page, so `first` goes to the
  // front.
  fire("customTitleCreated", { moduleId: "a", titleData: { floorTitle: "First", elevatorid: "first" } });
  expect(ids()).toEqual(["first", "x", "c", "own"]);
  fire("hideFloorTitle", { moduleId: "x" });
  // Another pass over the same page data must neither bring `x` back nor lose the floors that
  // modules announced.
  await pass();
  expect(ids()).toEqual(["first", "c", "own"]);

  // An announcement comes 300 plus 500 ms after the change that started it. The changes above all
  // fall into the first 300 ms, so they share one announcement, which carries the final list.
  await vi.advanceTimersByTimeAsync(799);
  expect(announced).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(announced.mock.calls).toEqual([[addFloorTitles.aum.allUI]]);
  await pass();
  await vi.advanceTimersByTimeAsync(2000);
  expect(announced, "nothing has changed").toHaveBeenCalledOnce();
  store.get("moduleRows")!.bodyModList.push(...rowsOf("navigation", {}));
  await pass();
  await vi.advanceTimersByTimeAsync(2000);
  expect(announced, "a navigation whose code comes late hears of them too").toHaveBeenCalledTimes(2);

  // After a reset the list starts from the new page data, with nothing left of the floors before.
  reset();
  store.set("pageData.allUI", [floor("new")]);
  await pass();
  expect(ids()).toEqual(["new"]);
});

test("a module whose code comes late gets its title and its floor back, each in its place", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  const modules = ["a", "late", "z"].map((id) => ({ uuid: id, fullName: id, settings: titled(id) }));
  const context = open({}, { modules, allUI: ["a", "late", "z"].map(floor) });
  const { store } = context;
  // Plays one round of the page with only the named modules' code loaded. The rows are split
  // first, because the title step works on those rows and on the record of modules that have none;
  // `late` loses its floor in the first round for that reason.
  const pass = async (loaded: string[]) => {
    store.set(
      "moduleDefineMap",
      Object.fromEntries(loaded.map((name) => [name, { getModuleRows: () => [{}] }])),
    );
    splitRows.call(context, {});
    await context.pass();
    return {
      rows: store.get("moduleRows")!.bodyModList.map(({ rowId }) => rowId),
      floors: store.get("pageData.allUI")!.map(({ elevator }) => elevator),
    };
  };
  expect((await pass(["a", "z"])).floors).toEqual(["A", "Z"]);
  expect(await pass(["a", "late", "z"])).toEqual({
    rows: ["a-floorTitle", "a-0", "late-floorTitle", "late-0", "z-floorTitle", "z-0"],
    floors: ["A", "LATE", "Z"],
  });
});

test("titles get their component when its code comes late", async () => {
  const context = open({ bodyModList: rowsOf("a", titled("A")) }, {});
  const pass = () => addFloorTitles.call(context, { titleComponenntFullName: "slow-title" });
  await pass();
  // Until now the named component had no definition to take. With it in the store, the next pass
  // must give the existing page's title its class.
  context.store.set("moduleDefineMap", { "slow-title": Title });
  await pass();
  expect(context.store.get("moduleRows")!.bodyModList[0]!.moduleClass).toBe(Title);
});

test("floors of screens that came before the step's code are there too, and apply once", async () => {
  const { store, pass } = open({}, emptyPageData());
  const moduleIdList = ["a", "b", "c", "d"];
  const merge = (id: string) => {
    const fri = { moduleIdList, allUIUpdates: { add: [floor(id)] } };
    mergeScreen(marketplaceData, store, { modules: [{ uuid: id, fullName: id }], fri });
  };
  const ids = () => store.get("pageData.allUI")!.map(({ elevatorid }) => elevatorid);
  // Three screens are merged with no pass between them, so the first pass has to find the floors
  // of all three and not just the last.
  for (const id of ["a", "b", "c"]) merge(id);
  await pass();
  expect(ids()).toEqual(["a", "b", "c"]);
  fire("hideFloorTitle", { moduleId: "a" });
  // `a` was hidden after its floor had been taken in. If the next pass applied the earlier screens
  // again, `a` would return.
  merge("d");
  await pass();
  expect(ids()).toEqual(["b", "c", "d"]);
});

test("what modules say of their titles before the code for those has come still counts", async () => {
  const context = open({}, { modules: [], allUI: ["a", "b", "c"].map(floor) });
  const ids = () => context.store.get("pageData.allUI")!.map(({ elevatorid }) => elevatorid);
  // The row step comes before the events, as they are to be kept in the store until the title step
  // first runs.
  splitRows.call(context, {});
  fire("hideFloorTitle", { moduleId: "a" });
  fire("customTitleCreated", { moduleId: "b", titleData: { floorTitle: "Own", elevatorid: "own" } });
  const pass = () => addFloorTitles.call(context, { titleComponenntFullName: "slow-title" });
  // The kept events are repeated here: `a` goes and `own` lands behind `b`. The hiding of `a`
  // stays on record even so, because its component isn't there yet.
  await pass();
  expect(ids()).toEqual(["b", "own", "c"]);

  const hidden = vi.fn();
  window.addEventListener("hideFloorTitle", ({ detail }) => hidden(detail?.moduleId));
  fire("hideFloorTitle", { moduleId: "c" });
  context.store.set("moduleDefineMap", { "slow-title": Title });
  await pass();
  await pass();
  expect(ids()).toEqual(["b", "own"]);
  // The first `c` is the event as it was fired. Once the component is defined, `a` and `c` are
  // repeated in the order they were said, and the last pass repeats nothing.
  expect(hidden.mock.calls.flat(), "its component hears of them as well, once").toEqual(["c", "a", "c"]);
});
