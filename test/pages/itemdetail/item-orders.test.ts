// What the buyer sees is what is ordered, however late a service is, and whatever a link carries.
import type { Route } from "playwright";
import { expect, test } from "vitest";
import type { Fault } from "../../../devserver/server/api.ts";
import { Sessions } from "../../../devserver/services/account/sessions.ts";
import { Carts } from "../../../devserver/services/cart/carts.ts";
import { Catalog } from "../../../devserver/services/items/catalog.ts";
import { Orders } from "../../../devserver/services/orders/state.ts";
import {
  eventually,
  openMarketplace,
  passRobotCheck,
  requested,
  robotCheckOverlay,
  tapBelow,
} from "../../support/index.ts";
import {
  buttonOf,
  items,
  itemUrl,
  nick,
  reload,
  signedInPhone,
  signIn,
  tap,
  textOf,
} from "../../support/item-page.ts";

const opened = openMarketplace();
const { marketplace } = opened;
const open = signedInPhone(opened);
const [familyPack, giftBox] = ["3500175000", "3500175003"];

const cart = () => marketplace.state(Carts).list(nick);
const offerOf = (itemId: string) => marketplace.state(Catalog).get(itemId)!;

const unseenChoices =
  "&serviceId=72%7C0&service=72%7C0&installmentNum=12&installmentPay=true&addressId=9100003";

test.each(["browser", "app"] as const)(
  "a link adds a partner's name, and no service, payment plan or address to an order in the %s",
  async (place) => {
    // Puts every parameter in a second time under its prefixed name: &serviceId= becomes
    // &ex_serviceId=, and so on. Neither way may get into the order.
    const prefixed = unseenChoices.replace(/&/g, "&ex_");
    const url = itemUrl(items.tea, `${unseenChoices}${prefixed}&divisionCode=650100&quantity=3&ex_partner=7`);
    const page = await open(url, { app: place === "app" ? "app" : undefined });
    await tap(page, "加入购物车", "五年陈", "确定");
    // The link says quantity=3, but the buyer never set that amount, so 1 goes into the cart.
    await eventually(cart).toMatchObject([{ amount: 1 }]);
    expect(cart()[0]).not.toHaveProperty("service");
    // Until the panel has gone, the next tap could meet its buttons instead of the page's.
    await page.locator(".sku-panel").waitFor({ state: "hidden" });
    await tap(page, "立即购买", "确定");
    await buttonOf(page, "提交订单").waitFor();
    // The goods' ¥158.00 is also the total, so no service has been added, and the place is 杭州市
    // although the link names another area.
    expect(await textOf(page, "main")).toMatch(
      /浙江 杭州市 .* × 1 商品金额 ¥158.00 运费 ¥0.00 合计 ¥158.00 提交订单$/,
    );
    // The partner is the one thing that passes. The app's address and the browser's carry it in
    // different forms.
    expect(decodeURIComponent(page.url())).toMatch(
      place === "app" ? "&partner=7&" : '"partner":"7","ex_partner":"7"',
    );
  },
);

test("an order waits for the place that the page names; a saved address doesn't outlive it", async () => {
  // Whatever place it is asked about, the service names the buyer's usual address.
  offerOf(items.fish).editSkip = ({ trade, ...skip }) => ({
    ...skip,
    trade: { ...trade, buyParam: { addressId: "9100001" } },
  });
  const page = await open(itemUrl(items.fish));
  // This choice comes with one of the buyer's saved addresses, which the next choice, a bare area,
  // has to replace.
  await tap(page, "配送", "新疆");
  await page.getByText("地址切换成功").waitFor();
  // Holds the answer for the new area, so that the tap on buy falls into the time when the page
  // names a place that it has no prices for yet.
  const release = marketplace.faults.hold("areaId=320500");
  await tap(page, "配送", "选择其他地区", "江苏", "苏州市");
  expect(await textOf(page, "main .deliveryTo")).toContain("苏州市");
  await tap(page, "立即购买", "确定");
  await page.locator(".mui-loading").waitFor();
  // Still on the item page: the order waits for the answer instead of leaving with the old
  // address.
  expect(page.url()).toContain("item.htm");
  release();
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, "main")).toMatch(/江苏 苏州市 .*运费 ¥0.00/);
});

