/*
 * Runs the snapshot plugin against a small page with an overlay and an old stored snapshot. A
 * helper fires the hooks in the order of a page load and returns a render function, whose result
 * pairs the overlay's class with what is stored. The tests read from that pair when the old
 * snapshot gives way, and what is left when storing fails.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { abilityContext } from "../engine/ability-context-for-tests";
import { expirySuffix } from "./snapshot-format";
import keepSnapshot from "./snapshot-plugin";

/**
 * Spelled out rather than built with `storageKey`, so that a changed key format fails here.
 */
const key = "LUMERIA_IMPORT_SNAPSHOT_7";

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("$mosaiko", { id: 7, customConfig: { enableSnapshot: true, isSnapshotPage: true } });
  document.body.innerHTML = '<div id="snapshot"></div><div id="recyclerview"><div>new</div></div>';
  localStorage.setItem(key, "old");
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  localStorage.clear();
});

/** A page of the modules "a" and "b" whose second screen is due. Returns a render with the code that is there. */
function startPage(isLate = false) {
  const context = abilityContext();
  const modules = [{ fullName: "a" }, { fullName: "b" }];
  if (!isLate) keepSnapshot.call(context);
  context.hook("pageDataAfGetFirstScreenDataBfStore", { modules });
  context.store.set("pageData.modules", modules);
  // A late plugin has missed the first hook and must find the modules in the store.
  if (isLate) keepSnapshot.call(context);
  context.hook("pageDataBeforeFellowScreen");
  return (names: string[], onTheirWay: string[] = []) => {
    context.store.set("moduleDefineMap", Object.fromEntries(names.map((name) => [name, {}])));
    context.module.isUnderWay = ({ fullName }) => onTheirWay.includes(fullName);
    context.hook("afterModuleRender");
    // The overlay gets its class only after a delay.
    vi.runAllTimers();
    return [document.getElementById("snapshot")?.className, localStorage.getItem(key)];
  };
}

test.each([false, true])(
  "the last snapshot stays until all floors are there, or given up (plugin is late: %s)",
  (isLate) => {
    const renderWith = startPage(isLate);
    expect(renderWith([])).toEqual(["", "old"]);
    expect(renderWith(["a"], ["b"])).toEqual(["", "old"]);
    // "b" has no code but is no longer on its way, so the page counts as rendered.
    expect(renderWith(["a"])).toEqual(["hide", expect.stringContaining("<div>new</div>")]);

    vi.stubGlobal("$mosaiko", { id: 7, customConfig: { enableSnapshot: false, isSnapshotPage: true } });
    startPage(isLate);
    // No render is needed for this: the old snapshot goes as soon as the second screen is due.
    expect(localStorage.getItem(key), "switched off").toBeNull();
  },
);

test("a snapshot whose expiry finds no room is not stored", () => {
  // Taken before the spy replaces it, or the mock would call itself.
  const { setItem } = Storage.prototype;
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(Storage.prototype, "setItem").mockImplementation((name, value) => {
    // The markup is written first and gets through; only the second write fails.
    if (name.endsWith(expirySuffix)) throw new Error("quota");
    setItem.call(localStorage, name, value);
  });
  expect(startPage()(["a", "b"])).toEqual(["hide", null]);
});
