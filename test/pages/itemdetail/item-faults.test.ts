/*
 * Breaks the documents, services and scripts behind the item page, and checks what the buyer is
 * told and what the server's cart holds afterwards. Faults, sessions and offers are changed on the
 * one marketplace that the pages load from, either before a page opens or between two taps; that
 * moment decides which request is hit. What the page shows is read from its text, while the cart
 * is read from the server, so a false claim of success can't hide. Where a timeout matters, the
 * page gets a clock that can be moved forward. Such a jump has to come after the request has
 * started, or its timer would begin only afterwards.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { type Fault, redirect } from "../../../devserver/server/api.ts";
import { Sessions } from "../../../devserver/services/account/sessions.ts";
import { Carts } from "../../../devserver/services/cart/carts.ts";
import { Catalog } from "../../../devserver/services/items/catalog.ts";
import type { Offer } from "../../../devserver/services/items/offer.ts";
import { mallSignInHost } from "../../../src/shared/settings/account.ts";
import { eventually, inTime, openMarketplace } from "../../support/index.ts";
import { buttonOf, items, itemUrl, nick, signedInPhone, tap, textOf } from "../../support/item-page.ts";

const opened = openMarketplace();
const { marketplace, waitForRecords } = opened;
const open = signedInPhone(opened);
/**
 * The link brings the variant along, so in the panel only 确定 is left to tap.
 */
const chosen = itemUrl(items.oranges, "&skuId=3500175003");
const down: Fault = { response: { status: 500 } };

/** For a request that comes by JSONP. */
const emptyScript = "for (name of Object.keys(window)) if (/^gatxjsonp/.test(name)) window[name](null)";

/**
 * Looks the offer up on each call. What a test assigns to it is what the server uses for its next
 * answer, so a page that is already open keeps the old data until it asks again.
 */
const oranges = () => marketplace.state(Catalog).get(items.oranges)!;
const cart = () => marketplace.state(Carts).list(nick);

test.each<[string, Partial<Offer>, string]>([
  ["no skip data", { editSkip: () => undefined }, "价格和库存暂时无法获取"],
  ["skip data without prices", { editSkip: ({ item }) => ({ item }) }, "价格和库存暂时无法获取"],
  ["neither document", { editSkip: () => undefined, editDetail: () => undefined }, "商品信息暂时无法显示"],
])("with %s the page says so, names no place and sells nothing", async (_, edits, notice) => {
  // Has to come before the page is opened, because the edits shape the documents of its first
  // load.
  Object.assign(oranges(), edits);
  const page = await open(chosen);
  await page.getByText(notice).waitFor();
  expect([
    await buttonOf(page, "加入购物车").isDisabled(),
    await buttonOf(page, "立即购买").isDisabled(),
    await page.locator(".deliveryTo").count(),
  ]).toEqual([true, true, 0]);
  expect(page.errors).toEqual([]);
});

test("without its style sheets the description is there to read", async () => {
  marketplace.faults.set(".css", down);
  const page = await open(chosen);
  await page.locator("#desc").evaluate((description) => description.scrollIntoView());
  await page.locator("#desc h3").first().waitFor();
});

test("without detail data the cart is refused; with a minimum of it, the item can be bought", async () => {
  // An edit that returns undefined stands for a document that is missing altogether.
  oranges().editDetail = () => undefined;
  const page = await open(chosen);
  await tap(page, "加入购物车", "确定");
  await page.getByText("请选择有效的商品规格").waitFor();

  // Replaces the edit from above. The page that is open keeps its lack of data, so the same
  // address is loaded again.
  oranges().editDetail = ({ item, skuBase, trade }) => ({ item, skuBase, trade });
  await page.goto(chosen);
  await tap(page, "立即购买", "确定", "提交订单");
  // Empty for two reasons: the cart refused the first attempt, and buying at once doesn't go
  // through the cart.
  expect([cart(), page.errors]).toEqual([[], []]);
});