test.each(["from the start", "in another tab", "for the cart"])(
  "an area that was chosen without an address is where the orders go, with a buyer who has signed in %s",
  async (occasion) => {
    // For places where the buyer has no address, the service names the usual one.
    offerOf(items.oranges).editSkip = ({ trade, ...skip }) => ({
      ...skip,
      trade: {
        ...trade,
        buyParam: skip.userInfo?.userId
          ? { addressId: skip.delivery?.areaId === "310100" ? "9100002" : "9100001" }
          : {},
      },
    });
    // Opened without the helper that signs the buyer in, because the moment of signing in is what
    // the rows differ in.
    const page = await opened.newPage({ device: "android", reducedMotion: "reduce" });
    await page
      .context()
      .addCookies([{ name: "item_area", value: "310100", domain: ".lumeria.com", path: "/" }]);
    if (occasion === "from the start") await signIn(page, marketplace);
    await page.goto(itemUrl(items.oranges, `&skuId=${giftBox}`));
    expect(await textOf(page, "main .deliveryTo")).toBe("至 上海 上海市");
    await tap(page, "配送", "新疆", "乌鲁木齐市");
    await page.getByText("地址切换成功").waitFor();
    if (occasion === "for the cart") {
      await tap(page, "加入购物车", "确定", "登录");
      await page.getByText("加入购物车成功").waitFor();
    }
    // The second round starts from the page that Back has returned to, so the area has to last
    // beyond one order.
    for (let orders = 0; orders < 2; orders++) {
      if (occasion === "in another tab") {
        await signIn(page, marketplace);
        // The page can't know about a sign-in in another tab. After the reload the service names a
        // usual address, which must not push out the chosen area.
        await reload(page);
      }
      expect(await textOf(page, "main .deliveryTo")).toBe("至 新疆 乌鲁木齐市");
      await tap(page, "立即购买", "确定");
      await buttonOf(page, "提交订单").waitFor();
      expect(await textOf(page, "main")).toMatch(/新疆 乌鲁木齐市 .*运费 ¥15.00/);
      await page.goBack();
    }
  },
);

/**
 * An event made by hand with persisted set looks to the page's listeners like a return from the
 * browser's back/forward cache.
 */
const comeBackToKeptPage = `dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }))`;

test.each([
  ["the browser keeps", comeBackToKeptPage],
  ["the browser keeps for a guest", comeBackToKeptPage],
  ["another tab covers", `document.dispatchEvent(new Event("visibilitychange"))`],
  ["stays in view", `document.querySelector("#s-actionBar-container .buy").click()`],
  [
    "stays in view without any name",
    `document.cookie = "_nk_=;domain=.lumeria.com;path=/;max-age=0";
    document.querySelector("#s-actionBar-container .buy").click()`,
  ],
])(
  "a page that %s while somebody else signs in forgets the address of the one before",
  async (situation, comeBack) => {
    const page = await open(itemUrl(items.fish));
    // Changes both sides: the session decides whom the server sees, and the cookie is the name
    // that the page's scripts can read. The page isn't told of either.
    const signInAs = (name: string) => {
      marketplace.state(Sessions).set("buyer", { nick: name });
      return page.context().addCookies([{ name: "_nk_", value: name, domain: ".lumeria.com", path: "/" }]);
    };
    if (!situation.includes("guest")) await signInAs("ann");
    await page.reload();
    await tap(page, "配送", "新疆");
    await page.getByText("地址切换成功").waitFor();
    // The closed panel's entry in the history is left before the browser could keep the page.
    await page.waitForFunction("!history.state?.covers");
    await signInAs("ben");
    // Set up before the page is woken, since the new document could otherwise arrive before anyone
    // waits for it.
    const isAnew = page.waitForEvent("domcontentloaded");
    await page.evaluate(comeBack);
    await isAnew;
    await tap(page, "立即购买", "确定");
    await buttonOf(page, "提交订单").waitFor();
    // The order has the second buyer's own address, and it still lies in the area that was chosen
    // before. The place may stay; the address of the one before may not.
    expect(await textOf(page, "main")).toMatch(/^\S+ ben 新疆 乌鲁木齐市 天山区 青山食集/);
  },
);

