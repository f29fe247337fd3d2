/*
 * Drives the pre-render step and its storage, source and animation helpers against a fake clock
 * that starts at noon on 10 March 2026. Snapshots are saved and read back through the real store
 * functions, so a test moves the clock between the two calls to give a record its age. Globals
 * that the page would supply, such as `require`, are stubbed, and the URL's query chooses the page
 * and the mocked mode. The last test follows a whole pre-load: step, first render, animation
 * library, opening and restart.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageDocument } from "../../pagedata/api";
import { abilityContext } from "../engine/ability-context-for-tests";
import pageViewStep from "../entries/marketplace/page-view-step";
import { collectTubeErrors, setQuery } from "../shared/page-for-tests";
import { createEntryAnimation, mayPlay } from "./entry-animation";
import prerender from "./pre-render-step";
import { snapshotConfig } from "./snapshot-config";
import { getSnapshot } from "./snapshot-source";
import { readSnapshot, saveSnapshot } from "./snapshot-store";

/**
 * The time has no zone, so it is read as local time. That suits the freshness rule, which compares
 * local days and hours.
 */
const at = (time: string) => new Date(`2026-${time}`).getTime();

// The root starts empty, so `freezePage` returns after its first delay of 200 ms, without
// suspending the context or replacing markup.
beforeEach(() => {
  vi.useFakeTimers({ now: at("03-10T12:00") });
  document.body.innerHTML = '<div id="root"></div>';
});
// A leftover `__prerender` would make the step skip its pre-load in the next test, and stored
// settings would leak into the next `snapshotConfig`.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  localStorage.clear();
  delete window.__prerender;
});

/**
 * Module c has no data of its own. `pageInfo` is merged into the page's info, while `more` goes to
 * the top level of the document.
 */
const screen = (pageInfo = {}, more = {}): PageDocument => ({
  pageInfo: { campaignPageId: "509694", ...pageInfo },
  modules: ["a", "b", "c"].map((name) => ({ uuid: name, name, fullName: name })),
  data: { a: { x: 1 }, b: { x: 1 } },
  ...more,
});
/**
 * Here `more` lands in `pageInfo` beside the plugins, not at the top level as in `screen`.
 */
const withSettings = (data: object, more = {}) =>
  screen({ plugins: { "mosaiko-plugin-f2etech": { data } }, ...more });

/**
 * Supplies the last source that `findSnapshot` asks, after the request and local storage.
 */
function contextWith(fallback: PageDocument) {
  const context = abilityContext();
  context.define("getBottomDataFromAbilityPageData", async () => fallback);
  return context;
}

// With the default of 120 minutes, an age of 115 passes. The "x" isn't a number, so the default
// applies and 125 minutes is too old. Forty minutes across midnight fails by the date. About
// 40,435 minutes is under 99,999, and both dates are a 10th. A negative lifetime asks for the same
// clock hour, so 11:59 fails at 12:00. A content switch between saving and reading ends even a
// one-hour-old record.
test.each([
  ["03-10T10:05", "03-10T12:00", "", {}, true],
  ["03-10T09:55", "03-10T12:00", "x", {}, false],
  ["03-09T23:30", "03-10T00:10", "", {}, false],
  ["02-10T10:05", "03-10T12:00", "99999", {}, true],
  ["03-10T11:59", "03-10T12:00", "-5", {}, false],
  ["03-10T11:00", "03-10T12:00", "", { switchTime: at("03-10T11:30") }, false],
])(
  "saved %s and read %s, with a lifetime of '%s' and %j, it is fresh: %s",
  (saved, now, lifetime, pageInfo, isFresh) => {
    localStorage.setItem("ark_prender_cacheduration", lifetime);
    // The clock has to be set before saving, as the record's timestamp is taken from it.
    vi.setSystemTime(at(saved));
    saveSnapshot(screen(pageInfo), snapshotConfig({}));
    vi.setSystemTime(at(now));
    expect(!!readSnapshot(snapshotConfig({}))).toBe(isFresh);
  },
);

