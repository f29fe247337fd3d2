/*
 * Runs the marketplace data step against a scripted service and watches how the further screens
 * are requested, merged and shown. A queue of screens stands behind `gatx`, fake timers decide
 * when each answer arrives, and `afterModuleRender` is fired by hand because nothing renders here.
 * The store, the list of requests and the calls of `later`, the step that runs in each later pass,
 * are what the tests look at. The root element matters too: its height decides when the second
 * screen is due, and the failure notice appears in it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageDocument } from "../../../pagedata/api";
import type { ModuleRow } from "../../../render/api";
import { delay } from "../../../shared/async/with-timeout";
import { abilityContext } from "../../engine/ability-context-for-tests";
import firstScreenStep from "../../entries/marketplace/data-step";
import { commonBlocks, createModuleRows, releasePendingRows } from "../../row-splitting/module-rows";
import { emptyPageData } from "./store-merge";

// Fake timers have to be in place before a test opens its page, since the delays start counting as
// soon as they are created. The empty root is lower than the minimum height, so in most tests the
// first render makes the second screen due at once.
beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div id="root"></div>';
  vi.spyOn(console, "error").mockImplementation(() => {});
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/**
 * One id serves as module, data key and `fri` position, so a request shows which screen it
 * follows: after `screen("m2")` comes `{"after":"m2"}`.
 */
const screen = (id: string, more: Partial<PageDocument> = {}): PageDocument => ({
  pvuuid: "v1-x",
  fri: { after: id },
  modules: [{ uuid: id, fullName: "a" }],
  data: { [id]: { text: id } },
  hasMoreModules: "true",
  ...more,
});

/** A page whose service sends the given screens one after the other, and then fails. */
async function open(screens: (PageDocument | Promise<PageDocument>)[], options = {}) {
  // The array is shared with `send`, so a test can add an answer after earlier requests have
  // failed.
  const [first, ...others] = screens;
  const send = (next: PageDocument) => others.push(next);
  const requests: unknown[] = [];
  const later = vi.fn<() => unknown>();
  const context = abilityContext({
    laterSteps: [later],
    async gatx({ data }) {
      requests.push(data);
      // An entry leaves the queue before it is awaited. A promise that rejects is therefore used
      // up, and the repeated request gets the entry behind it.
      const next = requests.length === 1 ? first : others.shift();
      if (!next) throw new Error("down");
      return { data: { resultValue: await next } };
    },
    // With no fallback file either, a failed request stays a failure instead of turning into a
    // fallback screen.
    jsonp: () => Promise.reject(new Error("no fallback file")),
  });
  await firstScreenStep.call(context, options);
  const ids = () => context.store.get("pageData.modules")?.map(({ uuid }) => uuid);
  return { context, requests, later, ids, send };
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
  // Still within the 2000 ms that the first render may take, so nothing but the render hook can
  // make the second screen due.
  await vi.advanceTimersByTimeAsync(1500);
  expect(requests).toHaveLength(1);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(5000);
  // Modules keep the order of arrival, while `excludes` is sorted: m2, m3, m1 here becomes
  // `m1;m2;m3` in the next request.
  expect(ids()).toEqual(["m2", "m3", "m1", "m4"]);
  expect(requests.slice(1)).toMatchObject([
    { excludes: "m2", fri: '{"after":"m2"}', sequence: 1, pvuuid: "v1-x", backupParams: "excludes,device" },
    { excludes: "m1;m2;m3", fri: '{"after":"m3"}', sequence: 2 },
  ]);
  // One pass for each of the two further screens; the first screen's own pass isn't among them.
  expect(later).toHaveBeenCalledTimes(2);
  expect(context.store.get("pageData.data")?.m3).toEqual({ text: "m3" });
});

test("whoever comes back gets the second screen at once, but after the first one's hooks", async () => {
  const context = abilityContext({ gatx: () => ({ data: { resultValue: screen("m1") } }) });
  context.isReturning = () => true;
  const fired: string[] = [];
  for (const name of ["pageDataBeforeFellowScreen", "pageDataAfterFirstScreen"] as const)
    context.hook(name, () => fired.push(name), { once: true });
  await firstScreenStep.call(context, {});
  // A returning visitor's request sits in a timer of 0 ms, so it needs neither a render nor the
  // 800 ms pause. That timer is also what puts it behind the first screen's hooks.
  await vi.advanceTimersByTimeAsync(1);
  expect(fired).toEqual(["pageDataAfterFirstScreen", "pageDataBeforeFellowScreen"]);
});