test("a page that loads anew on the way back orders for whoever has signed in since", async () => {
  // Also ties the service's usual address to the buyer, so the order page shows whose data the
  // item page used.
  const signInAs = (name: string, addressId: string) => {
    marketplace.state(Sessions).set("buyer", { nick: name });
    offerOf(items.fish).editSkip = (skip) => ({ ...skip, trade: { ...skip.trade, buyParam: { addressId } } });
  };
  const page = await open(itemUrl(items.tea));
  signInAs("ann", "9100003");
  await page.goto(itemUrl(items.fish));
  // Only a stop on the way: Back from here leads to the fish, the page that was opened for the
  // first buyer.
  await page.goto(itemUrl(items.tea));
  signInAs("ben", "9100002");
  await page.goBack();
  await tap(page, "立即购买", "确定");
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, "main")).toMatch(/^\S+ ben 上海 上海市 徐汇区 衡山路/);
});

test.each([
  ["the buyer's name in another way", "%E5%AE%89", 1],
  ["another name after each load, as an app may", "ben", 2],
])("a page whose own first responses write %s sells", async (_, name, loads) => {
  const page = await opened.newPage({ device: "android" });
  // Runs in every document before the page's own scripts, and so again after each reload. The path
  // check keeps it off the other pages.
  await page.addInitScript((lateName) => {
    if (location.pathname !== "/item.htm") return;
    document.cookie = "_nk_=\\u5b89";
    addEventListener("load", () => {
      document.cookie = `_nk_=${lateName}`;
    });
  }, name);
  await page.goto(itemUrl(items.fish));
  await eventually(() => requested(page, "/item.htm")).toHaveLength(loads);
  await tap(page, "立即购买");
  await buttonOf(page, "确定").waitFor();
  expect(requested(page, "/item.htm")).toHaveLength(loads);
});

test("a session that ends on the open page costs the buyer neither tap nor choice", async () => {
  const page = await open(itemUrl(items.oranges, `&skuId=${giftBox}`));
  await page.evaluate("document.cookie = '_nk_=ann'");
  await page.reload();
  await tap(page, "加入购物车", "增加数量");
  marketplace.state(Sessions).clear();
  // Session and cookies go together, so neither the server nor the page has anything left of the
  // buyer when the tap comes.
  await page.context().clearCookies();
  await tap(page, "确定");
  await page.getByLabel("账号").fill(nick);
  await tap(page, "登录");
  // The amount is 2, from 1 and one step up: what was set in the panel has come through the
  // sign-in.
  await eventually(cart).toMatchObject([{ skuId: giftBox, amount: 2 }]);
});

test("prices that are fetched for another reason are those of the place that was chosen last", async () => {
  const page = await open(itemUrl(items.oranges, `&skuId=${giftBox}&addressId=9100003&querySkip=1`));
  await eventually(() => requested(page, "queryH5Detail")).toHaveLength(1);
  // The address from the link stands only in the page's own URL and isn't passed on to any
  // service.
  expect(requested(page, "addressId=9100003")).toEqual([page.url()]);
  await buttonOf(page, "立即购买").waitFor();
  // The first request hangs, and the second one overtakes it.
  let requests = 0;
  // A route that is neither continued nor answered leaves its request hanging. That happens to the
  // first one; from the second on they go through.
  await page.route(/areaId=650100/, (route) => (++requests > 1 ? route.continue() : undefined));
  // The second call names no place. It has to ask for the one that was just chosen, although no
  // answer for that has come yet.
  await page.evaluate("app.product.changeLocation(650100); app.product.querySkip()");
  await tap(page, "立即购买", "确定");
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, "main")).toMatch(/新疆 乌鲁木齐市 .*运费 ¥15.00/);
});

