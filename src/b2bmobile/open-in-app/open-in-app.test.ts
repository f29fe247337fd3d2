/*
 * Runs the library against simulated pages, from `init` and its events to the finished links, the
 * dialog rule and the automatic attempt. Most tests go through `load`, which sets up a page and
 * makes a fresh `$gourd` for it. Expected links are written out in full, so the order of their
 * parameters is tested too.
 */
import { expect, test, vi } from "vitest";
import { createPopupManager } from "../footer/popup-manager";
import { visit } from "../page-for-tests";
import { autoEvoke } from "./entry-points";
import { readEnvironment } from "./environment";
import { createGourd } from "./gourd";
import { buildTargetUrl, completeLink } from "./links";
import { buildStrategyConfig } from "./strategy";
import { fitImage } from "./widgets/controls";

/**
 * The flag is cleared because an earlier test's `init` leaves it true, and the next `init` would
 * return at once. The environment is read after `visit`, since it is a snapshot of the page.
 */
function load(page: Parameters<typeof visit>[0]) {
  visit(page);
  vi.stubGlobal("callAppHasInit", undefined);
  const site = readEnvironment();
  return { site, gourd: createGourd(site) };
}

/**
 * The scene pair when nothing was captured: encoded JSON with an empty `data`.
 */
const noScene = "__sceneInfo=%7B%22data%22%3A%7B%7D%7D";

// The dialog opens while there is no queue and joins it on POPUP_MANAGER_READY. Closing it must
// leave the queue empty, or the footer's popups would wait for good.
test("a dialog that was there before the footer makes the footer's popups wait", () => {
  const { gourd } = load({});
  gourd.init({ wap_auto_evoke: {}, wap_force_dialog: { enabled: true } });
  const queue = createPopupManager();
  vi.stubGlobal("PopupManager", queue);
  document.dispatchEvent(new Event("POPUP_MANAGER_READY"));
  expect(queue.current().id).toBe("force-download-app-wrap");
  document.getElementById("call-app-dialog-close")?.click();
  expect(queue.current()).toEqual({});
});

// The first `init` is blocked, the second goes through and the third finds the flag set. All three
// log "init", but the widgets are exposed just once, during the second.
test("an init that was blocked can be retried, and then does everything once", () => {
  const $gourdConfig = { block: true };
  const record = vi.fn();
  const { gourd } = load({ globals: { $gourdConfig, tallyx: { record } } });
  const config = {
    wap_auto_evoke: {},
    wap_force_dialog: { enabled: true },
    wap_cornerbanner: { enabled: true },
  };
  // Registered first after the blocked `init`, where `on` drops it, and again after the good one,
  // where it runs at once without a payload. Hence a single call with no arguments.
  const onReady = vi.fn();
  gourd.init(config);
  gourd.on("ready", onReady);
  expect(() => gourd.callApp()).toThrow("此函数依赖init, 请先执行init");

  $gourdConfig.block = false;
  gourd.init(config);
  gourd.init(config);
  gourd.on("ready", onReady);
  expect(onReady.mock.calls).toEqual([[]]);
  expect(
    document.querySelectorAll('[role="dialog"], #call-app-button, meta[name="apple-itunes-app"]'),
  ).toHaveLength(3);
  expect(record.mock.calls.map(([, , gokey]) => /action=(\w+)/.exec(gokey)?.[1])).toEqual([
    "init",
    "init",
    "expose",
    "expose",
    "init",
  ]);
});

// Each expected start ends in the separator that suits the link: "&" where there is a query
// already, "?" after `sc-home`. The bucket is empty, as no strategy was fetched.
test.each([
  ["7835515", "/product/7/x.html", "detail?id=7&7&"],
  ["wshop_index", "/a", `goToWebView?url=${encodeURIComponent(`${location.origin}/a`)}&`],
  ["other", "/", "sc-home?"],
])("the link of page %s", (spm, url, start) => {
  const { site } = load({ spm, url });
  expect(buildTargetUrl(site, "p", "x")).toBe(
    `divizeviv://${start}cross=msiteJs&ck=x&cna=&pageid=p&${noScene}&prepage1=&bucket_id=`,
  );
});

test("the video page passes its query on", () => {
  const { site } = load({
    spm: "trueview_fullpage",
    url: "/?id=a+b",
    body: '<meta name="data-spm" content="a271p">',
  });
  expect(buildTargetUrl(site, "p")).toMatch(/^divizeviv:\/\/metaPage\?.*&showLoading=false&id=a%20b&cross=/);
});

// The "…" marks where the added pairs must land; the last link has a scene and stays unchanged.
test.each([
  ["a://list?k=a?b", "a://list?…&k=a?b"],
  ["a://list", "a://list?…"],
  ["a://goToWebView?url=x", "a://goToWebView?url=x&…"],
  ["a://list?__sceneInfo=1", "a://list?__sceneInfo=1"],
])("a page's own link %s is completed", (link, expected) => {
  const { site } = load({});
  expect(completeLink(site, link, "x", "p")).toBe(
    expected.replace("…", `cross=msiteJs&cna=&ck=x&pageid=p&${noScene}`),
  );
});

// Each list holds the results of three page views in a row. Page and answer are the same each
// time, so a change within a list comes from what carries over between views.
test.each([
  ["wshop_pl", "a", [true, true, false]],
  ["other", "a", [false, false, false]],
  ["glimpsa_dpa", "a", [false, true, true]],
  ["glimpsa_dpa", "expose_dialog_only_one_time", [false, true, false]],
])("the force dialog on page %s in bucket %s", async (spm, bucketName, expected) => {
  const data = { enabled: true, bucketName, wap_force_dialog: { enabled: true, minViewCountToExecution: 0 } };
  for (const isDue of expected) {
    const { site, gourd } = load({
      spm,
      globals: { fetch: async () => Response.json({ data }), evokeAppSyncData: undefined },
    });
    expect((await buildStrategyConfig(gourd, site))?.wap_force_dialog?.enabled).toBe(isDue);
  }
});

// The limit is 2 and the count before each view is 0, 1 and 2, so the third attempt still calls
// the app but without the store.
test("only a session's first automatic attempts may go on to the store", () => {
  const { gourd } = load({});
  const callApp = vi.spyOn(gourd, "callApp").mockImplementation(() => {});
  for (let view = 0; view < 3; view++) autoEvoke(gourd, { hasInstall: true, maxExecutionCount: 2 });
  expect(callApp.mock.calls.map(([options]) => options?.hasInstall)).toEqual([true, true, false]);
});

// Storage must stay empty: an address that opts out uses up none of the session's store visits.
test.each(["/?not_auto_evoke=true", "/#not_auto_evoke=true"])("no automatic attempt on %s", (url) => {
  const { gourd } = load({ url });
  const callApp = vi.spyOn(gourd, "callApp").mockImplementation(() => {});
  autoEvoke(gourd, { hasInstall: true, maxExecutionCount: 2 });
  expect([callApp.mock.calls, sessionStorage.length]).toEqual([[], 0]);
});

// A size of 25 gives 50x50, 250 gives 640x640, and 500 gives a suffix without dimensions.
test("images come in the next size that the CDN has", () => {
  const suffixes = [25, 250, 500].map((size) => fitImage("//img.orvqcdn.com/a.png", size).split("_")[1]);
  expect(suffixes).toEqual(["50x50q80.jpg", "640x640q80.jpg", "q80.jpg"]);
});
