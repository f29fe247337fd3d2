/*
 * Opens the whole bar on a made-up page and checks what a buyer would see: the cells left visible,
 * the strip above them, the held taps and the favourite label. `openBar` does the setup for the
 * tests, which differ in the item's data, the query, the user agent or the gateway's answers.
 */
import { expect, test, vi } from "vitest";
import { makeApp, type Setup, valueIn } from "../page-for-tests";
import ActionBar from "./action-bar";

const seller = { shopUrl: "//shop.test", chvqUrl: "//chat.test" };
const tags = (flags: object) => ({ seller, tags: { enable: true, tags: flags } });
const find = (selector: string) => document.querySelector<HTMLElement>(selector);

/**
 * A `detail` in the setup replaces the default one as a whole, so `detail: {}` also takes the
 * seller away. The gateway stub has to be in place before the bar is built, because building it
 * can already send the favourite check.
 */
function openBar(setup: Setup, H5Request = vi.fn(async (_: any): Promise<object> => ({}))) {
  const opened = makeApp({ detail: { seller }, ...setup });
  vi.stubGlobal("lib", { gatx: { H5Request } });
  new ActionBar(opened.product);
  return opened;
}

test.each<[Setup, string]>([
  [{}, "店铺 客服 收藏"],
  [{ detail: {} }, "收藏"],
  [{ detail: tags({ isOtcDrug: true }) }, "店铺 客服"],
  [{ detail: tags({ isAutoFinancing: true }) }, ""],
  [{ skip: { feature: { hideFavLink: true } } }, "店铺 客服"],
  [{ query: "ttid=1@orvqmapora_android" }, "客服"],
  [{ query: "ttid=1@orvqauto_iphone" }, "客服 收藏"],
  [{ query: "miniapp_source=scan_buy" }, "首页 客服 收藏"],
  [{ query: "miniapp_source=scan_buy#scenes=lumeriashop" }, "店铺 客服 收藏"],
  [{ userAgent: "OrvqApp(VNDQ-MINI/1)" }, "店铺"],
  [{ userAgent: "CoinveraClient MiniProgram" }, ""],
])("with %j the cells are %j", (setup, labels) => {
  openBar(setup);
  // `hidden` is what the switches set on cells, so joining the texts of the rest shows both which
  // cells are left and their order.
  const cells = [...document.querySelectorAll(".cell:not([hidden])")];
  expect(cells.map((cell) => cell.textContent).join(" ")).toBe(labels);
});

/**
 * Months count from 0, so 5 is June, and the expected text reads 06月18日. Both sides use local
 * time, which keeps the test independent of the time zone.
 */
const startTime = new Date(2030, 5, 18, 9, 0).getTime();
const hintBanner = { text: "<i>提示", buttonText: "去" };
const resource = { entrances: { coinvera2vnroBanner: { text: "更便宜" } } };

// The second row has a start time of 1, long past, and expects no strip: while `waitForStart` is
// set, the hint isn't used instead. The third shows that a hint beats the offer, the fourth that a
// disabled item gives way to the offer.
test.each<[Setup["skip"], string[]]>([
  [
    { trade: { waitForStart: true, startTime }, otherInfo: { systemTime: 1 } },
    ["06月18日 09:00开售 敬请期待"],
  ],
  [{ trade: { waitForStart: true, startTime: 1, hintBanner } }, []],
  [{ trade: { hintBanner }, resource }, ["<i>提示去"]],
  [{ trade: { hintBanner }, resource, vertical: { disabledItem: {} } }, ["更便宜去Vendaro购买"]],
])("%j shows the tips %j, however often the trade changes", (skip, tips) => {
  openBar({ skip }).product.update("feTrade", { value: { okText: "好" } });
  expect([...document.querySelectorAll(".extraTip")].map((tip) => tip.textContent)).toEqual(tips);
});

test("action modules that hang hold the bar's taps back for a while only", () => {
  // The clock must be faked before the bar opens, or the release timer would be a real one. The
  // loader stubs never call back, which leaves that timer as the one way out.
  vi.useFakeTimers();
  const ignore = () => {};
  vi.stubGlobal("rozadere", { use: ignore, config: ignore, getScript: ignore });
  const modules = [{ key: "detail-mods/deposit/index", version: "1.2.3", groupId: "action" }];
  const { product } = openBar({ skip: { modules } });
  const isHeld = () => !!valueIn(product, "feTrade")?.buyClick;
  expect(isHeld()).toBe(true);
  vi.advanceTimersByTime(5000);
  expect(isHeld()).toBe(false);
});

test("a favourite that the server knows already is marked, and a start check that comes last doesn't undo that", async () => {
  let resolveCheck = (_: object) => {};
  const request = vi.fn(({ api }): Promise<object> => {
    if (api.endsWith("checkcollect")) return new Promise((resolve) => (resolveCheck = resolve));
    return api.endsWith("addCollect")
      ? Promise.reject({ ret: ["ALREADY_COLLECT::x"] })
      : Promise.resolve({ data: { isFav: "false" } });
  });
  const { toasts } = openBar({}, request);
  await expect.poll(() => request).toHaveBeenCalled();
  find(".addfav")?.click();
  await expect.poll(() => toasts).toEqual(["您已经收藏过了，请不要重复收藏"]);
  resolveCheck({ data: { isFav: false } });
  // Waiting for a timer lets the promise callbacks of the late check run first; otherwise the
  // assertion could pass before they had a chance to undo the mark.
  await new Promise((resolve) => setTimeout(resolve));
  expect(find(".faved")?.textContent).toBe("已收藏");
  // This tap removes the favourite. The stub answers with the string "false", which has to count
  // as not marked.
  find(".addfav")?.click();
  await expect.poll(() => find(".addfav")?.textContent).toBe("收藏");
});