// A dot in a `failApp` entry marks missing module data, so "a.x" blocks the save and "ssr"
// doesn't.
test.each([
  [{ failApp: ["ssr"] }, {}, true],
  [{ failApp: ["a.x"] }, {}, false],
  [{ isBottomData: true }, {}, false],
  [{ isPrenderData: true }, {}, false],
  [{}, { snapPageIds: "504916" }, false],
])("a screen with %j under the options %j is saved: %s", (more, options, isSaved) => {
  saveSnapshot(screen({}, more), snapshotConfig(options));
  // Looks for the key itself, since `readSnapshot` would also refuse a record of age zero.
  expect("ark_page_data" in localStorage).toBe(isSaved);
});

test.each([
  ["509694", true],
  ["510208", false],
])("of two listed pages, the snapshot of 509694 serves %s: %s", (pid, serves) => {
  saveSnapshot(screen(), snapshotConfig({}));
  // A record is fresh only at an age above zero, so one millisecond has to pass.
  vi.advanceTimersByTime(1);
  setQuery(`zvh_pid=${pid}`);
  expect(!!readSnapshot(snapshotConfig({ ids: "509694,510208" }))).toBe(serves);
});

// The record is stored with the old base. `getSnapshot` renews the seed of a stored screen, so the
// base that the stubbed loader reports wins.
test("a saved screen's modules are fetched from where the page's loader knows them", async () => {
  const seedAt = (base: string) => ({ packages: { "@x/a": { base } } });
  saveSnapshot(
    screen({ offlineTime: at("03-11T12:00") }, { seed: seedAt("//cdn/old/") }),
    snapshotConfig({}),
  );
  vi.advanceTimersByTime(1);
  vi.stubGlobal("rozadere", { getPackage: () => ({ base: "//cdn/new/" }) });
  expect((await getSnapshot(abilityContext(), snapshotConfig({})))?.seed).toMatchObject(seedAt("//cdn/new/"));
});

// The broken JSON counts as no record, so the fallback is asked. Its settings enter the config
// before the modules are filtered: c is dropped, b becomes the placeholder with `y: 2`, and a
// stays but gets `ignoreExp`. Using a placeholder also registers its package, which the
// `require.config` stub records.
test("a record that is cut off gives way to the fallback, whose own settings filter its modules", async () => {
  localStorage.setItem("ark_page_data", '{"data":{"mod');
  const config = vi.fn();
  vi.stubGlobal("require", { config });
  const prenderSnapHolder = JSON.stringify({
    name: "p",
    fullName: "@x/p",
    version: "2",
    b: { data: { y: 2 } },
  });
  const snapshot = await getSnapshot(
    contextWith(withSettings({ prenderBlackMods: "c", prenderSnapHolder })),
    snapshotConfig({}),
  );
  expect(snapshot).toMatchObject({
    modules: [{ fullName: "a", ignoreExp: true }, { fullName: "@x/p" }],
    data: { a: { x: 1, isPrender: true }, b: { y: 2, isPrender: true } },
    disableGetFellowScreen: true,
  });
  expect(config.mock.lastCall).toMatchObject(["packages", { "@x/p": { path: "//g.orvqcdn.com/@x/p/2/" } }]);
});

// Both pages carry `enablePrender: "false"`. The second still reports "page-offline", because the
// end time is checked before that switch.
test.each([
  ["f2etech-plug-close", {}],
  ["page-offline", { $act: { endTime: "2026-03-01 00:00:00" } }],
])("a page stops its pre-load by %s", async (reason, pageInfo) => {
  // The mocked mode gets past the checks for a listed page and for the app's user agent.
  setQuery("mock_prender=true");
  const errors = collectTubeErrors();
  const context = contextWith(withSettings({ enablePrender: "false" }, pageInfo));
  const suspend = vi.spyOn(context, "suspend");
  await prerender.call(context, {});
  expect(errors).toEqual([
    { code: "tubes_prender-ability_get-snap-err", message: "get-snap-error", data: [`stopby-${reason}`] },
  ]);
  expect(suspend).toHaveBeenCalled();
});

