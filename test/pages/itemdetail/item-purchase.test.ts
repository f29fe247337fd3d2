/*
 * Drives an item's detail page and the order page in a browser with Playwright and compares what a
 * shopper sees with what the server recorded. The tests go through one marketplace object: some
 * read its state for carts, orders or favourites after acting, others plant faults, modules or
 * held responses first, and those must be in place before the page makes the request they affect.
 * Pages come from openPage, or from openSignedIn when an order or a favourite needs a user. Page
 * updates are asynchronous, so many steps first wait for a message, a button or a polled value.
 */
import { createRequire } from "node:module";
import type { Route } from "playwright";
import { expect, test } from "vitest";
import { Carts } from "../../../devserver/services/cart/carts.ts";
import { Favourites } from "../../../devserver/services/item-content/favourites.ts";
import { Catalog } from "../../../devserver/services/items/catalog.ts";
import { orderHost, orderPath } from "../../../devserver/services/items/links.ts";
import { Orders } from "../../../devserver/services/orders/state.ts";
import { mallCartHosts } from "../../../src/shared/settings/mall.ts";
import { eventually, openMarketplace, type PageOptions, requested, touchDrag } from "../../support/index.ts";
import { buttonOf, items, itemUrl, nick, reload, signIn, tap, textOf } from "../../support/item-page.ts";

const { marketplace, newPage, openPage, waitForRecords } = openMarketplace();
const phone: PageOptions = { device: "android", reducedMotion: "reduce" };
const giftBox = "3500175003";

/**
 * Signing in comes before the navigation, so the target page is already loaded as the signed-in
 * user. Options are spread last and win over the phone defaults: { app: "app" } still keeps the
 * android device.
 */
async function openSignedIn(url: string, options?: PageOptions) {
  const page = await newPage({ ...phone, ...options });
  await signIn(page, marketplace);
  await page.goto(url);
  return page;
}

test("from the campaign page: swipe, choose, sign in, and the choice is in the cart and on the order", async () => {
  const campaign = await openPage("http://pages.vendaro.com/act/winter", phone);
  const goods = campaign.locator(`a[href*="${items.oranges}"]`).first();
  // The wait for the new tab starts together with the click; begun afterwards, it could miss the
  // event.
  const [page] = await Promise.all([campaign.context().waitForEvent("page"), goods.click()]);
  await eventually(() => textOf(page, ".gallery .counter")).toBe("1/5");
  await touchDrag(page.locator(".gallery"), { x: -200 });
  await eventually(() => textOf(page, ".gallery .counter")).toBe("2/5");

  // Confirming with nothing chosen must not go through; the page asks for packaging and weight
  // instead.
  await tap(page, "加入购物车", "确定");
  await page.getByText("请选择包装、重量").waitFor();
  await tap(page, "礼盒装");
  expect(page.url()).toContain("&sku_properties=1:101");
  expect(await buttonOf(page, "15斤").isDisabled()).toBe(true);
  await tap(page, "5斤", "增加数量", "增加数量");
  expect(await textOf(page, ".choice-summary")).toBe("¥44.9 库存 36件 已选择: 礼盒装 5斤");
  expect(await page.locator(".choice-summary img").getAttribute("src")).toContain("fruit-box");
  expect(await textOf(page, ".amount .hint")).toBe("每人限购5件");
  // The amount starts at 1 and was raised twice, so 3 × 44.9 = 134.7.
  expect(await textOf(page, ".subtotal")).toBe("共3件，小计¥134.7");
  expect(page.url()).toContain(`&skuId=${giftBox}`);

  // Confirming while signed out leads to the login. Nothing is tapped again after it, so the
  // pending cart request has to resume by itself with the choice and the amount of 3.
  await tap(page, "确定", "登录");
  await page.getByText("加入购物车成功").waitFor();
  await reload(page);
  // No option is chosen after the reload, because the address carries skuId. The amount does start
  // over: one increase gives 2, not 4.
  await tap(page, "立即购买", "增加数量", "确定");
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, ".goods")).toMatch(/礼盒装 5斤 ¥44.90 × 2$/);
  await tap(page, "提交订单");
  await page.getByText("订单已提交").waitFor();

  expect(marketplace.state(Carts).list("暖冬小站")).toEqual([
    { itemId: items.oranges, skuId: giftBox, amount: 3 },
  ]);
  // Stock was 36 and the order took 2, leaving 34. The 3 pieces in the cart reserve nothing, or
  // this would be 31.
  expect([...marketplace.state(Orders).values()]).toMatchObject([
    { amount: 2, variant: { skuId: giftBox, stock: 34 } },
  ]);
  // This tab was opened by the click and not by newPage, so its errors are asked of Playwright
  // itself.
  expect(await page.pageErrors()).toEqual([]);
});