test("a SKU that doesn't exist leaves the URL; a typed amount that is corrected is shown before it is sent", async () => {
  // With this decision in the link the panel is open from the start, so the variant can be tapped
  // directly.
  const page = await open(itemUrl(items.oranges, "&skuId=404&decision=cart"));
  await tap(page, "礼盒装", "5斤");
  expect(page.url()).not.toContain("404");
  const field = page.getByLabel("购买数量");
  // Anything below 1 becomes 1, a fraction is cut off, and too much becomes the 5 that can be had.
  // In each round the tap on 确定 only corrects the field; the check after the loop shows that no
  // cart request went out.
  for (const [typed, shown] of [
    ["0", "1"],
    ["-2", "1"],
    ["2.5", "2"],
    ["999999", "5"],
  ] as const) {
    await field.fill(typed);
    await tap(page, "确定");
    expect(await field.inputValue()).toBe(shown);
  }
  expect(page.requestedUrls.join()).not.toMatch(/addbag/i);
  await field.fill("4");
  // 4 × ¥44.90 is ¥179.60, and the subtotal drops the last zero.
  expect(await textOf(page, ".subtotal")).toBe("共4件，小计¥179.6");
  await tap(page, "确定");
  await eventually(cart).toMatchObject([{ amount: 4 }]);
});

test("an amount that another SKU can't have is refused, and one step takes it to the most there is", async () => {
  const page = await open(itemUrl(items.oranges, "&skuId=3500175000&decision=cart"));
  // 50 is typed while the other SKU is chosen. The gift box allows 5, and the page must say so
  // instead of quietly ordering fewer.
  await page.getByLabel("购买数量").fill("50");
  await tap(page, "礼盒装", "确定");
  await page.getByText("当前只可以购买5件商品").waitFor();
  // One step down from 50 leads to 5 and not to 49.
  await tap(page, "减少数量", "确定");
  await eventually(cart).toMatchObject([{ amount: 5 }]);
});

test("a link chooses neither the skip data's item nor its callback", async () => {
  // If the page passed its own query on to the service, the answer would be about the tea, or
  // would call a function named app.
  const page = await open(`${chosen}&querySkip=1&itemId=${items.tea}&callback=app&jsonpcallback=app`);
  await eventually(() => page.logs).toContain("update,skipData");
  await tap(page, "加入购物车", "确定");
  await eventually(cart).toMatchObject([{ itemId: items.oranges }]);
  expect(page.requestedUrls.find((url) => url.includes("queryH5Detail"))).not.toContain("callback=app");
});

test("a change of area that fails says so, and the page names the place that the order will go to", async () => {
  const page = await open(itemUrl(items.fish));
  await tap(page, "配送");
  const before = await textOf(page, "main .deliveryTo");
  // Set only now, so that the page has loaded with good data and just the change of area fails.
  marketplace.faults.set("queryH5Detail", down);
  await tap(page, "选择其他地区", "江苏", "苏州市");
  await page.getByText("地址切换失败").waitFor();
  expect(await textOf(page, "main .deliveryTo")).toBe(before);
});

test("a cart whose session is refused again after the sign-in doesn't go round in circles", async () => {
  const page = await open(chosen);
  // The page's server knows the buyer, and the gateway never does.
  oranges().editSkip = (skip) => ({ ...skip, userInfo: { userId: 1 } });
  // The page goes by the user in its skip data and believes that somebody is signed in, while the
  // gateway finds no session and refuses.
  marketplace.state(Sessions).clear();
  await tap(page, "加入购物车", "确定");
  await buttonOf(page, "登录").waitFor();
  // Comes with the sign-in page as its referrer, as on the way back from there. The page must take
  // the next refusal as final: it stays where it is and shows a message.
  await page.goto(chosen, { referer: page.url() });
  await eventually(() => textOf(page, ".toast")).toMatch(/过期|登录/);
  expect([page.url(), cart()]).toEqual([chosen, []]);
});