test("the second screen doesn't wait for a first render that needs code for too long", async () => {
  const { context, requests } = await open([screen("m1"), screen("m2", { hasMoreModules: "false" })]);
  // Goes past the 2000 ms limit for the first render while the hook has not fired yet.
  await vi.advanceTimersByTimeAsync(3000);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(3000);
  expect(requests).toHaveLength(2);
});

test("a screen that fails is asked for again: by a tap at the page's end, and when the line is back", async () => {
  const { context, requests, ids, send } = await open([screen("m1")]);
  // Without any module code the page counts as blank, and the feed then gets no element to put its
  // notice in.
  context.store.set("moduleDefineMap", { a: () => null });
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(20_000);
  const root = document.getElementById("root")!;
  // Two requests after 20 seconds: the failed one isn't repeated without a tap or an `online`
  // event.
  expect([requests.length, root.textContent]).toEqual([2, "加载失败，点击重试"]);

  root.querySelector("button")!.click();
  await vi.advanceTimersByTimeAsync(20_000);
  expect([requests.length, root.textContent]).toEqual([3, "加载失败，点击重试"]);

  send(screen("m2", { hasMoreModules: "false" }));
  window.dispatchEvent(new Event("online"));
  await vi.advanceTimersByTimeAsync(20_000);
  expect(ids()).toEqual(["m1", "m2"]);
  expect([requests.length, root.textContent]).toEqual([4, ""]);
  // Failures leave the position alone. The sequence grows only when a screen is merged, so the
  // fourth request still carries 1.
  expect(requests[3]).toMatchObject({ excludes: "m1", sequence: 1 });
});

test("a failure is shown once there is a page that it can end", async () => {
  const { context } = await open([screen("m1")]);
  // The render limit runs out at 2000 ms, so the second screen is requested and fails although
  // nothing has been rendered.
  await vi.advanceTimersByTimeAsync(20_000);
  const root = document.getElementById("root")!;
  expect(root.textContent, "no code yet").toBe("");
  context.store.set("moduleDefineMap", { a: () => null });
  // The hook makes the feed look for the page's end again, which is how a failure from before the
  // first render gets its notice.
  context.hook("afterModuleRender");
  expect(root.textContent).toBe("加载失败，点击重试");
});

test("a request that was lost with the line is repeated, though the line was back before it failed", async () => {
  // The 4000 ms count from here. The request is under way when `online` fires at 2000 ms and is
  // lost only afterwards, so the event has to be remembered until the failure.
  const lost = delay(4000).then(() => Promise.reject(new Error("lost")));
  const { context, ids } = await open([screen("m1"), lost, screen("m2", { hasMoreModules: "false" })]);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(2000);
  window.dispatchEvent(new Event("online"));
  await vi.advanceTimersByTimeAsync(5000);
  expect(ids()).toEqual(["m1", "m2"]);
});

test("a module can cancel the further screens, once", async () => {
  const { context, requests, later } = await open([screen("m1"), screen("m2"), screen("m3")]);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(100);
  expect(requests).toHaveLength(2);
  window.dispatchEvent(new Event("stopPageDataRequest"));
  // The listener is registered for one event, so this second one must not cause another pass.
  window.dispatchEvent(new Event("stopPageDataRequest"));
  await vi.advanceTimersByTimeAsync(5000);
  expect(requests).toHaveLength(2);
  // One pass shows m2, the other tells the page that no more screens will come.
  expect(later).toHaveBeenCalledTimes(2);
});

// In the first two cases the service still promises more modules, yet the store must end up with
// `false`. Page data counts by its presence: even an empty object rules out further screens.
test.each([
  ["the document forbids it", { disableGetFellowScreen: true }, {}],
  ["the page brings its data", {}, { data: {} }],
  ["there is nothing more", { hasMoreModules: "false" }, {}],
])("no further screen is requested when %s", async (_, more, options) => {
  const { context, requests } = await open([screen("m1", more), screen("m2")], options);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(5000);
  expect(requests).toHaveLength(1);
  expect(context.store.get("pageData.hasMoreModules")).toBe(false);
});