// Earlier plays are stored as epoch milliseconds joined by commas. For d2, two plays today block a
// third, while one from yesterday doesn't count. For d1, a play on 10 December doesn't count on 10
// March, though the day number is the same. For p1, a play on 1 January still blocks in March.
test.each([
  ["e", ["03-10T10:00"], true],
  ["d2", ["03-10T10:00", "03-10T09:00"], false],
  ["d2", ["03-10T10:00", "03-09T09:00"], true],
  ["d1", ["12-10T10:00"], true],
  ["p1", [], true],
  ["p1", ["01-01T10:00"], false],
  ["n1", [], false],
  ["d", [], false],
])("by the rule %s, after plays at %j, the animation may play: %s", (sp, plays, expected) => {
  localStorage.setItem("ark_prender_ani_sp", plays.map(at).join());
  expect(mayPlay({ sp })).toBe(expected);
});

// `run` returns a promise that never settles, so `play` can only resolve through a time limit of
// its own, within the ten seconds advanced here.
test("an animation that never ends is taken away, and the page goes on", async () => {
  const library = { init: vi.fn(), run: () => new Promise(() => {}), destroy: vi.fn() };
  vi.stubGlobal(
    "require",
    Object.assign((_: unknown, onLoad: any) => onLoad(library), { config() {} }),
  );
  const animation = createEntryAnimation({ lib: { name: "x", version: "1" } });
  animation.load();
  const isOver = vi.fn();
  animation.play().then(isOver);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(isOver).toHaveBeenCalled();
  expect(library.destroy).toHaveBeenCalled();
});

test("without any snapshot tracking is off all the same; the page starts over once its animation has ended", async () => {
  setQuery("mock_prender=true&zvh_pid=1");
  const library = { init: vi.fn(), run: () => new Promise((resolve) => setTimeout(resolve, 500)) };
  vi.stubGlobal(
    "require",
    Object.assign((_: unknown, onLoad: any) => onLoad(library), { config() {} }),
  );
  const context = abilityContext();
  const reset = vi.spyOn(context, "reset");
  context.store.set("ssr.data", screen());
  await prerender.call(context, { useCDNCache: false, ani: { lib: { name: "x", version: "1", props: 7 } } });
  // Fires the hook. Without a snapshot's markup, the step waits for this first render before it
  // gets the page ready.
  context.hook("afterModuleRender");
  // Covers the 200 ms for which `freezePage` waits; only after that is the animation library
  // loaded and given its `props`.
  await vi.advanceTimersByTimeAsync(300);
  expect([window.__disableSendSpm, library.init.mock.lastCall]).toEqual([true, [7]]);
  vi.stubGlobal("tallyx_queue", []);
  context.store.set("pageData.pageInfo", { spma: "a", spmb: "b", customConfig: { disableSendSpm: false } });
  pageViewStep.call(context, {});
  expect(window.tallyx_queue, "the page's own switch can't turn it on").toEqual([]);

  document.dispatchEvent(
    new CustomEvent("BZQ.Event.Preload.Attach", { detail: { url: "//h/?zvh_pid=2&a=b" } }),
  );
  // `zvh_pid` keeps its value 1, and only the parameter that the URL lacked is taken from the
  // event. Tracking is back on at once, before the animation ends.
  expect([location.search, window.__disableSendSpm]).toEqual([
    "?mock_prender=true&zvh_pid=1&a=b&_bzq_preload",
    false,
  ]);
  // The animation runs for 500 ms, so the restart must not come at 499.
  await vi.advanceTimersByTimeAsync(499);
  expect(reset).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(reset).toHaveBeenCalledOnce();
  expect(context.store.get("ssr.data"), "live data replaces the document's").toBeUndefined();
});