test("nothing is ordered when the new place can't be had, or changes what the buyer saw", async () => {
  const page = await open(itemUrl(items.oranges, `&skuId=${giftBox}&decision=cart`));
  // Both steps run in one script, so the confirmation surely falls into the time when the answer
  // for the new area is still out.
  const change = (areaId: string) =>
    page.evaluate(`app.product.changeLocation(${areaId}); document.querySelector(".sku-panel .ok").click()`);
  await buttonOf(page, "确定").waitFor();
  marketplace.faults.set("areaId=310100", { response: { status: 500 } });
  await change("310100");
  await page.getByText("地址切换失败").waitFor();

  // From here on the server's price is ¥99, while the buyer has only seen the old one. The answer
  // for the new area brings the difference to light.
  offerOf(items.oranges).variants[3]!.cents = 9900;
  await change("650100");
  await page.getByText("商品信息有变化").waitFor();
  expect(cart()).toEqual([]);
  // By now the new price is on the page, so the same tap counts as agreement and goes through.
  await tap(page, "确定");
  await eventually(cart).toMatchObject([{ skuId: giftBox }]);
});

test("a variant that the new area doesn't sell has no price and can't be bought", async () => {
  // Takes the gift box out of the price list for this one area; the family pack stays, which the
  // end of the test needs.
  offerOf(items.oranges).editSkip = (skip) => {
    if (skip.delivery?.areaId === "650100") delete skip.skuCore?.sku2info?.[giftBox];
    return skip;
  };
  const page = await open(itemUrl(items.oranges, `&skuId=${giftBox}`));
  // With the answer held, the page must already name the new place before it knows whether
  // anything is sold there.
  const release = marketplace.faults.hold("areaId=650100");
  await tap(page, "配送", "新疆", "乌鲁木齐市");
  expect(await textOf(page, "main .deliveryTo")).toBe("至 新疆 乌鲁木齐市");
  release();
  await page.getByText("地址切换成功").waitFor();
  expect(await textOf(page, "main .price-line")).toBe("所选区域暂时缺货");
  await tap(page, "加入购物车");
  expect(await textOf(page, ".choice-summary")).toBe("所选区域暂时缺货 已选择: 礼盒装 5斤");
  // Without a price the subtotal gives only the number of pieces, and not a sum of zero.
  expect(await textOf(page, ".subtotal")).toBe("共1件");
  await tap(page, "确定");
  await eventually(() => textOf(page, ".toast")).toBe("所选区域暂时缺货，请查看其他区域");
  await tap(page, "家庭装", "确定");
  await eventually(cart).toMatchObject([{ skuId: familyPack }]);
});

test("where the item isn't served the page says so, though the server says no more than that", async () => {
  // For this area the answer is cut down to the two flags: no prices, no stock and no delivery
  // data. The page has to work out its wording from that.
  offerOf(items.oranges).editSkip = (skip) =>
    skip.delivery?.areaId === "650100" ? { trade: { buyEnable: false, cartEnable: false } } : skip;
  const page = await open(itemUrl(items.oranges, `&skuId=${giftBox}`));
  const goWhereItIsNotServed = async () => {
    await tap(page, "配送", "新疆", "乌鲁木齐市");
    await page.getByText("地址切换成功").waitFor();
  };
  await goWhereItIsNotServed();
  expect(await textOf(page, "main .deliveryTo")).toBe("至 新疆 乌鲁木齐市");
  expect(await textOf(page, "main .price-line")).toBe("所选区域暂时缺货");
  expect(await buttonOf(page, "立即购买").isDisabled()).toBe(true);
  // The panel, too, leads to another place.
  await tap(page, "选择", "配送", "上海", "上海市", "关闭");
  await eventually(() => textOf(page, "main .price-line")).toContain("¥44.9");
  // The server remembers the area; a page that opens there leads out of it as well.
  await goWhereItIsNotServed();
  // After the reload even the first data of the page is this bare answer, so the way to another
  // area must not depend on anything that was loaded earlier.
  await reload(page);
  await tap(page, "配送", "上海", "上海市");
  await eventually(() => textOf(page, "main .price-line")).toContain("¥44.9");
  await tap(page, "立即购买");
});