// Each row holds a title, an item, the buttons to tap in order and the text expected on the order
// page. In the first row the instalments add up to 6 × 155.53 = 933.18, while the total stays at
// 893.00.
test.each([
  [
    "services and instalments",
    items.tea,
    ["立即购买", "十五年陈", "竹编礼盒", "手写贺卡", "¥155.53 × 6期", "确定"],
    /手写贺卡 ¥5.00 .*合计 ¥893.00 分期付款 ¥155.53 × 6期/,
  ],
  ["a bundle", items.bundle, ["立即购买", "5斤苹果", "黄心", "确定"], /5斤苹果 \+ 黄心 ¥147.00 × 1/],
  ["a coupon", items.strawberries, ["领券购买"], /优惠券 -¥5.00 .*合计 ¥74.00/],
  ["a marketplace seller", items.coffee, ["立即购买", "手冲", "确定"], /山间咖啡小铺 .*手冲 ¥59.00 × 1/],
  ["a saved address", items.fish, ["配送", "新疆", "立即购买", "确定"], /解放北路 90 号 .*运费 ¥15.00/],
])("the order page shows what was chosen: %s", async (_, itemId, taps, order) => {
  const page = await openSignedIn(itemUrl(itemId));
  for (const name of taps) {
    await tap(page, name);
    // The change of address finishes after the tap. Buying before its message appears could still
    // use the old address and its freight.
    if (name === "新疆") await page.getByText("地址切换成功").waitFor();
  }
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, "main")).toMatch(order);
  expect(page.errors).toEqual([]);
});

test("in the app, cart and order go over the bridge", async () => {
  const page = await openSignedIn(itemUrl(items.oranges, `&skuId=${giftBox}`), { app: "app" });
  await tap(page, "加入购物车", "确定");
  await page.getByText("加入购物车成功").waitFor();
  await tap(page, "立即购买", "增加数量", "确定");
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, ".goods")).toMatch(/礼盒装 5斤 ¥44.90 × 2$/);
  await waitForRecords({ path: "/-/container/log/Page_Detail.addParams" });
  // Exactly one request mentions addbag, and it is the bridge's own; a second, direct web request
  // would make the list longer and fail.
  expect(page.requestedUrls.filter((url) => /addbag/i.test(url))).toEqual([
    expect.stringContaining("/-/container/"),
  ]);
});

test("an item can be bought once an area is chosen that it is delivered to", async () => {
  const page = await openPage(itemUrl(items.cake), phone);
  expect(await buttonOf(page, "立即购买").isDisabled()).toBe(true);
  await page.getByText("更换地址").click();
  await eventually(() => buttonOf(page, "浙江").isDisabled()).toBe(true);
  await tap(page, "江苏");
  await eventually(() => buttonOf(page, "苏州市").isDisabled()).toBe(true);
  // Tapping the chosen province again returns to the list of provinces, so another one can be
  // picked.
  await tap(page, "江苏", "上海", "上海市");
  await eventually(() => buttonOf(page, "崇明区").isDisabled()).toBe(true);
  await tap(page, "徐汇区");
  await page.getByText("地址切换成功").waitFor();
  expect(await textOf(page, "main .deliveryTo")).toBe("至 上海 上海市 徐汇区");
  expect(await buttonOf(page, "立即购买").isDisabled()).toBe(false);
  // Browsing through provinces and cities costs no request of this kind; there is one for the
  // whole selection.
  expect(requested(page, "detailSelectCity")).toHaveLength(1);
});

