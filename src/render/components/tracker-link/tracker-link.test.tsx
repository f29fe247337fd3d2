import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { h, render } from "../../../platform/components";
import { page as globals } from "./page-globals";
import { TrackerLink, type TrackerLinkProps } from "./tracker-link";

const page = globals as any;
const record = vi.fn();
let container: HTMLElement;
let logkeys = 0;

beforeEach(() => {
  container = document.body.appendChild(document.createElement("div"));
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

function draw(props: TrackerLinkProps) {
  render(<TrackerLink {...props} />, container);
  return container.firstElementChild as HTMLElement;
}

const newLogkey = () => `/site.page.link${++logkeys}`;
const rules = () => page.tallyx_queue.map((command: any) => command.arguments[1][0]);

test("a link carries what the logger reads, and one rule for each logkey", () => {
  const logkey = newLogkey();
  const trackInfo = `${logkey}-----data-id=5&b=2-----x`;
  const tracked = {
    "data-track-params": { trackInfo },
    "data-spm-d": "d3",
    enableExpandAutoExpParams: true,
  };
  page.__disableTrackerExp = true;
  draw({ href: "/goods", ...tracked });
  expect(rules()).toEqual([]);
  page.__disableTrackerExp = false;

  const link = draw({ href: "/goods", ...tracked, "exp-method": "POST" });
  draw({ href: "/other", ...tracked });
  expect(rules()).toEqual([
    {
      logkey,
      cssSelector: `a[exp-type="auto"][logkey="${logkey}"]`,
      props: ["gokey", "gmkey", "data-id"],
      method: "POST",
    },
  ]);
  expect(link.matches(rules()[0].cssSelector)).toBe(true);
  expect({ ...link.dataset }).toEqual({
    id: "5",
    spm: "d3",
    spmD: "d3",
    trackParams: JSON.stringify({ trackInfo }),
  });
  expect(link.getAttribute("gokey")).toBe("data-id=5&b=2");
  expect(link).toMatchObject({ target: "_blank", tagName: "A" });
  expect(draw({ "data-track-type": "CLK" }).getAttribute("exp-type")).toBe("");
});

test.each<[string, TrackerLinkProps["data-track-params"], string | undefined]>([
  ["the click's own record", { trackInfo: "/k-----a=1", clickTrackInfo: "/c-----b=2" }, "b=2"],
  ["the exposure's record", '{"trackInfo":"/k-----a=1-----x"}', "a=1"],
  ["no record", undefined, undefined],
  ["unreadable parameters", "{", undefined],
])("a click sends %s", (_, params, gokey) => {
  const complain = vi.spyOn(console, "error").mockImplementation(() => {});
  const onClick = vi.fn();
  draw({ "data-track-params": params, "data-track-type": "CLK", onClick }).click();
  expect(record.mock.calls).toEqual(gokey ? [["/k", "CLK", `${gokey}&spm=a1.b1.7.0`, "GET"]] : []);
  expect(onClick).toHaveBeenCalledWith(expect.any(MouseEvent));
  expect(complain).toHaveBeenCalledTimes(params === "{" ? 1 : 0);
  complain.mockRestore();
});

test("exposures in real time are sent when the element comes into view", async () => {
  const params = { "data-track-params": { trackInfo: "/rt-----a=1" }, "exp-type": "rt" as const };
  const onAppear = vi.fn();
  draw({ ...params, "data-track-type": "exp", onAppear });
  await vi.waitFor(() => expect(onAppear).toHaveBeenCalledOnce());
  expect(record).not.toHaveBeenCalled();
  render(null, container);
  draw({ ...params, "exp-method": "POST" });
  await vi.waitFor(() => expect(record.mock.calls).toEqual([["/rt", "EXP", "a=1", "POST"]]));
});

test("addresses get what the page adds to them", () => {
  const address = (href: string) => draw({ href }).getAttribute("href");
  vi.stubGlobal("_bzq_preload", true);
  vi.stubGlobal("_prender_mockspm", "a.b");
  expect(address("/x?a=1#top")).toBe("/x?a=1&spm=a.b.prender.0#top");
  expect(address("/x")).toBe("/x?spm=a.b.prender.0");
  expect(address("/x?spm=1.2")).toBe("/x?spm=1.2");
  vi.stubGlobal("_bzq_preload", undefined);

  const config = page.$mosaiko.customConfig;
  config.trackerLinkAttachParams = [
    { matchPage: ["no such page"], param: "no=1" },
    { matchPage: ["http"], matchTargetHref: "shop", param: "from=here" },
  ];
  expect(address("//shop/")).toBe("//shop/?from=here");
  expect(address("//shop/?from=here")).toBe("//shop/?from=here");
  expect(address("//elsewhere/")).toBe("//elsewhere/");
  expect(config.trackerLinkMatchAttachParamsRuleIndex).toBe(1);
});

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
  const link = draw({
    href: "/ad",
    "data-spm": position,
    "data-track-params": { trackInfo: `/ad-----x=1&gvlqLogMap=${encodeURIComponent(log)}` },
  });
  await vi.waitFor(() => expect(link.dataset.spm).toBe(expected));
  if (isReset) await vi.waitFor(() => expect(resetModule.mock.calls).toEqual([[document.body]]));
});

test("the page hears when a visitor is back from a link", () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  const heard = vi.fn();
  const hear = (event: any) => heard(event.detail);
  window.addEventListener("tracker-link-click-back", hear);
  const visit = (pause: number) => {
    draw({ href: "/goods", "data-track-params": { trackInfo: "/k" } }).click();
    vi.advanceTimersByTime(pause);
    window.dispatchEvent(new Event("pageViewDisappear"));
    window.dispatchEvent(new Event("pageViewAppear"));
    window.dispatchEvent(new Event("pageViewAppear"));
  };
  visit(900);
  expect(heard).not.toHaveBeenCalled();
  visit(800);
  expect(heard.mock.calls).toEqual([[{ href: "/goods", trackParams: { trackInfo: "/k" } }]]);
  window.removeEventListener("tracker-link-click-back", hear);
});