test("a change of area that is refused leaves price and buttons alone, and says that it failed", async () => {
  const page = await open(itemUrl(items.oranges, `&skuId=${giftBox}`));
  // Set after the page has opened, so its first prices are real. The refusal itself is a proper
  // JSONP answer that arrives in time; only its ret says that it failed.
  await page.route(/queryH5Detail/, (route: Route) => {
    const callback = new URL(route.request().url()).searchParams.get("callback");
    const refusal = '{ "ret": ["FAIL_SYS_TRAFFIC_LIMIT::访问的人太多了"], "data": {} }';
    return route.fulfill({ contentType: "text/javascript", body: `${callback}(${refusal})` });
  });
  await tap(page, "配送", "新疆", "乌鲁木齐市");
  await page.getByText("地址切换失败").waitFor();
  // The page goes back to the place that its prices belong to, and the cart works as before.
  expect(await textOf(page, "main .deliveryTo")).toBe("至 浙江 杭州市");
  expect(await textOf(page, "main .price-line")).toContain("¥44.9");
  await tap(page, "加入购物车", "确定");
  await eventually(cart).toHaveLength(1);
});

test("a tap on the cart shows at once that it works, and sends what was chosen then", async () => {
  // Without user data the page has to ask the gateway who the buyer is. That request is held,
  // which leaves time between the tap and the cart request.
  offerOf(items.oranges).editSkip = ({ userInfo: _, ...skip }) => skip;
  const release = marketplace.faults.hold("gatx.user.getusersimple");
  const page = await open(itemUrl(items.oranges, `&skuId=${giftBox}&decision=cart`));
  const releaseCart = marketplace.faults.hold("gatx.trade.addbag");
  await tap(page, "确定");
  // Read at once and not polled, because the sign has to be there as soon as the tap is done.
  expect(await page.locator(".mui-loading").isVisible()).toBe(true);
  // Changes the choice while the tap is still being worked on. The cart must get the gift box,
  // which was chosen at the moment of the tap.
  await page.evaluate(`app.product.selectSkuId(${familyPack})`);
  release();
  releaseCart();
  await eventually(cart).toMatchObject([{ skuId: giftBox, amount: 1 }]);
});

test.each([
  ["a marketplace seller", items.coffee, "", "手冲"],
  ["a brand's mini-program", items.oranges, `&skuId=${giftBox}&miniapp_source=miniapp_brand`, "5斤"],
])("an order with %s goes where the page says", async (_, item, query, variant) => {
  const page = await open(itemUrl(item, query));
  await tap(page, "配送", "新疆", "乌鲁木齐市");
  await page.getByText("地址切换成功").waitFor();
  await tap(page, "立即购买");
  // The coffee's link names no variant, so it is chosen here; the other row's link already has its
  // SKU.
  if (!query) await tap(page, variant);
  await tap(page, "确定");
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, "main")).toMatch(/新疆 乌鲁木齐市 .*运费 ¥15.00/);
});

test("Back from the order page shows what was ordered, also when the page loads anew", async () => {
  const page = await open(itemUrl(items.tea));
  await tap(page, "立即购买", "五年陈", "竹编礼盒", "增加数量", "¥61.30 × 6期", "确定");
  // Two pieces at ¥158 make ¥316, and the gift packing for ¥36 brings the total to ¥352. The panel
  // must show the same sum after Back.
  const bill = /竹编礼盒 ¥36.00 .*合计 ¥352.00 分期付款 ¥61.30 × 6期/;
  for (let orders = 0; orders < 2; orders++) {
    await buttonOf(page, "提交订单").waitFor();
    expect(await textOf(page, "main")).toMatch(bill);
    await page.goBack();
    await tap(page, "立即购买");
    expect(await textOf(page, ".subtotal")).toBe("共2件，小计¥352");
    await tap(page, "确定");
  }
});