test("streets are checked against one list for their district", async () => {
  const page = await openPage(itemUrl(items.cake), phone);
  const street = { name: "街道", level: 4, parent: "310104" };
  const list = { 310104001: street, 310104002: street };
  // Builds a handler that answers in JSONP: the data is wrapped in a call to whatever function the
  // request names in its callback parameter.
  const reply = (data: object) => (route: Route) => {
    const callback = new URL(route.request().url()).searchParams.get("callback");
    return route.fulfill({ contentType: "text/javascript", body: `${callback}(${JSON.stringify(data)})` });
  };
  await page.route(/info\.do\?id=\d{9}/, reply({ list }));
  await page.route(
    /regionId=310104/,
    reply({ isSuccess: true, selectRegionDO: { soldAreas: ["310104001"] } }),
  );
  // Both streets are asked about at the same time, so the second question arrives before the first
  // can have been answered. Promise.all keeps the order of the ids, and only 310104001 is in
  // soldAreas, hence true and then false.
  const ask = `Promise.all(${JSON.stringify(Object.keys(list))}.map((id) => new Promise((done) => app.product.canSoldArea(id, done))))`;
  expect(await page.evaluate(ask)).toEqual([true, false]);
  expect(requested(page, "regionId=")).toHaveLength(1);
});

test("the store chooser's message counts once, and nobody else's", async () => {
  const page = await openPage(itemUrl(items.milk, "&spm=a.b.c.d&keep=1"), phone);
  const chooser = page.locator("#J_ExtraTip a");
  // Opening, closing and reopening the chooser would leave two listeners behind if closing did not
  // remove the first, and one choice would then send two requests.
  await chooser.click();
  await tap(page, "关闭");
  await chooser.click();
  // This message has a storeId but comes from the page itself, not from the chooser's frame. The
  // next one comes from the frame but carries no store. Neither may lead to a request.
  await page.evaluate(() => postMessage({ storeId: "601" }, "*"));
  const stores = page.frameLocator("iframe");
  await stores.locator("body").evaluate(() => parent.postMessage({ type: "height" }, "*"));
  await stores.getByText("文三路店").click();
  await page.getByText("送至文三路店保鲜柜").waitFor();
  // A single request for store 501 shows that 601 was ignored. The page's own keep parameter is
  // passed on, while spm is dropped.
  expect(requested(page, "queryH5Detail")).toEqual([
    expect.stringContaining(
      `?keep=1&itemId=${items.milk}&storeId=501&freezerId=50101&areaId=330106&callback=`,
    ),
  ]);
});

test("Back closes what lies on top, keeps the choice, and then leaves the page", async () => {
  // The strawberries page is visited first to give Back somewhere to go; its coupon button later
  // proves that the item page was really left.
  const page = await openSignedIn(itemUrl(items.strawberries));
  await page.goto(itemUrl(items.oranges));
  const panel = page.locator(".sku-panel");
  const areas = page.getByRole("dialog", { name: "配送区域" });
  // Two layers now lie on the page, the area dialog above the option panel, and each Back may
  // close just one.
  await tap(page, "加入购物车", "礼盒装", "配送");
  await areas.waitFor();
  await page.goBack();
  await areas.waitFor({ state: "hidden" });
  // The weight can complete the gift box's skuId only if the panel stayed open and kept the
  // packaging chosen before.
  await tap(page, "5斤");
  await page.goBack();
  await panel.waitFor({ state: "hidden" });
  await eventually(() => page.url()).toContain(`skuId=${giftBox}`);

  // Closed by a tap, it leaves nothing to go back through; nor does a purchase that was started from it.
  await tap(page, "加入购物车", "关闭", "立即购买", "确定");
  await buttonOf(page, "提交订单").waitFor();
  await page.goBack();
  await buttonOf(page, "立即购买").waitFor();
  await eventually(() => page.evaluate("history.state?.covers ?? 0")).toBe(0);
  await eventually(() => page.url()).toContain(`skuId=${giftBox}`);
  await page.goBack();
  await buttonOf(page, "领券购买").waitFor();
});

const toCart = `location.href = "//${mallCartHosts[0]}/cart/myCart.htm"`;