test("a cart request that fails never looks like success, and the next one works", async () => {
  // This clock runs by itself and can also be pushed forward, which the timeout of the hanging
  // request below needs.
  const page = await open(chosen, { clock: "running" });
  await tap(page, "加入购物车");
  marketplace.faults.set("gatx.trade.addbag", { silent: "drop" });
  await tap(page, "确定");
  await eventually(() => textOf(page, ".toast")).toMatch(/异常|失败/);
  marketplace.faults.clear();

  // Right after a request that may have been carried out, a tap is the second half of a double tap.
  await page.clock.fastForward(500);
  marketplace.faults.set("gatx.trade.addbag", { silent: "hang" });
  await tap(page, "确定");
  // The jump has to wait for the loading sign. Before that, the request's timeout might not have
  // been started yet.
  await page.locator(".mui-loading").waitFor();
  await page.clock.fastForward(60_000);
  await page.locator(".mui-loading").waitFor({ state: "hidden" });
  expect(await textOf(page, ".toast")).toMatch(/超时|异常|失败/);
  await page.clock.fastForward(500);
  marketplace.faults.clear();

  const variant = oranges().variants[3]!;
  // Only the server knows of this. The page still believes in the old stock, so the refusal has to
  // come back from the cart request.
  variant.stock = 0;
  await tap(page, "确定");
  await page.getByText("商品库存不足").waitFor();
  expect(cart()).toEqual([]);

  variant.stock = 9;
  marketplace.state(Sessions).clear();
  await tap(page, "确定");
  await page.getByLabel("账号").fill(nick);
  await tap(page, "登录");
  // An amount of 1 shows that none of the three failed attempts was carried out or made up for
  // later.
  await eventually(cart).toMatchObject([{ skuId: variant.skuId, amount: 1 }]);
});

// The script without data calls every global whose name starts with gatxjsonp with null, so a
// waiting JSONP callback does run but gets nothing.
test.each<[string, Fault]>([
  ["empty", { response: { body: " " } }],
  ["half", { response: { body: '{"ret":["SUCC' } }],
  ["a web page", { response: { body: "<html>" } }],
  ["a script without data", { response: { body: emptyScript } }],
  ["too late", { silent: "hang" }],
])(
  "a response that is %s: nothing is sent twice, and the page claims no more than it knows",
  async (_, fault) => {
    const page = await open(itemUrl(items.strawberries), { clock: "running" });
    // The addresses are put into lower case, so the name to look for must be given in lower case
    // too.
    const sent = (api: string) => page.requestedUrls.filter((url) => url.toLowerCase().includes(api)).length;
    // The first write has to find out that its token has expired; a refusal is no reason to give up.
    marketplace.faults.set("gatx.trade.addbag", { refusal: "oldToken", times: 1 });
    await tap(page, "加入购物车");
    await page.getByText("加入购物车成功").waitFor();
    expect(cart()).toMatchObject([{ amount: 1 }]);

    marketplace.faults.set("gatx.trade.addbag", fault);
    // Counted after the first success, since the expired token has already cost an extra request.
    // From here on, one tap may add exactly one.
    const before = sent("addbag");
    // Keeps this tap well apart from the first one, so that it counts as a tap of its own.
    await page.clock.fastForward(3000);
    await tap(page, "加入购物车");
    // Only the hanging request needs the clock: the other rows get an answer at once. The loading
    // sign shows that the request is out before twenty seconds are skipped.
    if (fault.silent) {
      await page.locator(".mui-loading").waitFor();
      await page.clock.fastForward(20_000);
    }
    await page.getByText("请到购物车确认是否已加入").waitFor();
    expect(sent("addbag")).toBe(before + 1);

    marketplace.faults.set("fav.addcollect", fault);
    await tap(page, "收藏");
    if (fault.silent) {
      await page.locator(".mui-loading").waitFor();
      await page.clock.fastForward(20_000);
    }
    await page.getByText(/超时|异常|失败/).waitFor();
    marketplace.faults.set("multiapplycoupon", fault);
    await tap(page, "领券购买");
    if (fault.silent) {
      await page.locator(".mui-loading").waitFor();
      await page.clock.fastForward(20_000);
    }
    // The coupon couldn't be confirmed, and the purchase goes on all the same.
    await buttonOf(page, "提交订单").waitFor();
    expect([sent("addcollect"), sent("multiapplycoupon")]).toEqual([1, 1]);
  },
);

