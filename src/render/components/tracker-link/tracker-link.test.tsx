/*
 * Mounts tracked links in a real DOM container and checks what reaches the page: attributes,
 * exposure rules, log records and events. The logger, its queue and the page's information are
 * stubbed as globals before each test, because the link reads them from there while rendering and
 * on clicks. Rendering and handlers may finish later, so several tests wait for the outcome. The
 * last test runs the compact release against the same stubs to show which options it ignores.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { h, render } from "../../../platform/components";
import { TrackerLink, type TrackerLinkProps } from ".";
import CompactLink from "./compact";

const record = vi.fn();
let container: HTMLElement;
/**
 * Counts on across tests: a logkey gets one rule, so a test that looks at rules needs a logkey
 * that no earlier mount has used.
 */
let logkeys = 0;

beforeEach(() => {
  container = document.body.appendChild(document.createElement("div"));
  // Clicks bubble up to here, where cancelling them keeps the test page from navigating.
  container.addEventListener("click", (event) => event.preventDefault());
  vi.stubGlobal("tallyx", { record });
  vi.stubGlobal("tallyx_queue", []);
  vi.stubGlobal("$mosaiko", { spma: "a1", spmb: "b1", moduleId: 7, customConfig: {} });
});

afterEach(() => {
  render(null, container);
  container.remove();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.clearAllMocks();
});

/**
 * All mounts of a test share one container, so a later one takes the place of the earlier. Where a
 * test needs a new instance for certain, it renders null in between.
 */
function mount(props: TrackerLinkProps) {
  render(<TrackerLink {...props} />, container);
  return container.firstElementChild as HTMLElement;
}

const newLogkey = () => `/site.page.link${++logkeys}`;
/**
 * Each queued command holds its list of rules as second argument; only the first rule of that list
 * is read.
 */
const rules = () => window.tallyx_queue!.map((command: any) => command.arguments[1][0]);

test("a link carries what the logger reads, and one rule for each logkey", () => {
  const logkey = newLogkey();
  const trackInfo = `${logkey}-----data-id=5&b=2-----x`;
  const tracked = {
    "data-track-params": { trackInfo },
    "data-spm-d": "d3",
    enableExpandAutoExpParams: true,
  };
  // Set directly and not as a stub, so the test itself has to switch it back below.
  window.__disableTrackerExp = true;
  mount({ href: "/goods", ...tracked });
  expect(rules()).toEqual([]);
  window.__disableTrackerExp = false;

  const link = mount({ href: "/goods", ...tracked, "exp-method": "POST" });
  // Same logkey, other URL and no method: no second rule follows, and the first keeps its "POST".
  mount({ href: "/other", ...tracked });
  expect(rules()).toEqual([
    {
      logkey,
      cssSelector: `a[exp-type="auto"][logkey="${logkey}"]`,
      props: ["gokey", "gmkey", "data-id"],
      method: "POST",
    },
  ]);
  expect(link.matches(rules()[0].cssSelector)).toBe(true);
  // Only `data-id=5` of the gokey becomes an attribute, as `b=2` lacks the `data-` prefix.
  // `data-spm` is filled from `data-spm-d`.
  expect({ ...link.dataset }).toEqual({
    id: "5",
    spm: "d3",
    spmD: "d3",
    trackParams: JSON.stringify({ trackInfo }),
  });
  expect(link.getAttribute("gokey")).toBe("data-id=5&b=2");
  expect(link).toMatchObject({ target: "_blank", tagName: "A" });
  expect(mount({ "data-track-type": "CLK" }).getAttribute("exp-type")).toBe("");
});

