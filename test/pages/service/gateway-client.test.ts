/*
 * Tests the gateway client mostly on a bare page that loads little else, by calling it in the page
 * and collecting what its callback receives. Faults on `marketplace` shape what the gateway does.
 * For writes the tests also look into the marketplace's own carts, because what the caller is told
 * and what has happened can differ: a lost response must neither count as a success nor put a
 * second item into the cart. Sessions are placed in the marketplace's state directly and matched
 * by a cookie.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import type { Fault } from "../../../devserver/server/faults.ts";
import { Sessions } from "../../../devserver/services/account/sessions.ts";
import { Carts } from "../../../devserver/services/cart/carts.ts";
import type { GatewayRequestOptions, GatewayRequestParams } from "../../../src/service/api.ts";
import {
  eventually,
  openMarketplace,
  type PageOptions,
  passRobotCheck,
  robotCheckOverlay,
} from "../../support/index.ts";
import { items, itemUrl, nick, signedInPhone, tap } from "../../support/item-page.ts";

const opened = openMarketplace();
const { marketplace, openPage, openBarePage } = opened;
const url = "http://www.vendaro.com/bare";
const gateway = "/h5/gatx.common.gettimestamp";

/**
 * The options are spread last, so a test can replace the address or the scripts as well as add to
 * them.
 */
const openClient = (options?: PageOptions) => openBarePage({ url, scripts: ["gatx"], ...options });

/** Calls the gateway from the page; returns all that the caller's only callback receives. */
const call = (page: Page, params: Partial<GatewayRequestParams> = {}, options: GatewayRequestOptions = {}) =>
  page.evaluate(
    async ({ params, options }) => {
      const received: unknown[] = [];
      // Bound, because `push` handed over on its own would lose its array. The callbacks are set
      // after the caller's options below and so take precedence over any in them.
      const callback = received.push.bind(received);
      const request = window.lib!.gatx!({ api: "gatx.common.getTimestamp", v: "1.0", ...params });
      await request.request({ ...options, successCallback: callback, failureCallback: callback });
      return received;
    },
    { params, options },
  );

const localFailure = (result: string) => ({ ret: [result], retJson: -1 });
const emptyResponse = expect.objectContaining({ ret: [], retType: -1 });
/**
 * Stands in for a JSONP response and calls every callback of that name that is on the page,
 * whatever its number.
 */
const callsWithNull = "for (name of Object.keys(window)) if (/^gatxjsonp/.test(name)) window[name](null)";

test("whatever the gateway responds, the caller is called once, with a failure of the common shape", async () => {
  const page = await openClient();
  for (const [dataType, fault, expected] of [
    ["json", { response: { body: "null" } }, emptyResponse],
    ["json", { response: { body: " " } }, emptyResponse],
    ["json", { response: { body: '{"ret":["SUCC' } }, localFailure("PARSE_JSON_ERROR::解析JSON失败")],
    ["json", { response: { body: "<html>" } }, localFailure("PARSE_JSON_ERROR::解析JSON失败")],
    ["json", { response: { status: 500 } }, localFailure("ABORT::接口异常退出")],
    ["json", { silent: "drop" }, localFailure("ABORT::接口异常退出")],
    ["jsonp", { response: { body: callsWithNull } }, emptyResponse],
    ["jsonp", { response: { status: 500 } }, localFailure("ABORT::接口异常退出")],
    ["jsonp", { silent: "drop" }, localFailure("ABORT::接口异常退出")],
  ] as const) {
    // An empty or `null` body counts as a response without a result, a broken one as a parse
    // error, and an error status or a dropped connection as an abort. The same fault gives the
    // same failure by XHR and by JSONP, apart from what is peculiar to parsing.
    marketplace.faults.set(gateway, fault);
    expect(await call(page, { dataType }), `${dataType} ${JSON.stringify(fault)}`).toEqual([expected]);
  }
  expect(page.errors).toEqual([]);
});

test.each(["json", "jsonp"])("a %s response that comes after the timeout does no harm", async (dataType) => {
  const page = await openClient({ clock: "running" });
  // The hold comes before the call, and the clock moves only after the request is seen, so the
  // timeout is certain to strike while the response is outstanding.
  const release = marketplace.faults.hold(gateway);
  const requested = page.waitForRequest(`**${gateway}/**`);
  const received = call(page, { dataType });
  await requested;
  await page.clock.fastForward(20_000);
  expect(await received).toEqual([localFailure("TIMEOUT::接口超时")]);
  release();
  // A JSONP callback must be gone from `window` in the end, though its response arrived after the
  // caller had been told. With "json" there is none to wait for.
  await eventually(() => page.evaluate(() => "gatxjsonp1" in window)).toBe(false);
  expect(page.errors).toEqual([]);
});

test.each<[string, PageOptions, string, Fault]>([
  ["gateway's response gets lost", {}, "/h5/gatx.trade.addbag", { response: { body: " " } }],
  ["app loses its line", { app: "app" }, "/container/gateway/gatx.trade", { response: { status: 500 } }],
  [
    "payment app does",
    { app: "payment-app" },
    "/container/gateway/gatx.trade",
    { response: { status: 500 } },
  ],
])("one tap puts one into the cart, also when the %s", async (_, options, where, fault) => {
  marketplace.state(Sessions).set("session", { nick: "小王" });
  const page = await openClient(options);
  await page
    .context()
    .addCookies([{ name: "_session_", value: "session", domain: ".vendaro.com", path: "/" }]);
  // Fetches a token first, so that the write below isn't refused for lack of one before it meets
  // the fault.
  await call(page);
  marketplace.faults.set(where, fault);
  const data = { itemId: items.strawberries, quantity: 1, exParams: "{}" };
  const received = await call(page, { api: "gatx.trade.addBag", type: "POST", ecode: 1, data });
  // The caller hears of a failure although the cart has the item. A failed write therefore doesn't
  // mean that nothing was added, and sending it again by itself could make the amount 2.
  expect(received).toMatchObject([{ retType: -1 }]);
  expect(marketplace.state(Carts).list("小王")).toMatchObject([{ amount: 1 }]);
});