test("a buyer who turns back from the sign-in finds nothing in the cart later", async () => {
  const page = await open(chosen);
  marketplace.state(Sessions).clear();
  // Loads the page once more as a guest's, so that it knows from the start that nobody is signed
  // in.
  await page.reload();
  await tap(page, "加入购物车", "确定");
  await buttonOf(page, "登录").waitFor();
  await page.goBack();
  // The favourite needs a sign-in of its own. The cart wish that was given up must not be carried
  // out along with it.
  await tap(page, "收藏", "登录", "收藏");
  await buttonOf(page, "已收藏").waitFor();
  expect(page.requestedUrls.join()).not.toMatch(/addbag/i);
});

test.each<[string, (page: Page) => Promise<unknown>]>([
  ["turns back", (page) => page.goBack()],
  ["opens the item anew", (page) => page.goto(chosen, { referer: "https://www.lumeria.com/" })],
])("nor does one who has signed in elsewhere meanwhile, and %s", async (_, comeBack) => {
  const page = await open(chosen);
  marketplace.state(Sessions).clear();
  await tap(page, "加入购物车", "确定");
  await buttonOf(page, "登录").waitFor();
  // Puts the session back on the server without the page's sign-in, as if it had happened in
  // another tab.
  marketplace.state(Sessions).set("buyer", { nick });
  await comeBack(page);
  await tap(page, "收藏");
  // The favourite proves that the session works, so an empty cart afterwards isn't just due to a
  // buyer who is still a guest.
  await buttonOf(page, "已收藏").waitFor();
  expect(cart()).toEqual([]);
});

test("a guest who has signed in in another tab is led straight back, and finds the item in the cart", async () => {
  // Stands in for a sign-in page that already knows the visitor and sends them back without
  // showing a form.
  marketplace.addRoute({
    host: mallSignInHost,
    path: "/",
    handle: ({ query }) => redirect(query.redirectURL!),
  });
  const page = await open(chosen);
  marketplace.state(Sessions).clear();
  await page.reload();
  // Set after the reload: the page still takes the visitor for a guest and goes to the sign-in,
  // while the server there knows better.
  marketplace.state(Sessions).set("buyer", { nick });
  await tap(page, "加入购物车", "确定");
  await eventually(cart).toHaveLength(1);
});

test("skip data that comes after the choice keeps it, within the new stock; an overtaken response is dropped", async () => {
  const page = await open(itemUrl(items.oranges));
  // Each call returns a function that lets the held request go on, in the order of the list: the
  // first for 新疆, the second for 上海.
  const releases = ["areaId=650100", "areaId=310100"].map((query) => marketplace.faults.hold(query));
  // The requests' timeouts stand still while they are held.
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(60_000);
  await tap(page, "配送", "新疆", "乌鲁木齐市", "配送", "上海", "上海市");
  await tap(page, "加入购物车", "礼盒装", "9斤", "增加数量", "增加数量");
  // The amount stands at 3 by now, 1 and two steps up. With the new stock of 2 it must drop to 2,
  // and 7000 cents must show as ¥70.
  Object.assign(oranges().variants[4]!, { stock: 2, cents: 7000 });
  releases[1]?.();
  await eventually(() => textOf(page, ".choice-summary")).toBe("¥70 库存 2件 已选择: 礼盒装 9斤");
  expect(await page.getByLabel("购买数量").inputValue()).toBe("2");
  // The older answer comes last. Once its script element is gone it has been dealt with, and the
  // place must still be 上海.
  releases[0]?.();
  await eventually(() => page.locator("script[src*='areaId=650100']").count()).toBe(0);
  expect(await textOf(page, ".sku-panel .deliveryTo")).toBe("至 上海 上海市");
});