// Closing the panel also steps back in the history, and such a step can cancel a navigation that
// has just begun. The rows try leaving the page from the cart event, after the closing and before
// it.
test.each([
  [
    "once the item is in the cart",
    `app.on("trade.cart", () => { ${toCart} }); document.querySelector(".ok").click()`,
  ],
  ["after it has closed the panel", `app.sku.hide(); ${toCart}`],
  ["before it closes the panel", `${toCart}; app.sku.hide()`],
])("a module that leaves the page %s gets there", async (_, code) => {
  const page = await openSignedIn(itemUrl(items.oranges, `&skuId=${giftBox}&decision=cart`));
  await buttonOf(page, "确定").waitFor();
  // The delay keeps the navigation pending for half a second, long enough for a competing history
  // step to cancel it.
  marketplace.faults.set("myCart.htm", { delayMs: 500 });
  // The trailing 0 gives evaluate a plain number to return instead of the result of the module's
  // code.
  await page.evaluate(`${code}; 0`);
  await page.waitForURL(/myCart.htm/);
});

test("Back leaves the page after a download too", async () => {
  const page = await openSignedIn(itemUrl(items.strawberries));
  await page.goto(itemUrl(items.oranges));
  await tap(page, "加入购物车");
  // An attachment turns the navigation into a download: the page starts to leave and yet stays, so
  // closing the panel must still clear its history entry.
  const headers = { "content-disposition": "attachment" };
  await page.route("**/manual", (route) => route.fulfill({ headers, body: "…" }));
  await Promise.all([page.waitForEvent("download"), page.evaluate(`location.href = "/manual"; 0`)]);
  await tap(page, "关闭");
  // On a slow machine the page finds out by itself that it stays, and is on its way back then.
  await page.evaluate("new Promise((resolve) => setTimeout(resolve, 500))");
  await page.goBack();
  await buttonOf(page, "领券购买").waitFor();
});

test("on a turned phone the panel's options get most of the screen", async () => {
  const page = await openPage(itemUrl(items.tea), phone);
  await page.setViewportSize({ width: 740, height: 360 });
  await tap(page, "立即购买");
  const options = await page.locator(".sku-panel .body").boundingBox();
  // 240 is two thirds of the 360 pixels of screen height, and the confirm button still has to fit
  // beside the options.
  expect(options?.height).toBeGreaterThan(240);
  expect(await buttonOf(page, "确定").isVisible()).toBe(true);
});

test("an item off the shelf offers others in a drawer", async () => {
  const page = await openPage(itemUrl(items.crabs), phone);
  await eventually(() => page.locator(".intro").count()).toBe(16);
  expect(await buttonOf(page, "已下架").isDisabled()).toBe(true);
  await tap(page, "商品已经下架啦");
  // isVisible answers at once without waiting, so the drawer must already be hidden when tap
  // returns.
  expect(await page.locator(".intros").isVisible()).toBe(false);
  await tap(page, "商品已经下架啦");
  await waitForRecords({ path: "/lumeriadetail.lib.srtv-down-hide" });
});

test("favourite, reviews, recommendations and description; and nothing that an audit objects to", async () => {
  const page = await openSignedIn(itemUrl(items.tea, "&tkext=a b"));
  await tap(page, "收藏");
  await buttonOf(page, "已收藏").waitFor();
  expect([...marketplace.state(Favourites)]).toEqual([`${nick} ${items.tea}`]);
  const [trace] = await waitForRecords({ host: "cps.lumeria.com" });
  expect(trace?.entries).toMatchObject([{ ver: "003", itemid: items.tea, tkext: "a b" }]);

  await tap(page, "查看全部");
  const reviews = page.locator("#s-review-wrapper .review");
  // The polling does the work here: each round scrolls to the last review and a little further,
  // which makes the list load more until all 26 are there.
  await eventually(() =>
    reviews
      .last()
      .scrollIntoViewIfNeeded()
      .then(() => page.mouse.wheel(0, 900))
      .then(() => reviews.count()),
  ).toBe(26);
  await tap(page, "有点贵");
  await eventually(() => reviews.count()).toBe(4);
  await page.goBack();
  await reviews.first().waitFor({ state: "hidden" });

  await tap(page, "第2页");
  await eventually(() => page.locator(".nav .current").getAttribute("aria-label")).toBe("第2页");
  await page.getByRole("link", { name: "详情", exact: true }).click();
  await page.locator(".mui-custommodule-item:not(.unloaded)").waitFor();
  await waitForRecords({ path: "/mlumeriadetail.1.7" });

  // An ES module has no require of its own, so one is created to find the path of the axe script,
  // which is then injected into the page.
  await page.addScriptTag({ path: createRequire(import.meta.url).resolve("axe-core/axe.min.js") });
  // Each violation is reduced to its rule and the first offending element, so a failed comparison
  // shows what to look at.
  const audit =
    "axe.run().then(({ violations }) => violations.map(({ id, nodes }) => id + ' ' + nodes[0].html))";
  expect(await page.evaluate(audit)).toEqual([]);
  // The audit runs again with the option panel open, since its elements were not on show the first
  // time.
  await tap(page, "立即购买", "十年陈");
  expect(await page.evaluate(audit)).toEqual([]);
  expect(page.errors).toEqual([]);
});

