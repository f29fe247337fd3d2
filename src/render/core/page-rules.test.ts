/*
 * Pins down small rules of the older pages: which logger files load, how a position and a page id
 * are read, which background and storage key a URL gives, and what is sampled or logged. The cases
 * mostly follow one path: `pretend` sets the globals and the user agent that the code reads, the
 * real function runs, and its result or the calls left in a stubbed queue are compared. What a
 * case has stubbed is undone after it, so a row has to name the flags it depends on.
 */
import { afterEach, expect, test, vi } from "vitest";
import { Url } from "../../shared/urls/url";
import log from "../base/log";
import { componentBuild } from "../component-page/build";
import { markupBuild } from "../markup-page/build";
import { MarkupPageTiming } from "../markup-page/markup-page-timing";
import { supportsPrefetch } from "./lifecycle/device-rules";
import { copyKey } from "./lifecycle/first-screen-copy";
import { setSpm } from "./lifecycle/page-spm";
import { backgroundImage, offlineBackgroundColor } from "./page-settings/background";
import { applyPellmarTracking } from "./page-settings/page-plugins";

afterEach(() => {
  // The globals, the spy on the user agent and the fake clock are undone separately; one left
  // behind would decide the outcome of later rows.
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/**
 * The user agent is replaced even when a case names none: it is then empty, whatever the test
 * environment reports.
 */
function pretend(globals: object, userAgent = "") {
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue(userAgent);
}

// The last part of a path is compared, so a new logger release doesn't break these rows. The order
// does count: the two builds list the bridge and the logger in opposite order.
test.each([
  [markupBuild, { __inApp: true }, "", "adlqparams statora_wap statora_breezel2"],
  [markupBuild, { __inApp: true }, "Breezel", "adlqparams statora_wap"],
  [componentBuild, { __inApp: true }, "", "adlqparams statora_breezel2 statora_wap"],
  [componentBuild, { __inApp: true, __useConsoleBridge: true }, "", "adlqparams statora_wap"],
  [componentBuild, { __useConsoleBridge: true }, "Breezel", "statora_client statora_wap"],
  [componentBuild, {}, "Breezel", "statora_breezel2 statora_client statora_wap"],
])("the logger's files, case %#", (build, globals, userAgent, files) => {
  pretend(globals, userAgent);
  expect(
    build
      .loggerScripts()
      .map((path) => path.split("/").pop())
      .join(" "),
  ).toBe(files);
});

// "a1.b2/p9" splits at the dot and then at the slash. With the page view switched off, an id
// containing "tavrix" gets a "p" appended and one command is queued instead of two. A third part
// after a dot makes `setSpm` warn and queue nothing.
test.each([
  ["a1.b2/p9", true, [["a1", "b2/p9"], [{ is_auto: false, page_id: "p9" }]]],
  ["a1.b2/tavrixhome", false, [["a1", "b2/tavrixhomep"]]],
  ["a1.b2.c3", true, []],
])("the position %s", (spm, sendsPageView, calls) => {
  pretend({ tallyx_queue: [] });
  setSpm(spm, sendsPageView);
  expect(window.tallyx_queue?.map((command) => command.arguments)).toEqual(calls);
});

test.each([
  ["//h/p?zvh_pid=123-456", "custom", "blue", "h/p/123-456"],
  ["//h/p?zvh_pid=123", "by path", "red", "h/p/123"],
  ["//h/other", undefined, "green", "h/other"],
])(
  "the offline package's background, and what the first screen is stored under, for %s",
  (pageUrl, image, color, key) => {
    // For "123-456" the second part is looked up, and the custom image replaces the standard one.
    // A lone "123" finds a color but no image, so the image comes from "h/p". The key "//h" stands
    // at index 0 of the URLs and must not count, while "other" is found at index 4.
    const __customConfig = {
      backgroundImageMap: { 456: "standard", "h/p": "by path" },
      customBgImageMap: { 456: "custom" },
      backgroundMap: { 123: "red", 456: "blue" },
      customBgMap: { other: "green", "//h": "at the start" },
    };
    pretend({ __isZcache: true, __customConfig });
    const page = { pageUrl, pageUrlObj: new Url().parse(pageUrl) };
    expect([backgroundImage(page), offlineBackgroundColor(page)]).toEqual([image, color]);
    expect(copyKey(page.pageUrlObj ?? {})).toBe(key);
  },
);

test.each([
  ["/goods?id=1#top", "/goods?id=1&variant=b#top"],
  ["orvqapp://goods?id=1", "orvqapp://goods?id=1&variant=b"],
  ["#floor", "#floor"],
  ["tel:123", "tel:123"],
  ["mailto:a@b.c", "mailto:a@b.c"],
  ["javascript:;", "javascript:;"],
])("the smart UI's parameters in a link to %s", (href, expected) => {
  // Each row adds another click listener to the body, and none is removed. The first to run marks
  // the link with `pellmar`, and the others then skip it, so the parameter is added once.
  applyPellmarTracking({ trackMap: { $page: { _click: "variant", variant: "b" } } });
  const link = document.body.appendChild(document.createElement("a"));
  // Keeps the click from navigating; the event still bubbles up to the body, where the tracking
  // listens.
  link.addEventListener("click", (event) => event.preventDefault());
  link.setAttribute("href", href);
  link.click();
  link.remove();
  // Setting `search` writes the resolved URL back into `href`, so the origin has to be taken off
  // before a relative link can be compared.
  expect(link.getAttribute("href")?.replace(location.origin, "")).toBe(expected);
});

test.each([
  ["iPhone OrvqApp(LMR/7.12.20)", false],
  ["iPhone OrvqApp(VNDQ/7.12.21)", true],
  ["iPhone OrvqApp(VNDQ/7.1)", true],
  ["Android OrvqApp(VNDQ/7.0.0)", true],
])("prefetch in %s: %s", (userAgent, isSupported) => {
  pretend({}, userAgent);
  expect(supportsPrefetch()).toBe(isSupported);
});

// A ratio is turned into "one in so many": 0.1 becomes 10. Without a ratio, the daily group page
// gets 5 and a page with no settings 4.
test.each([
  [{ path: "a/main-1", $pageConfig: { type: "dailyGroup" } }, 5],
  [{}, 4],
  [{ customConfig: { faultlineRatio: 0.1 } }, 10],
])("the timing record of %j reaches the error reporter once in %i", ($mosaiko, sampling) => {
  pretend({ $mosaiko, Faultline2: [] });
  new MarkupPageTiming(log).sendPerf();
  expect(window.Faultline2).toEqual([{ type: "act", sampling }]);
});

test("module heights are logged once each, late modules in a second pass", async () => {
  // The clock has to be fake before the logging starts, or its timers would run in real time.
  vi.useFakeTimers();
  const record = vi.fn();
  pretend({ tallyx: { record } });
  const list = document.body.appendChild(document.createElement("div"));
  list.className = "vyxa-scrollview-webcontainer";
  const addModule = (id: string, heightPx: number) =>
    list.insertAdjacentHTML(
      "beforeend",
      `<div class="mui-mosaiko-module" id="${id}" style="height:${heightPx}px"></div>`,
    );
  addModule("early", 104);
  addModule("empty", 0);
  new MarkupPageTiming(log).logModuleHeight({ customConfig: { useSmartFSAmount: "true" } });
  await vi.advanceTimersByTimeAsync(200);
  addModule("late", 5000);
  addModule("beyond", 50);
  await vi.runAllTimersAsync();
  list.remove();
  // The whole list is compared, so a second record of "early" would fail too. The height 104 is
  // logged as 100, and neither the module without height nor "beyond" gets a record.
  expect(record.mock.calls.map(([, , gokey]) => gokey)).toEqual([
    "uuid=[early]&height=[100]&os=[android]",
    "uuid=[late]&height=[5000]&os=[android]",
  ]);
});