test.each([
  ["without modules", { modules: [] }],
  ["that the page has already", { modules: [{ uuid: "m1", fullName: "a" }] }],
])("the page goes on after a screen %s, and ends after three in a row", async (_, nothingNew) => {
  const empty = () => screen("m1", nothingNew);
  // Two empty screens don't end the page, and m2 starts the count anew. The three after it do, so
  // m3 is never asked for: 1 + 2 + 1 + 3 makes 7 requests.
  const { context, requests, ids } = await open([
    ...[screen("m1"), empty(), empty(), screen("m2")],
    ...[empty(), empty(), empty(), screen("m3")],
  ]);
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(10_000);
  // The set leaves order and repeats out of the comparison, as one case sends m1 again and again.
  expect([requests.length, new Set(ids())]).toEqual([7, new Set(["m1", "m2"])]);
  expect(context.store.get("pageData.hasMoreModules")).toBe(false);
});

test.each([
  ["is late", 9000],
  ["fails", 500],
])("rows that wait for a screen are shown without it when it %s", async (_, failsAfterMs) => {
  const lost = delay(failsAfterMs).then(() => Promise.reject(new Error("lost")));
  const { context, later } = await open([screen("m1"), lost]);
  const rows = { ...createModuleRows(commonBlocks), pendingBodyRows: [{ rowId: "m1-1" } as ModuleRow] };
  context.store.set("moduleRows", rows);
  // The rows have to be released before the hook fires. The hook brings the feed back to the
  // page's end, where rows still pending would ask for one more pass.
  later.mockImplementation(() => {
    releasePendingRows(rows);
    context.hook("afterModuleRender");
  });
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(400);
  expect(later).not.toHaveBeenCalled();
  // Now 1200 ms in: the failing request has been lost for 700 ms, the late one has almost 8
  // seconds to go, and both must have led to a pass.
  await vi.advanceTimersByTimeAsync(800);
  expect(later).toHaveBeenCalledOnce();
});

test("screens that arrive during a pass wait for its end, and each gets a pass of its own", async () => {
  const { context, later, ids } = await open([
    screen("m1"),
    screen("m2"),
    screen("m3", { hasMoreModules: false }),
  ]);
  const passes: unknown[] = [];
  // Reads the ids at both ends of a slow pass, so a screen merged in between would show up as two
  // different lists.
  later.mockImplementation(async () => {
    const before = ids();
    await delay(5000);
    passes.push([before?.join(), ids()?.join(), context.store.get("pageData.fri")?.after]);
  });
  // Starts a pass by hand, so that m2 arrives while it is running.
  context.tube.rerun?.();
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(20_000);
  expect(passes).toEqual([
    ["m1", "m1", "m1"],
    ["m1,m2", "m1,m2", "m2"],
    ["m1,m2,m3", "m1,m2,m3", "m3"],
  ]);
});

// At the reset after 500 ms, the first case has a request open until 3000 ms. In the second the
// answer is there, but its merge is queued behind a pass of 3000 ms.
test.each([
  ["is on its way", 3000, 0],
  ["waits for a pass to end", 0, 3000],
])("a screen that %s at a reset is not merged", async (_, responseMs, passMs) => {
  const { context, requests, later, ids } = await open([
    screen("m1"),
    delay(responseMs).then(() => screen("m2")),
  ]);
  later.mockImplementation(() => delay(passMs));
  context.tube.rerun?.();
  context.hook("afterModuleRender");
  await vi.advanceTimersByTimeAsync(500);
  expect(requests).toHaveLength(2);
  context.reset();
  // As the new run's data step does; a merge into an empty store would only throw.
  context.store.set("pageData", emptyPageData());
  await vi.advanceTimersByTimeAsync(1000);
  // An abandoned request must not leave a failure notice on the new run's page either.
  expect(document.getElementById("root")!.textContent).toBe("");
  await vi.advanceTimersByTimeAsync(10_000);
  expect(ids()).toEqual([]);
});

test("on a long page, scrolling near the end requests the next screen before the delay is over", async () => {
  // Ten viewports high, well above the minimum height, so the render alone doesn't make the second
  // screen due.
  document.body.innerHTML = '<div id="root" style="height:1000vh"></div>';
  const { context, requests } = await open([screen("m1"), screen("m2", { hasMoreModules: "false" })]);
  context.hook("afterModuleRender");
  // The end counts as near within 1.25 viewports: 4 + 1.25 falls short of 10, while 9 + 1.25
  // passes it.
  for (const [viewports, expected] of [
    [4, 1],
    [9, 2],
  ] as const) {
    scrollTo(0, viewports * innerHeight);
    document.dispatchEvent(new Event("scroll"));
    await vi.advanceTimersByTimeAsync(10);
    expect(requests).toHaveLength(expected);
  }
  await vi.advanceTimersByTimeAsync(5000);
  expect(requests, "the delay's own request is off").toHaveLength(2);
});
