/*
 * Exercises the page tools, the exposure processor and the event bus against stubs of the app's
 * bridge, the logger and the lazy loader. The cases pin down the values that reach a callback or
 * the logger, and how often they do.
 */
import { afterEach, expect, test, vi } from "vitest";
import { Lazyload } from "../components/lazy-images";
import bus from "./event-bus";
import { fillEngineTrackParams } from "./track/engine-track-params";
import TrackProcessor from "./track/processor";
import { checkModuleDowngrade, escapeHtml } from "./utils";

// The stubs replace globals and prototypes that the cases share, so what one case leaves behind
// would answer in the next.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test("escapes strings wherever they lie", () => {
  expect(escapeHtml({ list: [`<a b="'">&`, 1, null] })).toEqual({
    list: ["&lt;a b=&quot;&#39;&quot;&gt;&amp;", 1, null],
  });
});

test("escapes what lies in several places once", () => {
  const shop = { name: "A&B", goods: [] as object[] };
  shop.goods.push({ shop }, { shop });
  // The shop is reached twice from the list and again through its own goods. A second pass would
  // give `A&amp;amp;B`, and without the record of known objects the circle would never end.
  expect(escapeHtml([shop, shop])[0]?.name).toBe("A&amp;B");
});

// Level 3 is the lowest, so the first row is downgraded. In the second, runtime level 2 is not,
// but device level 2 counts as 3 on Android. A failed call gives no level, no rating gives -1.
test.each([
  [{ ret: "HY_SUCCESS", memoryInfo: { runtimeLevel: 3 } }, [true]],
  [{ ret: ["HY_SUCCESS"], deviceLevel: 2, runtimeLevel: 2 }, [false, 3]],
  [{ ret: "HY_FAILED" }, [false]],
  [null, [false, -1]],
])("on Android the rating %j gives the verdict %j", async (rating, verdict) => {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue("Android");
  vi.stubGlobal("Breezel", { isAvailable: true, call: (...args: any[]) => args[3](rating) });
  expect(await new Promise((resolve) => checkModuleDowngrade("video", (...args) => resolve(args)))).toEqual(
    verdict,
  );
});

// 3000 ms is within the limit of 5000, so the late rating still counts; silence ends at the limit
// with -1.
test.each([
  ["rates the device late", 3000, [true]],
  ["never rates the device", Number.POSITIVE_INFINITY, [false, -1]],
])("a module gets its verdict from an app that %s", async (_, afterMs, verdict) => {
  vi.useFakeTimers();
  const call = (...args: any[]) =>
    Number.isFinite(afterMs) && setTimeout(args[3], afterMs, { ret: "HY_SUCCESS", runtimeLevel: 3 });
  vi.stubGlobal("Breezel", { isAvailable: true, call });
  const callback = vi.fn();
  checkModuleDowngrade("video", callback);
  await vi.runAllTimersAsync();
  expect(callback.mock.calls).toEqual([verdict]);
});

test("an engine module's parameter names become a descriptor", () => {
  const { trackParams } = fillEngineTrackParams({
    type: "EXP",
    trackParams: { _pitExpose: "itemId,pos", itemId: 5 },
  });
  expect(trackParams?.trackInfo).toBe("/lumeria_yxpt_common.common_exp.exp-----itemId=5&pos=-----GET");
});

test("a watched element is logged once for each descriptor that it gets", () => {
  const record = vi.fn();
  vi.stubGlobal("tallyx", { record });
  // Each registration counts as coming into view at once, so the records show how often the
  // element was registered: the repeated `goods=1` adds none.
  vi.spyOn(Lazyload, "addListener").mockImplementation((_, onInView) => onInView());
  const target = document.createElement("p");
  const processor = new TrackProcessor("rtExp");
  for (const goods of [1, 1, 2]) {
    processor.rtExp({ type: "EXP", target, trackParams: { trackInfo: `/shop-----goods=${goods}-----GET` } });
  }
  expect(record.mock.calls).toEqual([
    ["/shop", "EXP", "goods=1", "GET"],
    ["/shop", "EXP", "goods=2", "GET"],
  ]);
});

test("the bus forgets handlers that were for once, or that listen no more", () => {
  const heard: string[] = [];
  bus.once("ping", () => heard.push("once"));
  bus.listenTo(bus, "ping", () => heard.push("listening"));
  bus.bind("ping", () => heard.push("bound"));
  bus.trigger("ping");
  // This ends what `listenTo` set up, while the handler given to `bind` hears the second event
  // too.
  bus.stopListening();
  bus.trigger("ping");
  expect(heard).toEqual(["once", "listening", "bound", "bound"]);
});