test("the rows of promotions and parameters, and the shop's licence, open their sheets", async () => {
  const page = await openPage(itemUrl(items.strawberries), phone);
  for (const [opener, title, content] of [
    ["促销", "优惠", /下单领券再减5元.*优惠券/],
    ["参数", "商品参数", /基本信息.*生产许可证SC\d+/],
    ["店铺资质", "店铺资质", /食品经营许可证/],
  ] as const) {
    await tap(page, opener);
    const sheet = page.getByRole("dialog", { name: title });
    expect(await sheet.textContent()).toMatch(content);
    await tap(page, "完成");
    // The sheet has to be gone before the next round taps an opener that it might cover.
    await sheet.waitFor({ state: "hidden" });
  }
  expect(page.errors).toEqual([]);
});

test("the bar's taps wait for its action modules, which can take them over", async () => {
  const modules = [{ key: "detail-mods/deposit/index", version: "1.2.3", groupId: "action" }];
  marketplace.state(Catalog).get(items.oranges)!.editSkip = (skip) => ({ ...skip, modules });
  // Encoded because the quotes in the JSON would otherwise end the data-config attribute it is
  // placed in.
  const config = encodeURIComponent('{"text":"先付定金"}');
  // The template yields the element that names the module and carries its config; the index module
  // then receives that config and replaces the buy button's text and click handler.
  const files = {
    "index.xtpl": `() => '<div data-mod-action-name="detail-mods/deposit/index" data-config="${config}"></div>'`,
    index: `(element, { text }, app) => {
      app.product.update("feTrade", { load: (now, set) => set({ ...now, buyText: text, buyClick: () => (document.title = text) }) });
    }`,
  };
  for (const [name, code] of Object.entries(files)) {
    marketplace.content.added.set(
      `detail-mods/deposit/1.2.3/${name}.js`,
      `define("detail-mods/deposit/${name}", () => ${code});`,
    );
  }
  // The hold is set before the page opens, and the page is awaited only up to domcontentloaded,
  // because a held script can delay the load event.
  const release = marketplace.faults.hold("deposit/1.2.3/??index.xtpl");
  const page = await openPage(itemUrl(items.oranges), { ...phone, waitUntil: "domcontentloaded" });
  await tap(page, "加入购物车");
  // While the module is held back, the tap is only logged as disabled.
  await eventually(() => page.logs).toContain("禁用点击");
  release();
  await tap(page, "先付定金");
  expect(await page.title()).toBe("先付定金");
  // The module replaced the buy button alone, so the cart button still opens the options.
  await tap(page, "加入购物车", "礼盒装");
});

test("the order page believes nothing", async () => {
  const page = await openSignedIn("about:blank");
  // Each query goes straight into the order page's address, bypassing the checks of the item page,
  // and is paired with the refusal it must produce. A quantity of 6 is just one above the limit of
  // 5.
  const cases = {
    "skuId=1&quantity=1": "请选择有效的商品规格",
    [`skuId=${giftBox}&quantity=1.5`]: "购买数量不正确",
    [`skuId=${giftBox}&quantity=6`]: "该商品每人限购5件",
    "skuId=3500175005&quantity=1": "商品库存不足",
    [`skuId=${giftBox}&quantity=1&service=9|0`]: "所选服务不存在",
  };
  for (const [query, refusal] of Object.entries(cases)) {
    await page.goto(`https://${orderHost}${orderPath}?itemId=${items.oranges}&${query}`);
    expect(await textOf(page, "[role=alert]")).toBe(refusal);
  }
});