test("a robot check, an old token, then a lost response: one in the cart, and the page says that it isn't sure", async () => {
  // Three keys of different length that all fit the same address, so that three faults can wait
  // side by side, each for one request. The first two refuse the write before it counts, so the
  // client may send it again; after the third it can't know, and must not.
  marketplace.faults.set("gatx.trade.addbag/3.1/?", { refusal: "robotCheck", times: 1 });
  marketplace.faults.set("trade.addbag/3.1/?", { refusal: "oldToken", times: 1 });
  marketplace.faults.set("addbag/3.1/?", { response: { status: 500 }, times: 1 });
  const page = await signedInPhone(opened)(itemUrl(items.strawberries));
  await tap(page, "加入购物车");
  await passRobotCheck(robotCheckOverlay(page));
  await page.getByText("请到购物车确认是否已加入").waitFor();
  expect(marketplace.state(Carts).list(nick)).toMatchObject([{ amount: 1 }]);
});

test("writes that wait in two tabs while the token is lost go out again, and each counts once", async () => {
  marketplace.state(Sessions).set("session", { nick: "小王" });
  const page = await openPage("http://www.vendaro.com/service-access");
  const context = page.context();
  await context.addCookies([{ name: "_session_", value: "session", domain: ".vendaro.com", path: "/" }]);
  const tab = await context.newPage();
  await tab.goto(page.url());
  // Both tabs belong to one context and share its cookies. These calls give them a token, which is
  // then taken away under their hands.
  await Promise.all([call(page), call(tab)]);

  // Two refusals for three writes: at least one write has to go out again, and it may be from
  // either tab.
  marketplace.faults.set("/h5/gatx.trade.addbag", { refusal: "oldToken", times: 2 });
  await context.clearCookies({ name: /_m_h5_tk/ });
  const data = { itemId: items.strawberries, quantity: 1, exParams: "{}" };
  const add = (where: Page) => call(where, { api: "gatx.trade.addBag", type: "POST", ecode: 1, data });
  const received = await Promise.all([add(page), add(page), add(tab)]);
  // Three successes alone would not rule out a write that went in twice; the amount of 3 does, and
  // it also shows that none was lost.
  expect(received.flat()).toMatchObject(Array(3).fill({ retType: 0 }));
  expect(marketplace.state(Carts).list("小王")).toMatchObject([{ amount: 3 }]);
});

test("a token cookie that doesn't decode is replaced like any bad one", async () => {
  const page = await openClient();
  await page.context().addCookies([{ name: "_m_h5_c", value: "%E0%A4", domain: ".vendaro.com", path: "/" }]);
  // `mainDomain` sends the request to another site than the page's, while the bad cookie belongs
  // to the page's own domain.
  expect(await call(page, { dataType: "json" }, { mainDomain: "lumeria.com" })).toMatchObject([
    { retType: 0 },
  ]);
});

test("after five refusals the token cookies are gone", async () => {
  const page = await openClient();
  await call(page);
  // Makes sure that the cookie is there to begin with, or its absence at the end would prove
  // nothing.
  expect(await page.evaluate(() => document.cookie)).toContain("_m_h5_tk");
  marketplace.faults.set(gateway, { refusal: "oldToken" });
  expect(await call(page)).toMatchObject([{ retType: 1 }]);
  expect(await page.evaluate(() => document.cookie)).not.toContain("_m_h5_tk");
});

test("a script URL in a flood check is not followed", async () => {
  const page = await openClient();
  const refusal = {
    ret: ["FAIL_SYS_USER_VALIDATE::x"],
    data: { url: "javascript:void(window.wasRun=true)" },
  };
  // Limited to one request, so the call that follows gets an ordinary answer. The caller still
  // receives the refusal itself, with its URL unchanged.
  marketplace.faults.set(gateway, { response: { body: JSON.stringify(refusal) }, times: 1 });
  expect(await call(page, { dataType: "json" }, { AntiFlood: true })).toMatchObject([refusal]);
  // A script URL runs in a later task; by the end of another request it would have.
  await call(page);
  expect(await page.evaluate("window.wasRun")).toBeUndefined();
});

test.each([undefined, "javascript:void 0"])(
  "the module's client redirects to the default limit page when the caller's URL is %s",
  async (limitUrl) => {
    const page = await openBarePage({ url, modules: ["@orvq/mui-gatx/index"] });
    expect(await page.evaluate("modules['@orvq/mui-gatx/index'] === lib.gatx")).toBe(true);
    marketplace.faults.set(gateway, { refusal: "trafficLimit" });
    // Registered before the call, since the redirect can start while the call is still running.
    // Both rows expect the same address: a script URL is treated like no URL at all.
    const redirect = page.waitForRequest(/lmrlimit/);
    // The page may be gone before the call returns.
    await call(page, { LimitFlood: { redirect: true, url: limitUrl } }).catch(() => {});
    expect((await redirect).url()).toBe(
      `https://pages.lumeria.com/wow/act/15995/lmrlimit?http_referer=${url}`,
    );
  },
);
