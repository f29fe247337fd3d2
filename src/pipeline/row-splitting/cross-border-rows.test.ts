/*
 * Feeds one module through `splitScreen` and looks at the list its rows land in, the rows
 * themselves and the tube errors. `split` wraps the module in a small page under the id `m`, so
 * each case names only what differs.
 */
import { afterEach, expect, test, vi } from "vitest";
import { splitScreen } from "../entries/cross-border/row-step";
import { collectTubeErrors } from "../shared/page-for-tests";

afterEach(() => void vi.unstubAllGlobals());

const split = (moduleClass: object | undefined, info = {}, data = {}, fullName = "f") =>
  splitScreen(
    { modules: [{ moduleId: "m", fullName, ...info }], data: { m: data } },
    { [fullName]: moduleClass },
  );

// Precedence falls from page data through settings, the class's `moduleRenderPosition` and the
// header ids to the class's `modulePosition`. Names such as `__proto__` or `emptyRowModIds` must
// end up in the body instead of reaching a member that is no row list.
test.each([
  ["ownList", { modulePosition: "ownList", settings: { moduleRenderPosition: "top" } }, {}],
  ["bodyModList", { modulePosition: "__proto__" }, {}],
  ["bodyModList", { modulePosition: "emptyRowModIds" }, {}],
  ["headerModList", { settings: { moduleRenderPosition: "top" } }, { moduleRenderPosition: "cardFlow" }],
  ["centerTabBarModList", {}, { moduleRenderPosition: "centerTabBar" }],
  ["headBlockModList", {}, { modulePosition: "bottom" }],
  ["cardFooterModList", { moduleId: "other" }, { modulePosition: "cardFlowFooter" }],
  ["bodyModList", { moduleId: "other" }, { modulePosition: "constructor" }],
])("%s takes the module %j of the class %j", (list, info, moduleClass) => {
  // `m` counts as a head module here, so only cases with the id `other` get as far as the class's
  // `modulePosition`.
  vi.stubGlobal("__pageSettings", { multiBlockConfig: { headerModIdList: ["m"] } });
  const filled = Object.entries(split(moduleClass, info)).filter(([, rows]) => rows.length);
  expect(filled.map(([name]) => name)).toEqual([list]);
});

test("a module splits a copy of its data; its first row has what the card block needs", () => {
  const data = { items: [1, 2] };
  // Empties the array it is given, which would show in `data.items` if the module got the
  // original.
  const getModuleRows = vi.fn(({ items }: any, ..._others: unknown[]) =>
    items.splice(0).map((n: number) => ({ n })),
  );
  const { bodyModList } = split({ getModuleRows, moduleHeight: 5 }, {}, data);
  expect(bodyModList.map(({ moduleHeight }) => moduleHeight)).toEqual([5, undefined]);
  expect([data.items, getModuleRows.mock.lastCall?.[7]]).toMatchObject([[1, 2], { moduleId: "m" }]);
  expect(split({}, {}, {}, "@orvq/pmod-headbanner-live").bodyModList[0]?.splitResult.layoutHeight).toBe(460);
});

// An error's own text depends on the engine, so the last case fixes only what comes before it.
test.each([
  [undefined, "no-define", "no define of f"],
  [{ gSize: 2 }, "split-empty", "split by gsize result empty"],
  [{ getModuleRows() {} }, "split-empty", "split by getModuleRows result empty"],
  [
    { getModuleRows: () => JSON.parse("") },
    "split-empty",
    expect.stringMatching(/^split by getModuleRows throws error, result empty, msg: .+/),
  ],
])("a module without rows is reported (%#)", (moduleClass, what, message) => {
  const errors = collectTubeErrors();
  split(moduleClass, {}, { items: [] });
  expect(errors).toEqual([{ code: `tubes_modsplit-ability_${what}`, message, data: ["m", "f"] }]);
});