// The last column is the gokey expected in the click record. In the first row it comes from the
// click's descriptor, "b=2", while the logkey stays the exposure's, "/k".
test.each<[string, TrackerLinkProps["data-track-params"], string | undefined]>([
  ["the click's own record", { trackInfo: "/k-----a=1", clickTrackInfo: "/c-----b=2" }, "b=2"],
  ["the exposure's record", '{"trackInfo":"/k-----a=1-----x"}', "a=1"],
  ["no record", undefined, undefined],
  ["unreadable parameters", "{", undefined],
])("a click sends %s", (_, params, gokey) => {
  const consoleError = vi.spyOn(console, "error").mockImplementation(() => {});
  const onClick = vi.fn();
  mount({ "data-track-params": params, "data-track-type": "CLK", onClick }).click();
  // The third part of the SPM code is `moduleId`, 7, because the stub has no `uuid`.
  expect(record.mock.calls).toEqual(gokey ? [["/k", "CLK", `${gokey}&spm=a1.b1.7.0`, "GET"]] : []);
  expect(onClick).toHaveBeenCalledWith(expect.any(MouseEvent));
  expect(consoleError).toHaveBeenCalledTimes(params === "{" ? 1 : 0);
  consoleError.mockRestore();
});

test("neither a logger that throws nor parameters without JSON keep a link from answering", () => {
  const onError = vi.spyOn(console, "error").mockReturnValue();
  record.mockImplementationOnce(() => {
    throw new Error("logger");
  });
  const trackParams: Record<string, unknown> = { trackInfo: "/k-----a=1" };
  // Makes the parameters contain themselves, so `JSON.stringify` throws. That failure is swallowed
  // silently, which leaves the logger's error as the one expected on the console.
  Object.assign(trackParams, { goods: { trackParams } });
  const onClick = vi.fn();
  mount({ "data-track-params": trackParams, onClick }).click();
  expect([record, onClick, onError].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 1]);
  onError.mockRestore();
});

test("exposures in real time are sent when the element comes into view", async () => {
  const params = { "data-track-params": { trackInfo: "/rt-----a=1" }, "exp-type": "rt" as const };
  const onAppear = vi.fn();
  // Types are case-sensitive: "exp" is not "EXP", so nothing is reported though `onAppear` still
  // runs. A record would be sent before that callback, so checking after it is late enough.
  mount({ ...params, "data-track-type": "exp", onAppear });
  await vi.waitFor(() => expect(onAppear).toHaveBeenCalledOnce());
  expect(record).not.toHaveBeenCalled();
  render(null, container);
  mount({ ...params, "exp-method": "POST" });
  await vi.waitFor(() => expect(record.mock.calls).toEqual([["/rt", "EXP", "a=1", "POST"]]));
});

test("URLs get what the page adds to them", () => {
  const decorated = (href: string) => mount({ href }).getAttribute("href");
  vi.stubGlobal("_bzq_preload", true);
  vi.stubGlobal("_prender_mockspm", "a.b");
  // The code goes in front of the fragment; a URL that already has an `spm`, as below, stays as it
  // is.
  expect(decorated("/x?a=1#top")).toBe("/x?a=1&spm=a.b.prender.0#top");
  expect(decorated("/x")).toBe("/x?spm=a.b.prender.0");
  expect(decorated("/x?spm=1.2")).toBe("/x?spm=1.2");
  // Ends the prerendering, so that the URLs below get only the attached parameters.
  vi.stubGlobal("_bzq_preload", undefined);

  const config = window.$mosaiko!.customConfig!;
  Object.assign(config, { trackerLinkMatchAttachParamsRuleIndex: null });
  config.trackerLinkAttachParams = [
    { matchPage: ["no such page"], param: "no=1" },
    { matchPage: ["http"], matchTargetHref: "shop", param: "from=here" },
  ];
  expect(decorated("//shop/")).toBe("//shop/?from=here");
  expect(decorated("//shop/?from=here")).toBe("//shop/?from=here");
  expect(decorated("//elsewhere/")).toBe("//elsewhere/");
  // The zero-based place of the rule that fits this page: the first names another page, the second
  // matches.
  expect(config.trackerLinkMatchAttachParamsRuleIndex).toBe(1);
});