test.each<[string, Fault]>([
  ["down", down],
  ["hanging", { silent: "hang" }],
])("with every other service %s, the item can be bought", async (_, fault) => {
  const others = [
    "srtv.",
    "desc.",
    "mdskip.",
    "delivery.",
    "assets.vendaro",
    "orvqlog",
    "img.",
    "tallyx",
    "cell-lib",
    "rateweb",
    "mcl.fav",
  ];
  // These are parts of addresses, so one entry can cover a whole host or a single path.
  for (const where of others) marketplace.faults.set(where, fault);
  const page = await open(itemUrl(items.strawberries), { clock: "running" });
  await tap(page, "加入购物车");
  // While the page's first gateway request, the favourite check, hangs, this one waits three seconds for its token.
  await page.getByText("加入购物车成功").waitFor();
  // Far down the page, modules wait for the window's load event, which may take its time.
  if (fault !== down) {
    // Four seconds in, the recommendations are still waiting; after six more, ten in all, they
    // have to come without the load event.
    await page.clock.fastForward(4000);
    expect(await page.getByText("看了又看").count()).toBe(0);
    await page.clock.fastForward(6000);
  }
  await page.getByText("看了又看").waitFor();
  if (fault === down) {
    await page.getByText("很抱歉，找不到相关的商品").waitFor();
    await page.getByText("商品详情加载失败").waitFor();
  }
  await tap(page, "领券购买");
  await buttonOf(page, "提交订单").waitFor();
  expect(page.errors).toEqual([]);
});

test("a content module that throws and one that can't be loaded cost only their own places", async () => {
  marketplace.faults.set("module-review/index.js", down);
  // A number where the page expects something with methods makes the module throw. JSON.parse
  // returns any, which lets the wrong shape past the type checker.
  oranges().editSkip = (skip) => ({ ...skip, price: JSON.parse('{ "shopProm": 5 }') });
  const page = await open(chosen);
  await page.getByText("进入店铺").waitFor();
  // Exactly one error: the module that couldn't be loaded adds none of its own.
  await eventually(() => page.errors).toEqual([expect.stringContaining("is not a function")]);
  await tap(page, "立即购买", "确定", "提交订单");
});

test("a panel that never comes says so, and the next tap tries again", async () => {
  marketplace.faults.set("mods/sku/index.js", { silent: "hang" });
  const page = await open(chosen, { clock: "running" });
  await tap(page, "加入购物车");
  await inTime(page, () => page.getByText("网络不给力").count()).toBe(1);
  // The second tap has to request the panel again; if the page held on to the first attempt, it
  // would hang for good.
  marketplace.faults.clear();
  await tap(page, "加入购物车", "确定");
  await eventually(cart).toHaveLength(1);
});

test("without the program there is a notice; without a network, the service worker's", async () => {
  const page = await open(chosen);
  await waitForRecords({ path: "/lumeriadetail.lib.sw-js-ok" });
  // The empty then keeps the registration object inside the page, since evaluate can only return
  // plain values. The reload must wait for this, as the worker can answer only once it is active.
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
  marketplace.faults.set("/item.htm", { silent: "drop" });
  await page.reload();
  await page.getByText("服务竟然出错了").waitFor();

  marketplace.faults.clear();
  // Now the document arrives and the program doesn't, so the notice has to come from the page
  // itself and not from the service worker.
  marketplace.faults.set("model/index.js", down);
  await (await open(chosen)).getByText("页面没有加载出来").waitFor();
});
