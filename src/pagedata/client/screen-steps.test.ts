import { expect, test, vi } from "vitest";
import { olderPageFallbackFile } from "../fallback/older-page-fallback";
import type { Screen } from "../read-document";
import { currentBuild } from "./builds";
import { checkPagePath } from "./checks";
import { checkPageTime } from "./page-time";
import { DataStatusTracker } from "./records";
import { ResourceFilter } from "./resource-filter";
import { mergePluginData, mergeTrackMap } from "./tracking";

test.each([
  ["home", { path: "/act/sale/home" }, true],
  ["sale/home", { path: "/act/sale/home-phone" }, true],
  ["sale/home", { path: "/home" }, true],
  ["home", { path: "/act/sale/home-phone" }, false],
  ["act/sale/home", { path: "/act/sale/home" }, false],
  ["other", { path: "/home", noCheckPagePath: true }, true],
  ["other", { path: "/home", createPlatform: "ark-act" }, true],
])("the pid %s and %j", (zvh_pid, pageInfo, fits) => {
  const check = () => checkPagePath({ pageUrlParams: { zvh_pid } }, { modules: [], pageInfo });
  if (fits) check();
  else expect(check).toThrow("data path pid not equal with url pid");
});

test.each([
  [undefined, { offlineTime: 1 }, "as served"],
  ["2023-08-09 10:00:00", { offlineTime: "1" }, "over"],
  ["2023-08-09 10:00:00", { offlineTime: null, switchTime: 1 }, "online"],
  ["2023-08-09 10:00:00", { offlineTime: "" }, "pre"],
  ["soon", { offlineTime: 6, switchTime: 5 }, "online"],
])("at the preview time %s, %j is %s", (zvh_system_time, times, status) => {
  const screen = {
    modules: [],
    sysInfo: { serverTime: "5" },
    pageInfo: { ...times, pageStatus: "as served" },
  };
  checkPageTime({ pageUrlParams: { zvh_system_time } }, screen);
  expect(screen.pageInfo.pageStatus).toBe(status);
});

test("tracking parameters and plugin data reach the modules", () => {
  const params = { _expose: "a,empty", _click: "a,b", a: 1, b: 2, empty: "" };
  const screen: Screen = {
    modules: [],
    trackMap: { m: params, m$: params, gone: params },
    plugins: { hint: { m: { text: "hi" }, other: {} } },
    data: { m: { items: [{ clickTrackInfo: "/k-----x=0-----POST" }, {}, null, "text"] }, m$: {} },
  };
  mergeTrackMap(screen);
  mergePluginData(screen, (id) => id === "m");
  const general = "/hippalon-platform.pellmar.general";
  expect(screen.data?.m).toMatchObject({
    trackParams: { trackInfo: `${general}-----a=1-----` },
    items: [
      { trackParams: { clickTrackInfo: "/k-----x=0&a=1&b=2-----POST" } },
      { clickTrackInfo: `${general}-----a=1&b=2-----` },
      null,
      "text",
    ],
    hint: { text: "hi", trackParams: params },
  });
  expect(screen.data).toEqual({ m: expect.anything(), m$: {} });
});

test.each([
  [{ serverBottomApp: ["a.x", "b.x", "ssr"] }, ["a.feBottom", "b.serverBottom"]],
  [
    { isBottomData: "true", sysInfo: { isOrvqIntranet: "true" } },
    ["a.feBottom.intranet", "2.intranet", "c.serverBottom.intranet"],
  ],
])("fallback data is reported: %j", (members, subjects) => {
  const tesTrack = vi.fn();
  const tracker = new DataStatusTracker(currentBuild, { bat: { tesTrack }, tracker: { tallyx() {} } });
  tracker.reportDataBottom({
    modules: [],
    sequence: 2,
    data: { a: {}, c: {} },
    failApp: ["a.x"],
    ...members,
  });
  expect(tesTrack.mock.calls.map(([, fields]) => fields[2])).toEqual(subjects);
});

test("a page's own segment goes into the fallback file's path, not into its callback", () => {
  vi.stubGlobal("__jumbrelBottomConfig", { "/other": "no", "/spring": "v2" });
  const key = btoa("https://a.com/spring");
  expect(
    olderPageFallbackFile("http://a.com/spring/?x=1", [["device", "pc"]], { bottomUrlPrefix: "//cdn" }),
  ).toEqual({
    url: `//cdn/${key}/device=pc/v2/data.jsonp`,
    callbackName: `callback_${key}_device_pc`,
  });
  vi.unstubAllGlobals();
});

test("files that a combo has brought are left out of the next", () => {
  const filter = new ResourceFilter();
  filter.addBaseComboRes("//one.cdn/lib/??a.js,b.js");
  expect(filter.filterExistRes("https://two.cdn/lib/??b.js,c.js")).toBe("//two.cdn/lib/??c.js");
});