test("the address that was chosen outlasts the order page, a sign-in and a reload", async () => {
  // The server remembers the area, and names the buyer's usual address all the same.
  offerOf(items.fish).editSkip = ({ trade, ...skip }) => ({
    ...skip,
    trade: { ...trade, buyParam: { addressId: "9100001" } },
  });
  const page = await open(itemUrl(items.fish));
  // Places no order, but goes as far as the order page and returns its text. The caller has to go
  // back itself.
  const order = async () => {
    await tap(page, "立即购买", "确定");
    await buttonOf(page, "提交订单").waitFor();
    return textOf(page, "main");
  };
  await tap(page, "配送", "新疆");
  await page.getByText("地址切换成功").waitFor();
  for (let orders = 0; orders < 2; orders++) {
    expect(await order()).toContain("解放北路 90 号");
    await page.goBack();
  }
  // From here the sign-in comes between choice and order; the chosen address has to come through
  // that as well.
  marketplace.state(Sessions).clear();
  await tap(page, "加入购物车", "确定");
  await page.getByLabel("账号").fill(nick);
  await tap(page, "登录");
  await page.getByText("加入购物车成功").waitFor();
  expect(await order()).toContain("解放北路 90 号");
  await page.goBack();
  // Now a bare area takes the place of the saved address, and after the reload the usual address
  // that the service names must not return.
  await tap(page, "配送", "选择其他地区", "江苏", "苏州市");
  await page.getByText("地址切换成功").waitFor();
  await reload(page);
  // Whoever fetches fresh prices gets them for the same place.
  await page.evaluate("new Promise((done) => app.product.querySkip({}, done))");
  expect(await order()).toContain("江苏 苏州市");
});

test("a bundle's choice outlasts the order page too, and reloads with a closed panel", async () => {
  const page = await open(itemUrl(items.bundle));
  await tap(page, "立即购买", "5斤苹果", "黄心", "确定");
  await buttonOf(page, "提交订单").waitFor();
  await page.goBack();
  // Reloads twice, since the first reload might use up what was kept. Only the page's button is
  // awaited, as the panel should stay closed.
  for (let reloads = 0; reloads < 2; reloads++) {
    await reload(page);
    await buttonOf(page, "立即购买").waitFor();
  }
  // Opens the same address as a page of its own. There the panel asks for both choices, so what
  // the first buyer chose isn't handed on with the link.
  const shared = await open(page.url());
  await tap(shared, "立即购买");
  await eventually(() => textOf(shared, ".choice-summary")).toContain("请选择: 规格 果肉");

  await tap(page, "立即购买", "确定");
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, ".goods")).toContain("5斤苹果 + 黄心");
});

test("the choice outlasts the sign-in that a coupon needs", async () => {
  offerOf(items.tea).coupon = { minCents: 5900, offCents: 500 };
  const page = await open(itemUrl(items.tea));
  marketplace.state(Sessions).clear();
  await page.reload();
  // 3 × ¥117.33 comes to ¥351.99, the ¥352 of the subtotal split into three. All four choices are
  // made before the coupon asks for the sign-in.
  await tap(page, "选择", "五年陈", "竹编礼盒", "增加数量", "¥117.33 × 3期", "领券购买");
  await page.getByLabel("账号").fill(nick);
  await tap(page, "登录", "领券购买");
  expect(await textOf(page, ".subtotal")).toBe("共2件，小计¥352");
  await tap(page, "确定");
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, "main")).toMatch(/× 2 .*竹编礼盒 ¥36.00 .* × 3期/);
});