test("a URL that would run a script reaches neither the link nor a custom component", () => {
  // Browsers skip leading spaces and drop tabs within a URL, so this still counts as a script URL.
  const href = " java\tscript:alert(1)";
  const link = mount({ href });
  // The tag follows from the URL as passed in, not the cleaned one, so it stays "A" and rules that
  // select `a` still fit.
  expect([link.tagName, link.hasAttribute("href")]).toEqual(["A", false]);
  const component = vi.fn(() => null);
  mount({ href, component });
  expect(component.mock.lastCall).toMatchObject([{ href: undefined }, {}]);
  expect(mount({ href: "vendaro://item" }).getAttribute("href")).toBe("vendaro://item");
});

// The ad flag has to be the number 1: the string "1" in the last row leaves the position alone. A
// bare "3" gains its "d" before the suffix.
test.each([
  ["3", '{"x_foyerix_ad":1,"x_foyerix_source":"s"}', "d3_commercial___s", true],
  [
    "d3",
    '{"x_foyerix_ad":1,"x_foyerix_source":"s","x_foyerix_subsource":"t"}',
    "d3_commercial___s___t",
    false,
  ],
  ["d3", '{"x_foyerix_ad":"1"}', "d3", false],
])("the position %s of a paid link", async (position, log, expected, isReset) => {
  const resetModule = vi.fn();
  vi.stubGlobal("g_SPM", { getParam: () => ({ d: position }), resetModule });
  const link = mount({
    href: "/ad",
    "data-spm": position,
    "data-track-params": { trackInfo: `/ad-----x=1&gvlqLogMap=${encodeURIComponent(log)}` },
  });
  await vi.waitFor(() => expect(link.dataset.spm).toBe(expected));
  // Rows with `false` don't check whether the module was reset.
  if (isReset) await vi.waitFor(() => expect(resetModule.mock.calls).toEqual([[document.body]]));
});

test("an event fires when a visitor is back from a link", () => {
  // Only the date is faked; real timers go on running for everything else.
  vi.useFakeTimers({ toFake: ["Date"] });
  const onClickBack = vi.fn();
  const listener = (event: any) => onClickBack(event.detail);
  window.addEventListener("tracker-link-click-back", listener);
  const visit = (delayMs: number) => {
    mount({ href: "/goods", "data-track-params": { trackInfo: "/k" } }).click();
    vi.advanceTimersByTime(delayMs);
    window.dispatchEvent(new Event("pageViewDisappear"));
    window.dispatchEvent(new Event("pageViewAppear"));
    // The second return without a click in between must not fire the event again.
    window.dispatchEvent(new Event("pageViewAppear"));
  };
  // Leaving 900 ms after the click no longer counts as following the link; 800 ms still does.
  visit(900);
  expect(onClickBack).not.toHaveBeenCalled();
  visit(800);
  expect(onClickBack.mock.calls).toEqual([[{ href: "/goods", trackParams: { trackInfo: "/k" } }]]);
  window.removeEventListener("tracker-link-click-back", listener);
});

test("the compact release is always a link, and knows no options", () => {
  vi.stubGlobal("__disableTrackerExp", true);
  vi.stubGlobal("_bzq_preload", true);
  vi.stubGlobal("_prender_mockspm", "a.b");
  const logkey = newLogkey();
  const onClick = vi.fn();
  const props = {
    "data-track-params": { trackInfo: `${logkey}-----data-id=5` },
    "data-track-type": "CLK",
    "exp-method": "POST",
    enableExpandAutoExpParams: true,
    component: "p",
    onClick,
  };
  render(<CompactLink {...props} />, container);
  const cssSelector = `a[exp-type="auto"][logkey="${logkey}"]`;
  // Without `href` and despite `component` the selector is for `a`; "CLK" still gives "auto", and
  // neither method nor `data-id` shows up.
  expect(rules()).toEqual([{ logkey, cssSelector, props: ["gokey", "gmkey"] }]);
  render(<CompactLink {...props} href="/goods" />, container);
  container.querySelector<HTMLElement>(`${cssSelector}[href="/goods"]`)!.click();
  // `[[]]` stands for one call without arguments: this release passes no event.
  expect([record.mock.calls.length, onClick.mock.calls]).toEqual([1, [[]]]);
});
