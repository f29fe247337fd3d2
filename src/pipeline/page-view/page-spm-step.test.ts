/*
 * Runs the marketplace's and the older page view step on a test context and reads from the stubbed
 * `tallyx_queue` what the page logger was told. Most tests start with `visit`, which fills the
 * store and runs the step once, and then look at the queue through `logged`. The modules under
 * test keep state of their own between tests: the meta element, the stores that have a log host
 * and the URL last announced in the container. A `reset` of the context stands for the next page
 * in the same document.
 */
import { afterEach, expect, test, vi } from "vitest";
import type { ModuleInfo } from "../../pagedata/api";
import { abilityContext } from "../engine/ability-context-for-tests";
import pageSpmStep from "../entries/marketplace/page-view-step";
import olderStep from "../entries/older/page-view-step";
import { emptyPageData } from "../page-data/screens/store-merge";
import renderPage from "../rendering/render-step";

// The step keeps its meta element in a module variable, so removal here only takes it out of the
// document; the next announcement appends the same element again.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  for (const meta of document.querySelectorAll("meta[name=data-spm]")) meta.remove();
});

/**
 * `pageInfo` is merged into the defaults field by field, so `{ spma: "a.x" }` still has the spmb
 * "b/123". `env` replaces its default whole: with `{ isTavrix: true }` there is no device.
 */
interface Visit {
  pageInfo?: Record<string, unknown>;
  modules?: ModuleInfo[];
  env?: object;
}

function visit({ pageInfo, modules = [], env = { device: "pc" } }: Visit = {}) {
  // A new queue for each visit, so that `logged` doesn't count the calls of an earlier test.
  vi.stubGlobal("tallyx_queue", []);
  const context = abilityContext();
  context.store.set("env", env);
  context.store.set("pageData.pageInfo", { spma: "a", spmb: "b/123", ...pageInfo });
  context.store.set("pageData.modules", modules);
  // The step reads `store` and `hook` from `this`, hence `call`.
  pageSpmStep.call(context, {});
  return context;
}

/**
 * The arguments of the queued calls in their order, those of one operation or, without a name, of
 * all.
 */
const logged = (operation?: string) =>
  window
    .tallyx_queue!.filter(({ action }: any) => !operation || action === `tallyx.${operation}`)
    .map((item: any) => item.arguments);

// The page's additions end up in different places: "x" is a further argument of `setPageSPM`,
// while `k` is merged into the second object of `sendPV`.
test("announces the page once: its SPM code, its name and that it was viewed", () => {
  vi.stubGlobal("tallyxArguments", { setPageSPM: ["x"], sendPV: { k: 1 } });
  const context = visit({ pageInfo: { gvlqPageName: "Summer" }, env: { device: "phone" } });
  // The second run finds `pageSpm.pvSent` set and announces nothing, which the exact queue below
  // proves.
  pageSpmStep.call(context, {});
  expect(window.tallyx_queue).toEqual([
    { action: "tallyx.setMetaInfo", arguments: ["statora-pagename", "Summer"] },
    {
      action: "tallyx.setMetaInfo",
      arguments: ["statora-x-settings", { "statora-rhost-g": expect.any(String) }],
    },
    { action: "tallyx.setPageSPM", arguments: ["a", "b/123", "x"] },
    {
      action: "tallyx.sendPV",
      arguments: [
        { is_auto: false, page_id: "123" },
        { pageName: "Summer", k: 1 },
      ],
    },
  ]);
  expect(document.body.getAttribute("data-spm")).toBe("b/123");
  expect(document.querySelector<HTMLMetaElement>("meta[name=data-spm]")?.content).toBe("a");

  // The reset drops `pageSpm.pvSent`, so the next run announces again.
  context.reset();
  context.store.set("pageData.pageInfo", { spma: "new", spmb: "b" });
  pageSpmStep.call(context, {});
  expect(logged("sendPV"), "a reset is another page view").toHaveLength(2);
  // A single element with the new content shows that the old one was updated and not joined by a
  // second.
  const metas = document.querySelectorAll<HTMLMetaElement>("meta[name=data-spm]");
  expect(Array.from(metas, (meta) => meta.content)).toEqual(["new"]);
});

// In the first row "b/123/x" is split at the slashes and only "b" and "123" are kept. In the
// second, "a.x.b/123" has three parts, so `setPageSpm` returns before both logger calls. In the
// fourth, the string "false" is a switch that is present but not on, so it beats the site's.
test.each([
  ["a third part of the code", { spmb: "b/123/x" }, "b/123", 1],
  ["a dot too many", { spma: "a.x" }, undefined, 0],
  ["the site's switch", { off: true }, undefined, 0],
  [
    "the page's switch against the site's",
    { off: true, customConfig: { disableSendSpm: "false" } },
    "b/123",
    1,
  ],
  ["the page's own switch", { customConfig: { disableSendSpm: "true" } }, undefined, 0],
])("page view with %s", (_, { off, ...pageInfo }: any, spmB, views) => {
  // The row with the extra dot makes `setPageSpm` warn.
  vi.spyOn(console, "warn").mockImplementation(() => {});
  // Rows without `off` stub the switch as undefined, which counts as not set.
  vi.stubGlobal("__disableSendSpm", off);
  visit({ pageInfo });
  expect(logged("setPageSPM")[0]?.[1]).toBe(spmB);
  expect(logged("sendPV")).toHaveLength(views);
});