test("a double tap opens the panel, and touches nothing there", async () => {
  const page = await open(itemUrl(items.oranges, `&skuId=${giftBox}`));
  // Measured while the panel is closed, because the second tap lands on the same spot of the
  // screen and not on the same element.
  const { x, y, width, height } = (await buttonOf(page, "加入购物车").boundingBox())!;
  const hit = `document.elementFromPoint(${x + width / 2}, ${y + height / 2})`;
  // The first click opens the panel, the lookup after it forces a layout, and in the next frame
  // the spot is looked up again. If it belonged to the panel by then, the second half of a double
  // tap would press something there.
  const isInPanel = await page.evaluate(`new Promise((done) => {
    ${hit}.click();
    ${hit}; // lays the panel out
    requestAnimationFrame(() => done(!!${hit}.closest(".sku-panel")));
  })`);
  expect(isInPanel).toBe(false);
  // 1 and one step up make 2, so the panel does take taps once the moment of the double tap is
  // over.
  await tap(page, "增加数量", "确定");
  await eventually(cart).toMatchObject([{ amount: 2 }]);
});

test.each(["确定", "关闭"])(
  "a double tap on the panel's %s closes it, and touches nothing below",
  async (name) => {
    const page = await open(itemUrl(items.oranges, `&skuId=${giftBox}`), { clock: "running" });
    await tap(page, "加入购物车");
    const target = buttonOf(page, name);
    const { x, y, width, height } = (await target.boundingBox())!;
    // With the clock standing still, whatever the page guards by time lasts for as long as the
    // test needs.
    await page.clock.pauseAt(60_000);
    await target.click();
    await page.locator(".sku-panel").waitFor({ state: "hidden" });
    expect(await tapBelow(page, x + width / 2, y + height / 2)).toEqual([0, 1]);
  },
);

test("taps that go on where an area was chosen choose nothing in its list", async () => {
  const page = await open(itemUrl(items.fish), { clock: "running" });
  await tap(page, "配送", "选择其他地区");
  const { x, y, width, height } = (await buttonOf(page, "江苏").boundingBox())!;
  await page.clock.pauseAt(60_000);
  await tap(page, "江苏");
  const city = buttonOf(page, "苏州市");
  // A trial click only checks that the button could be clicked. It makes sure that the list of
  // cities is in place before the stray tap comes.
  await city.click({ trial: true });
  // Goes to the spot where the province was, now covered by the new list. The list must still be
  // open afterwards, and after 300 ms on the clock a real tap works.
  await page.mouse.click(x + width / 2, y + height / 2);
  expect(await city.isVisible()).toBe(true);
  await page.clock.runFor(300);
  await city.click();
  await eventually(() => textOf(page, "main .deliveryTo")).toBe("至 江苏 苏州市");
});

test("after Back, the button that had opened the panel opens it again at once", async () => {
  const page = await open(itemUrl(items.oranges), { clock: "running" });
  await tap(page, "选择", "关闭");
  await page.clock.pauseAt(60_000);
  await tap(page, "选择");
  await page.clock.runFor(300);
  await page.goBack();
  await page.locator(".sku-panel").waitFor({ state: "hidden" });
  // The clock hasn't moved since Back, so a guard against double taps that was still running from
  // the opening would swallow this tap.
  await tap(page, "选择");
  await page.locator(".sku-panel").waitFor();
});

test("a key that is held on a button presses it once", async () => {
  const page = await open(itemUrl(items.strawberries), { clock: "running" });
  await buttonOf(page, "加入购物车").focus();
  for (const presses of [1, 2]) {
    // Isn't released until after the second down. A down for a key that is already held counts as
    // a repeat, just as a keyboard sends it.
    await page.keyboard.down("Enter");
    await page.getByText("加入购物车成功").waitFor();
    await page.clock.fastForward(3000);
    await page.keyboard.down("Enter");
    await page.keyboard.up("Enter");
    // One piece more for each time the key is held, although the button has got two key events in
    // each round.
    await eventually(cart).toMatchObject([{ amount: presses }]);
  }
});

test("with the keyboard, the panel leads back to the button that opened it", async () => {
  const page = await open(itemUrl(items.oranges));
  await buttonOf(page, "加入购物车").press("Enter");
  for (const name of ["礼盒装", "5斤", "确定"]) await buttonOf(page, name).press("Enter");
  await eventually(cart).toHaveLength(1);
  // The focus must return once the panel is closed; otherwise the keyboard would have to start
  // from the top of the page.
  await eventually(() => page.locator(":focus").innerText()).toBe("加入购物车");
});

