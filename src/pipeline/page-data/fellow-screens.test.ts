/*
 * Runs the first-screen step against a scripted service and checks when further screens are
 * requested, what the requests carry and what ends the series. `open` sets up the page and records
 * the requests. Each test then fires `afterModuleRender` itself, since the second screen waits for
 * that hook, and moves the fake clock past the pauses between screens.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { abilityContext } from "../engine/ability-context-for-tests";
import type { PageDocument } from "../shared/page-data";
import firstScreenStep from "./first-screen-step";

beforeEach(() => {
  vi.useFakeTimers();
  // The empty root has no height and so counts as not filling the window, which makes the second
  // screen due as soon as `afterModuleRender` fires.
  document.body.innerHTML = '<div id="root"></div>';
  vi.spyOn(console, "error").mockImplementation(() => {});
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const screen = (id: string, more: Partial<PageDocument> = {}): PageDocument => ({
  pvuuid: "v1-x",
  fri: { after: id },
  modules: [{ uuid: id, fullName: "a" }],
  data: { [id]: { text: id } },
  hasMoreModules: "true",
  ...more,
});

/** A page whose service answers the given screens one after the other, and then fails. */
async function open(screens: PageDocument[], options = {}) {
  const [first, ...others] = screens;
  const requests: any[] = [];
  // Counts the runs of the steps after this one. The first screen adds none here; a rerun for a
  // further screen, or for the end of the wait, adds one.
  const later = vi.fn();
  const context = abilityContext({
    laterSteps: [later],
    async gatx({ data }) {
      requests.push(data);
      const next = requests.length === 1 ? first : others.shift();
      // Once the list is used up the gateway fails, and `jsonp` rejects as well, so no fallback
      // copy can stand in.
      if (!next) throw new Error("down");
      return { data: { resultValue: next } };
    },
    jsonp: () => Promise.reject(new Error("no copy")),
  });
  await firstScreenStep.call(context, options);
  const ids = () => context.store.get("pageData.modules").map(({ uuid }: { uuid: string }) => uuid);
  return { context, requests, later, ids };
}

test("further screens follow the first render, each without the modules that the page has", async () => {
  const { context, requests, later, ids } = await open([
    screen("m2"),
    {
      ...screen("m3"),
      modules: [
        { uuid: "m3", fullName: "a" },
        { uuid: "m1", fullName: "a" },
      ],
    },
    screen("m4", { hasMoreModules: "false" }),
  ]);
  await vi.advanceTimersByTimeAsync(5000);
  expect(requests).toHaveLength(1);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(5000);
  expect(ids()).toEqual(["m2", "m3", "m1", "m4"]);
  // `excludes` is sorted, not in order of arrival: m3 came before m1, yet the last request sends
  // `m1;m2;m3`.
  expect(requests.slice(1)).toMatchObject([
    { excludes: "m2", fri: '{"after":"m2"}', sequence: 1, pvuuid: "v1-x", backupParams: "excludes,device" },
    { excludes: "m1;m2;m3", fri: '{"after":"m3"}', sequence: 2 },
  ]);
  expect(later).toHaveBeenCalledTimes(2);
  expect(context.store.get("pageData.data.m3")).toEqual({ text: "m3" });
});

test("what is held back for a screen that fails is shown after all", async () => {
  const { context, later } = await open([screen("m1")]);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(20000);
  expect(context.store.get("pageData.hasMoreModules")).toBe(false);
  expect(later).toHaveBeenCalledOnce();
});

test("a module can call the further screens off, once", async () => {
  const { context, requests, later } = await open([screen("m1"), screen("m2"), screen("m3")]);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(100);
  expect(requests).toHaveLength(2);
  // Only 100 ms have passed, so this falls within the 800 ms pause after m2. The first event ends
  // the wait and causes the second run of `later`; the repeated one must not add a third.
  window.dispatchEvent(new Event("stopPageDataRequest"));
  window.dispatchEvent(new Event("stopPageDataRequest"));
  await vi.advanceTimersByTimeAsync(5000);
  expect(requests).toHaveLength(2);
  expect(later).toHaveBeenCalledTimes(2);
});

test.each([
  ["the document forbids it", { disableGetFellowScreen: true }, {}],
  ["the page brings its data", {}, { data: {} }],
  ["there is nothing more", { hasMoreModules: "false" }, {}],
])("no further screen is asked for when %s", async (_, more, options) => {
  const { context, requests } = await open([screen("m1", more), screen("m2")], options);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(5000);
  expect(requests).toHaveLength(1);
  // The last row starts from the string "false", but the store has to end up with the boolean.
  expect(context.store.get("pageData.hasMoreModules")).toBe(false);
});

// By the helper's default m2 still says that more modules follow, so it is its empty list alone
// that keeps m3 from being requested.
test("a screen without modules is the last, whatever it says", async () => {
  const { context, requests } = await open([screen("m1"), screen("m2", { modules: [] }), screen("m3")]);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(5000);
  expect(requests).toHaveLength(2);
});