// The first pass is switched off: the step attaches the exposure listener but returns before
// `markExperiments`, so the modules have no codes yet. The second pass attaches it again and sets
// "m1/B" on the first module. The shared map still lets each module through once.
test("logs a module when it first comes into view, by its experiment's code if it has one", () => {
  vi.stubGlobal("__disableSendSpm", true);
  const modules = [
    { uuid: "m1", abtest: "B", fullName: "x" },
    { moduleId: 7, fullName: "x" },
  ];
  const context = visit({ modules });
  vi.stubGlobal("__disableSendSpm", false);
  context.reset();
  context.store.set("pageData.pageInfo", { spma: "a", spmb: "b" });
  context.store.set("pageData.modules", modules);
  pageSpmStep.call(context, {});
  // The same objects are emitted that the store was given, as the code is written onto the module
  // itself. The third is a repeat and the fourth a floor title, so neither is logged.
  for (const moduleInfo of [...modules, modules[0], { moduleId: "7-floorTitle" }]) {
    context.event.$emit("Render.Module.onAppear", { moduleInfo } as any);
  }
  expect(logged("record")).toEqual([
    ["/hippalon.module.exp", "EXP", "spm=a.b.m1/B", "POST"],
    ["/hippalon.module.exp", "EXP", "spm=a.b.7", "POST"],
  ]);
});

// "m1" appears before the step has run and reaches the log through `pageSpm.seenBefore`, "m2"
// through the listener.
test("logs what was seen before the step's code had come", async () => {
  document.body.insertAdjacentHTML("beforeend", '<div id="root"></div>');
  vi.stubGlobal("tallyx_queue", []);
  const context = abilityContext();
  const modules = ["m1", "m2"].map((uuid) => ({ uuid, fullName: "x" }));
  context.store.set("pageData", { ...emptyPageData(), modules, pageInfo: { spma: "a", spmb: "b" } });
  const rows = modules.map((moduleInfo) => ({ moduleInfo, rowId: moduleInfo.uuid, splitResult: {} }));
  context.store.set("moduleRows", { bodyModList: rows } as any);
  renderPage.call(context);
  const comeIntoView = (id: string) => document.getElementById(id)!.dispatchEvent(new CustomEvent("appear"));
  comeIntoView("m1");
  pageSpmStep.call(context, {});
  // The step has queued its replay as a microtask already, so it runs before the test goes on and
  // "m1" precedes "m2".
  await Promise.resolve();
  comeIntoView("m2");
  comeIntoView("m1");
  // The third argument identifies an exposure. `setPageSPM` and `sendPV` have none here, so their
  // first is taken: "a" and the options object.
  expect(logged().map(([first, , gokey]) => gokey ?? first)).toEqual([
    "a",
    expect.objectContaining({ is_auto: false }),
    "spm=a.b.m1",
    "spm=a.b.m2",
  ]);
  document.getElementById("root")!.remove();
});

// `reset` empties the store but keeps the object, by which the step remembers that the host was
// named. Hence one `setMetaInfo` for two page views.
test("the older build names the log host once, and logs no modules", () => {
  vi.stubGlobal("tallyx_queue", []);
  const context = abilityContext();
  for (const spmb of ["first", "second"]) {
    context.reset();
    context.store.set("env.device", "phone");
    context.store.set("pageData.pageInfo", { spma: "a", spmb });
    olderStep.call(context, {});
  }
  context.event.$emit("Render.Module.onAppear", { moduleInfo: { moduleId: 7 } } as any);
  expect(["setMetaInfo", "sendPV", "record"].map((name) => logged(name).length)).toEqual([1, 2, 0]);
});

// Listeners are attached only the first time that the module reports a page, so this file can have
// just one test that watches their registration.
test("inside the container Tavrix each showing is a page view of the container's", () => {
  const call = vi.fn();
  vi.stubGlobal("Breezel", { isAvailable: true, call });
  let loads = 0;
  // The bridge's module gets lost when the page is shown again.
  vi.stubGlobal("require", (_: string[], ready: () => void, failed?: () => void) =>
    loads++ ? failed?.() : ready(),
  );
  const start = location.href;
  // The address is changed only while the step runs. The views below must carry "/act" from then,
  // not the address at the time of showing.
  history.replaceState(null, "", "/act?spm=x.y.z.w&scm=1&orvq_trackid=t&zvh_pid=5");
  visit({ env: { isTavrix: true } });
  history.replaceState(null, "", start);
  expect(logged("sendPV")).toEqual([]);

  // Only a disappearance marks later showings as returns, so the second appearance in a row isn't
  // one and the third is.
  for (const change of ["Appear", "Appear", "Disappear", "Appear"])
    document.dispatchEvent(new Event(`onTAVRIXPage${change}`));
  const calls = call.mock.calls.map(([, method, params]) => [
    method,
    typeof params === "string" ? JSON.parse(params) : params,
  ]);
  expect(calls.slice(0, 2).map(([method]) => method)).toEqual([
    "Tavrix.registerOnPageAppear",
    "Tavrix.registerOnPageDisappear",
  ]);
  // The first showing alone: two parameter updates, then the page view. "spm-cnt" joins the page's
  // own codes, and "spm-url" comes from the address.
  expect(calls.slice(2, 5)).toEqual([
    ["gavello.updatePageGvlqparam", { orvq_trackid: "t" }],
    ["gavello.updatePageGvlqparam", { pre_url: "scm=1&pvid=&track_params=" }],
    [
      "gavello.pageEnter",
      {
        pageName: `${location.protocol}//${location.hostname}/act`,
        params: {
          "spm-cnt": "a.b/123.0.0",
          "spm-url": "x.y.z.w",
          scm: "1",
          orvq_trackid: "t",
          zvh_pid: "5",
          _toGVLQ: 2,
          autosend: "1",
          url: expect.stringContaining("/act?spm=x.y.z.w"),
        },
      },
    ],
  ]);
  const views = calls.filter(([method]) => method === "gavello.pageEnter");
  expect(views.map(([, { params }]) => params.isbk)).toEqual([undefined, undefined, 1]);
});