test("a coupon that takes its time to be claimed is on the order", async () => {
  const release = marketplace.faults.hold("multiapplycoupon");
  const page = await open(itemUrl(items.strawberries), { clock: "running" });
  await tap(page, "领券购买");
  await page.locator(".mui-loading").waitFor();
  // Four seconds without an answer must not make the page go on, as the order would then lack the
  // coupon.
  await page.clock.fastForward(4000);
  expect(await page.locator(".mui-loading").isVisible()).toBe(true);
  release();
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, "main")).toMatch(/优惠券 -¥5.00 .*合计 ¥74.00/);
});

const robotCheck: Fault = { refusal: "robotCheck", verification: { action: "captcha" } };

test.each(["gatx.user.getusersimple", "multiapplycoupon"])(
  "a robot check has its time when %s brings it, and the coupon is on the order",
  async (api) => {
    // Without user data the page has to ask who the buyer is before it claims the coupon, which
    // gives the first row a request to stop.
    offerOf(items.strawberries).editSkip = ({ userInfo: _, ...skip }) => skip;
    // The request is held and then gets the robot check, once, so the attempt after the slider
    // goes through.
    const release = marketplace.faults.hold(api, { ...robotCheck, times: 1 });
    const page = await open(itemUrl(items.strawberries), { clock: "running" });
    await tap(page, "领券购买");
    release();
    const check = robotCheckOverlay(page);
    await check.getByRole("slider").waitFor();
    // A buyer may take this long with the slider. The page must not leave for the order page
    // without the coupon meanwhile.
    await page.clock.fastForward(5000);
    await passRobotCheck(check);
    await buttonOf(page, "提交订单").waitFor();
    expect(await textOf(page, "main")).toMatch(/优惠券 -¥5.00 .*合计 ¥74.00/);
  },
);

test.each(["fails", "is stopped by a robot check that the buyer closes"])(
  "a sign-in check that %s sends nobody to the sign-in",
  async (outcome) => {
    offerOf(items.strawberries).editSkip = ({ userInfo: _, ...skip }) => skip;
    const fault = outcome === "fails" ? { response: { status: 500 } } : robotCheck;
    // Here the fault has no limit, so every further check of the sign-in gets the same outcome.
    const release = marketplace.faults.hold("gatx.user.getusersimple", fault);
    const page = await open(itemUrl(items.strawberries), { clock: "running" });
    await tap(page, "领券购买");
    release();
    if (outcome !== "fails") {
      await robotCheckOverlay(page).getByRole("slider").waitFor();
      await page.clock.fastForward(3000);
      await buttonOf(page, "关闭").click();
    }
    // Skips the time for which the page may still wait for the check. It then has to go on to the
    // order, with the coupon claimed all the same.
    await page.clock.fastForward(3000);
    await buttonOf(page, "提交订单").waitFor();
    expect(await textOf(page, "main")).toMatch(/优惠券 -¥5.00 .*合计 ¥74.00/);
  },
);

test("an order that the robot check stops is placed once, after the slider", async () => {
  const page = await open(itemUrl(items.tea));
  await tap(page, "立即购买", "五年陈", "确定");
  await buttonOf(page, "提交订单").waitFor();
  // Set only once the order page is there, so the check meets the sending of the order and not the
  // loading of the page.
  marketplace.faults.set("/order/confirm", { verification: { action: "captcha" } });
  await tap(page, "提交订单");
  await passRobotCheck(page);
  await page.getByText("订单号").waitFor();
  const sent = page.requestedUrls.filter((url) => url.includes("/order/placed"));
  expect(sent).toHaveLength(1);
  // The page's requests and the server's orders are counted separately: one address requested, one
  // order kept.
  expect(marketplace.state(Orders).size).toBe(1);
});
