/*
 * Follows a tap on the trade buttons to what leaves the page: a gateway request for the cart, and
 * a submitted form, a call to the app or a new window for an order. `openButtons` makes the page
 * with stubs for the gateway, the app's bridge, form submission and sign-in, and returns them with
 * helpers for tapping and reading. A test taps, often changes the product in between, and compares
 * what the stubs received. `comeBack` adds another module to the same page, which picks up a cart
 * that waited for the sign-in. Where the time between taps or answers decides, the timers are
 * fake.
 */
import { expect, test, vi } from "vitest";
import { makeApp, type Setup, sku2info, valueIn } from "../page-for-tests";
import TradeModule from "./trade-module";

/** The panel's two buttons, with the SKU "redS" chosen. */
function openButtons(setup: Setup = {}) {
  // The default comes before the spread, so a test that passes `chosen: undefined` starts without
  // a chosen SKU.
  const { app, product, toasts } = makeApp({ chosen: {}, ...setup });
  // An empty object counts as success for the cart; tests that need a refusal or a slow answer
  // replace it.
  const request = vi.fn(async (_: any): Promise<object> => ({}));
  const bridge = vi.fn();
  const pushWindow = vi.fn();
  const forms: HTMLFormElement[] = [];
  vi.stubGlobal("lib", { gatx: { request } });
  vi.stubGlobal("Breezel", { isAvailable: true, call: bridge });
  vi.stubGlobal("Orvq", { pushWindow, isLogin() {} });
  // Collects the forms instead of leaving the page. It has to be a `function`, as the form arrives
  // as `this`.
  vi.spyOn(HTMLFormElement.prototype, "submit").mockImplementation(function (this: HTMLFormElement) {
    forms.push(this);
  });
  const login = vi.spyOn(app, "login").mockImplementation(() => {});
  const $el = document.body.appendChild(document.createElement("div"));
  // With the type "sku" a tap goes straight to cart or buy, without asking first whether the panel
  // has to open.
  new TradeModule({ $el, type: "sku" });
  // Clicks the first button of that class, disabled or not. If there is none, nothing happens, and
  // the test notices only by the missing result.
  const tap = (name: string) => $el.querySelector<HTMLElement>(`.${name}`)?.click();
  // Reads the first form only, also after several orders; before any order it gives an empty
  // object.
  const fields = () => Object.fromEntries(new FormData(forms[0]));
  const buttons = () =>
    [...$el.querySelectorAll("[role=button]")].map((each) => `${each.className}: ${each.textContent}`);
  return { product, toasts, request, bridge, pushWindow, forms, login, tap, fields, buttons };
}

/** The page as the sign-in leads back to it. */
function comeBack({ product }: ReturnType<typeof openButtons>, userId: number) {
  vi.spyOn(document, "referrer", "get").mockReturnValue("https://login.lumeria.com/");
  // The buyer is set before the module is made, so that the module starts on a page that is
  // already signed in.
  product.update("userInfo", { value: { userId } });
  new TradeModule({ $el: document.createElement("div") });
}

const open = { buyEnable: true, cartEnable: true };
const tags = (flags: object) => ({ tags: { enable: true, tags: flags } });
const onlyInApps = "buy disabled: 仅支持Vendaroapp和Lumeriaapp中购买";
const group = (pageType: number) => ({ vertical: { pinTuan: { pageType, rightButtonTopText: "拼团" } } });

// The string "false" switches a button off and the number 1 switches it on. A quantity of 0 leaves
// only the store button, while null, an unknown quantity, still sells. The deposit text shows its
// "<b>" as characters, so it isn't read as markup.
test.each<[Setup, string[]]>([
  [
    { skip: { trade: { cartEnable: "false", buyEnable: 1 } } },
    ["cart disabled: 加入购物车", "buy: 立即购买"],
  ],
  [{ chosen: { quantity: 0, enableClick: true } }, ["store: 查看附近有货门店"]],
  [{ chosen: { quantity: null, enableClick: true } }, ["cart: 加入购物车", "buy: 立即购买"]],
  [{ skip: group(2) }, ["cart disabled: 加入购物车", onlyInApps]],
  [{ skip: group(2), userAgent: "OrvqApp(LMR/9)" }, ["cart: 加入购物车", "buy: 拼团"]],
  [{ detail: { jumpUrl: { apis: { h5OnlyAllowInApp: true } } } }, ["cart disabled: 加入购物车", onlyInApps]],
  [
    { skip: { vertical: { presale: { status: 2, depositText: "<b>定金" } } } },
    ["cart: 加入购物车", "buy: 立即购买<b>定金"],
  ],
  [
    { detail: tags({ isCustomizedItem: true }), skip: { vertical: { presale: { status: 1 } } } },
    ["cart disabled: 加入购物车", "buy disabled: 仅支持APP购买"],
  ],
])("%j shows %j", (setup, buttons) => {
  expect(openButtons(setup).buttons()).toEqual(buttons);
});

const customizationUrl = "https://open.lumeria.com/order/wapCustomization.htm";
/** With a service that is chosen, whoever provides it. */
const outside = (isvService: boolean) => ({
  feature: { isvService: true },
  services: { allServices: [{ serviceId: 1, autoSelect: true, isvService }] },
});

// The link tries a service, an instalment count and an address of its own, and none of them
// arrives. Its `a=1` is dropped as well, because the server's cart parameters use that name; the
// `a` in the cart is the server's. Values stay encoded as they came: "%D6%D0" isn't UTF-8 and
// still passes unchanged.
test("the cart counts units and the order pieces; both carry services, instalments and the link's parameters", async () => {
  const { product, request, tap, fields, toasts } = openButtons({
    query:
      "scm=1&ex_pvid=中&frm=cashora&a=1&ex_serviceId=9&installmentNum=12&addressId=3&ybhpss=x&activityId=8&partner=%D6%D0",
    skip: {
      skuCore: { sku2info, skuItem: { unitBuy: 3 } },
      delivery: { areaId: 330100 },
      services: { allServices: [{ serviceId: 4, autoSelect: true }] },
      skuVertical: { installment: { period: [{ count: 3, ratio: "0.1" }] } },
      trade: { ...open, cartParam: { a: "server", extraAttribute: { x: 1 } } },
    },
  });
  // Two units of three pieces each: the cart gets "2", the order 2 × 3 = "6".
  product.setAmount(2);
  product.selectInstallment(3);
  tap("cart");
  // The second tap finds the first request still under way and is dropped, while the buy after it
  // goes through: a running cart request doesn't hold up an order.
  tap("cart");
  tap("buy");
  // The cart's answer comes asynchronously; its message shows that the request is done.
  await expect.poll(() => toasts).toEqual(["加入购物车成功"]);

  const common = {
    installmentPay: true,
    installmentNum: 3,
    installmentRate: 0.1,
    scm: "1",
    pvid: "%E4%B8%AD",
    ex_pvid: "%E4%B8%AD",
    frm: "cashora",
    ybhpss: "x",
    activityId: "8",
    partner: "%D6%D0",
  };
  const { data } = request.mock.calls[0]![0];
  expect(request).toHaveBeenCalledOnce();
  expect(data).toMatchObject({ itemId: "7", skuId: "redS", quantity: "2", piggybacking: "tag:cashora;" });
  // The cart has area and service among its extra parameters, as `divisionId` and `serviceId`, and
  // nested objects travel there as JSON text. The order has them in fields of its own.
  expect(JSON.parse(data.exParams)).toEqual({
    ...common,
    a: "server",
    divisionId: "330100",
    serviceId: "4|0",
    extraAttribute: '{"x":1}',
  });
  expect(fields()).toMatchObject({ itemId: "7", skuId: "redS", quantity: "6", service: "4|0", "x-uid": "5" });
  expect(fields()).toMatchObject({ activityId: "8", divisionCode: "330100" });
  expect(JSON.parse(String(fields().exParams))).toEqual(common);
});

// The message is all that follows the first "::", so a later "::" stays in it, and `ret` may be a
// list or a plain string. After a timeout or a broken connection the cart may have been filled all
// the same, so the buyer is asked to look there. A clear refusal doesn't add that, and an empty
// text falls back to the general message.
test.each([
  [{ ret: ["FAIL::库存不足::了"] }, "库存不足::了"],
  [{ ret: "HY_NO_PERMISSION::无权限" }, "无权限"],
  [{ ret: "HY_FAILED::断网" }, "断网，请到购物车确认是否已加入"],
  [{ ret: ["FAIL_SYS_SERVICE_TIMEOUT::服务超时"] }, "服务超时，请到购物车确认是否已加入"],
  [{ ret: ["FAIL::"] }, "服务异常，请稍后再试"],
  [undefined, "服务异常，请稍后再试"],
  [{ ret: [] }, "服务异常，请到购物车确认是否已加入"],
  [{ ret: ["TIMEOUT::接口超时"], retJson: -1 }, "接口超时，请到购物车确认是否已加入"],
])("a cart that fails with %j says %s", async (failure, message) => {
  const { request, tap, toasts } = openButtons();
  request.mockRejectedValue(failure);
  tap("cart");
  await expect.poll(() => toasts).toEqual([message]);
});

// In the trade configuration `default` goes before a numbered entry; without it, trade type 5
// picks "/5" and not "/2". An order that needs customization goes to the customization page, but a
// chosen service does that only if `isvService` is true for it.
test.each<[Setup, string]>([
  [{}, "//buy.test/order"],
  [{ detail: { trade: { tradeConfig: { default: "/d", 2: "/2" } } } }, "/d"],
  [
    { detail: { trade: { tradeConfig: { 2: "/2", 5: "/5" } } }, skip: { trade: { ...open, tradeType: 5 } } },
    "/5",
  ],
  [{ detail: { ...tags({ isSavingEnergy: true }), jumpUrl: { apis: { savingEnery: "/e" } } } }, "/e"],
  [{ skip: { trade: { ...open, buyNowUrl: "/now" } } }, "/now"],
  [{ skip: { trade: { ...open, buyParam: { customIsv: 1 } } } }, customizationUrl],
  [{ skip: { vertical: { customizationComponent: { autoSelect: true } } } }, customizationUrl],
  [{ skip: outside(true) }, customizationUrl],
  [{ skip: outside(false) }, "//buy.test/order"],
])("the order of %j goes to %s", (setup, url) => {
  const { tap, forms } = openButtons(setup);
  tap("buy");
  // Comparing the whole list also proves that a single form was sent.
  expect(forms.map((form) => form.getAttribute("action"))).toEqual([url]);
});

// The texts are parsed in the test because `JSON.parse` returns `any`, which lets null through
// where the types of the setup have no place for it.
test.each([
  '{ "allServices": null }',
  '{ "allServices": [{ "serviceId": 1 }], "sku2serviceMap": { "redS": null } }',
  '{ "allServices": [{ "uniqueServices": [{}] }], "sku2serviceMap": { "redS": [{ "serviceSkuPrices": null }] } }',
])("the services %s don't stop a buy", (services) => {
  const { tap, forms } = openButtons({ skip: { services: JSON.parse(services) } });
  tap("buy");
  expect(forms).toHaveLength(1);
});

test("a credit buy has its own OK text and order page, until the buyer gives it up", () => {
  // The panel that the URL opens would come during another test.
  vi.useFakeTimers();
  // The pattern is selected from the start and the URL says "decision=buy", so both conditions for
  // a credit buy hold before the first tap.
  const credit = { selected: true, bizId: 1, okBtnText: "信用购", buyUrl: "/credit", buyParams: { plan: 2 } };
  const { product, tap, forms, fields } = openButtons({
    query: "decision=buy",
    skip: { feature: { creditBuy: true }, skuCore: { skuBuy: { buyPattern: { type: [credit] } } } },
  });
  tap("buy");
  expect(valueIn(product, "feTrade")?.okText).toBe("信用购");
  expect(JSON.parse(String(fields().exParams))).toMatchObject({ plan: 2 });
  // Without a `bizId` the buy is no longer on credit: the OK text and the order URL are set back
  // to null, and the second order goes to the usual page.
  product.update("selectedBuyPattern", { value: {} });
  tap("buy");
  expect(forms.map((form) => form.getAttribute("action"))).toEqual(["/credit", "//buy.test/order"]);
});

test.each([undefined, "javascript:alert(1)"])(
  "the order URL %j ends in a message, not in a submission",
  (buyNowUrl) => {
    // The empty trade record takes away the usual order page, so nothing is left to fall back on
    // when `buyNowUrl` is missing or can't be used.
    const { tap, forms, toasts } = openButtons({
      detail: { trade: {} },
      skip: { trade: { ...open, buyNowUrl } },
    });
    tap("buy");
    expect([forms, toasts]).toEqual([[], ["服务异常，请稍后再试"]]);
  },
);

test("the order URL's query travels in fields; values can't change the form; the 3.0 mode decodes entities", () => {
  // Each entry is a trap: the note would break out of an attribute if the form were built as text,
  // and a field named `submit` hides the form's own method of that name. A `customIsv` of 0 must
  // not be sent.
  const buyParam = { note: '"><b>&amp;', submit: "x", customIsv: 0, gravimoParams: "liveId%40" };
  // `spm` has no value and is left out, while "a%2Fb" reaches its field decoded, as "a/b".
  const trade = { ...open, buyParam, buyNowUrl: "/order?buyNow=true&spm&to=a%2Fb" };
  const { tap, fields } = openButtons({ detail: tags({ useTrade30: true }), skip: { trade } });
  tap("buy");
  expect(fields()).toMatchObject({
    enc: "™",
    buyNow: "true",
    to: "a/b",
    note: '"><b>&',
    gravimoParams: "liveId@",
  });
  expect(Object.keys(fields()).filter((name) => /spm|customIsv/.test(name))).toEqual([]);
});

test("in the embedded flow the app confirms the order, with its SKU sheet as the second try", () => {
  const { tap, bridge, forms } = openButtons({
    scene: "miniBuy",
    skip: outside(false),
    query: "ex_scm=1&pvid=2&ex_quantity=9&ex_skuId=blueS&ex_installmentNum=12",
  });
  // Only the first plugin fails, so each of the two steps shows its second try. The parameters
  // have to be handed over before the confirmation is asked for.
  bridge.mockImplementation(
    (plugin, _method, _params, _onSuccess, onFailure) => plugin === "Page_Detail" && onFailure(),
  );
  tap("buy");
  expect(bridge.mock.calls.map(([plugin, method]) => `${plugin}.${method}`)).toEqual([
    "Page_Detail.addParams",
    "Page_Sku.addParams",
    "Page_Detail.doConfirm",
    "Page_Sku.doConfirm",
  ]);
  const order = bridge.mock.calls[0]![2];
  // In this flow only prefixed names count: `ex_scm` arrives as `scm`, and the plain `pvid`
  // doesn't. There is no `exParams`, since the extra parameters have joined the order's own
  // fields.
  expect([order.scm, order.pvid, order.installmentNum, order.exParams, order.forceBuyNow, forms]).toEqual([
    "1",
    undefined,
    undefined,
    undefined,
    true,
    [],
  ]);
  // The link's `ex_quantity=9` and `ex_skuId=blueS` change nothing: SKU and quantity stay those of
  // the page.
  expect(order).toMatchObject({ skuId: "redS", quantity: 1, serviceId: "1|0" });
});

test.each([
  ["/order?buyNow=true", [{ itemId: "7", skuId: "redS", buyNow: "true" }], []],
  ["javascript:void 0", [], ["服务异常，请稍后再试"]],
])("an app that can't confirm the order leaves it to the order page at %j", (buyNowUrl, orders, messages) => {
  const { product, tap, bridge, forms, toasts } = openButtons({ scene: "miniBuy" });
  product.update("feTrade", { value: { buyNowUrl } });
  // Both plugins fail here, and calls without a failure callback are tolerated.
  bridge.mockImplementation((_plugin, _method, _params, _onSuccess, onFailure) => onFailure?.());
  tap("buy");
  // The lists have to be of equal length, so an empty one means that no form was sent.
  expect(forms.map((form) => Object.fromEntries(new FormData(form)))).toMatchObject(orders);
  expect(toasts).toEqual(messages);
});

test("an embedded order that skips the app opens a window with one query, or else submits the form", () => {
  const { product, tap, pushWindow, forms } = openButtons({ scene: "miniBuy" });
  product.update("feTrade", { value: { skipNativeTrade: true, buyNowUrl: "/order?buyNow=true" } });
  // The window reports an error at once, which is what makes the form the next way out.
  pushWindow.mockImplementation((_, callback) => callback({ errorCode: 3 }));
  tap("buy");
  // "[^?]*" allows no second question mark: the query of the order URL is joined to the parameters
  // with "&" and comes last.
  expect(pushWindow.mock.calls[0]![0]).toMatch(/^\/order\?itemId=7&[^?]*&buyNow=true$/);
  expect(forms).toHaveLength(1);
});

test.each([
  ["post", { etm: "post", etShopId: "", etShopName: "" }],
  ["shop", { etm: "shop", etShopId: 3, etShopName: "文三路店" }],
])("an order by %s goes to %j", (etm, place) => {
  const { product, tap, forms, fields } = openButtons({
    skip: { trade: { ...open, buyNowUrl: "/now", buyParam: { buyParam: "x" } } },
  });
  product.update("etm", { value: etm });
  // The shop is set in both cases, so the order by post shows that a shop chosen earlier is
  // emptied. By post the order also passes over `buyNowUrl`, and `buyParam` travels under the name
  // `buyParamEtm`.
  product.update("etParams", { value: { etShopId: 3, etShopName: "文三路店" } });
  tap("buy");
  expect(JSON.parse(String(fields().exParams))).toEqual(place);
  const isByPost = etm === "post";
  expect(forms[0]?.getAttribute("action")).toBe(isByPost ? "//buy.test/order" : "/now");
  expect(fields()).toHaveProperty(isByPost ? "buyParamEtm" : "buyParam", "x");
});

// The name `from` is given by the item's data, the server and a module, to show who wins. Among
// the order's fields it is the module; among the extra parameters it is the server, because the
// module puts its `from` only into `buyParams`.
test("what the server and the page's modules add reaches cart and order", async () => {
  const skuPattern = { type: [{ selected: true, buyUrl: "/pattern", buyParams: { pattern: 1 } }] };
  const { product, request, tap, fields } = openButtons({
    detail: {
      trade: {
        tradeConfig: { 2: "/2" },
        tradeParams: { detail: 1, from: "detail" },
        useNativeTrade: true,
        adaptedTradeParams: { module: "adapted" },
      },
    },
    skip: {
      skuCore: { sku2info, skuBuy: { skuPattern } },
      services: { allServices: [{ serviceId: 4, autoSelect: true }] },
      delivery: { areaId: 330100 },
      trade: {
        ...open,
        buyParam: { buy: 1, from: "server", addressId: 3 },
        cartParam: { cart: 1, from: "server" },
      },
    },
  });
  // The value of `module` differs between the two, so a mix-up of cart and order would show.
  // `adaptedTradeParams` repeats the order's value under a second name: `module: 1` also gives
  // `adapted: 1`.
  const byModule = { buyParams: { from: "module" }, buyExParams: { module: 1 }, cartExParams: { module: 2 } };
  product.update("feTrade", { value: byModule });
  tap("cart");
  tap("buy");
  await expect.poll(() => request).toHaveBeenCalledOnce();
  const common = { detail: 1, pattern: 1, addressId: "3", from: "server" };
  const { exParams } = request.mock.calls[0]![0].data;
  expect(JSON.parse(exParams)).toMatchObject({ ...common, cart: 1, module: 2, divisionId: "330100" });
  expect(fields()).toMatchObject({ from: "module", buy: "1", divisionCode: "330100", serviceId: "4|0" });
  expect(JSON.parse(String(fields().exParams))).toMatchObject({ ...common, buy: 1, module: 1, adapted: 1 });
});

// A user id of 0 means signed out. In the group-buy channel the sign-in comes before the order;
// elsewhere the order is sent without it.
test.each([
  [{ group: 1 }, 1, 0],
  [{}, 0, 1],
])("a signed-out buyer in the group-buy channel %j: sign-ins %i, orders %i", (vqdz, signIns, orders) => {
  const { tap, forms, login } = openButtons({ skip: { userInfo: { userId: 0 }, vertical: { vqdz } } });
  tap("buy");
  expect([login.mock.calls.length, forms.length]).toEqual([signIns, orders]);
});

test("a cart that had to wait for the sign-in is sent on return, unless a module takes it", async () => {
  const page = openButtons({ skip: { userInfo: { userId: 0 } } });
  const { product, request, tap, login, toasts } = page;
  product.setAmount(2);
  tap("cart");
  // Changed after the tap on purpose: the waiting cart keeps its own amount of 2, and the return
  // puts that amount back on the page.
  product.setAmount(1);
  comeBack(page, 5);
  expect(valueIn(product, "amount")).toBe(2);
  await expect.poll(() => request.mock.calls.map(([{ data }]) => data)).toMatchObject([{ quantity: "2" }]);
  await expect.poll(() => toasts).toEqual(["加入购物车成功"]);
  // Comes right after the success and asks for the same thing, so it counts as half of a double
  // tap and sends nothing.
  tap("cart");
  expect(request).toHaveBeenCalledOnce();

  product.update("userInfo", { value: { userId: 0 } });
  // With `cartFun` set, the sign-in is still asked for, making two in all, but the return sends no
  // second request: the module has taken it over.
  product.update("feTrade", { value: { cartFun: () => {} } });
  tap("cart");
  comeBack(page, 5);
  expect([login.mock.calls.length, request.mock.calls.length]).toEqual([2, 1]);
});

// An address belongs to the buyer who chose it. If buyer 6 signs in instead of buyer 5, it is
// dropped both among the extra parameters and beside them; the area stays, as it names no one's
// address.
test.each([
  [5, { addressId: "8", divisionId: "310100" }],
  [6, { divisionId: "310100" }],
])("with buyer 5's session over, a cart that buyer %i signs in for has %j", async (userId, exParams) => {
  const trade = { ...open, outerCartParam: { addressId: 8 } };
  const page = openButtons({ scene: "live", skip: { trade } });
  const { product, request, tap, login } = page;
  product.update("addressId", { value: "8" });
  product.update("areaId", { value: "310100" });
  // Only the first request is refused, so the one sent after the sign-in succeeds.
  request.mockRejectedValueOnce({ ret: ["FAIL_SYS_SESSION_EXPIRED::"] });
  tap("cart");
  await expect.poll(() => login.mock.calls.length).toBe(1);
  comeBack(page, userId);
  await expect.poll(() => request.mock.calls.length).toBe(2);
  const { data } = request.mock.lastCall![0];
  expect([JSON.parse(data.exParams), "addressId" in data]).toEqual([exParams, userId === 5]);
  // The gateway must not get a `buyer` field with the request that is sent again.
  expect(data).not.toHaveProperty("buyer");
});

test("what is chosen while coupons are claimed isn't ordered, and a second tap claims nothing more", async () => {
  const { product, request, tap, forms, fields } = openButtons({ chosen: { itemApplyParams: "[]" } });
  // Holds the promise's `resolve`, so the test itself decides when the claim is answered.
  let finish = (_: object) => {};
  request.mockReturnValue(new Promise((resolve) => (finish = resolve)));
  tap("buy");
  tap("buy");
  // SKU and amount change while the claim is open. The order was fixed at the first tap, so it
  // still has "redS" and a quantity of 1.
  product.selectSkuId("blueS");
  product.setAmount(3);
  finish({});
  await expect.poll(() => forms).toHaveLength(1);
  expect(fields()).toMatchObject({ skuId: "redS", quantity: "1" });
  expect(request).toHaveBeenCalledOnce();
});

test("what is still to be chosen is asked for before coupons are claimed", async () => {
  // The entry 0 applies while no SKU is chosen. Giving it coupons to claim proves that the missing
  // choice stops the buy before the claim.
  const inventories = { ...sku2info, 0: { ...sku2info[0], itemApplyParams: "[]" } };
  const { product, request, tap, forms, toasts } = openButtons({
    chosen: undefined,
    skip: { skuCore: { sku2info: inventories } },
  });
  request.mockReturnValue(new Promise(() => {}));
  tap("buy");
  // Choosing afterwards doesn't revive the earlier tap: there is still neither a claim nor an
  // order.
  product.selectSkuId("redS");
  expect([toasts, request.mock.calls, forms]).toEqual([["请选择颜色、尺码"], [], []]);
});

test("the chosen address is the order's, whatever the server repeats or leaves out", async () => {
  const usual = { addressId: 5 };
  const trade = { ...open, buyParam: usual, cartParam: usual, outerCartParam: usual };
  const delivery = { areaId: 310100 };
  const { product, request, tap, fields } = openButtons({ scene: "live", skip: { trade, delivery } });
  // The answer repeats the usual address 5 in the trade record and says nothing of the address 8
  // that was asked for. The buyer's 8 has to survive both.
  const value = JSON.stringify({ skuCore: { sku2info }, userInfo: { userId: 5 }, trade });
  request.mockResolvedValue({ data: { ModuleDatas: { apiStack: { value } } } });
  // Taps only after the new data has been taken in; earlier, the order would still be for the old
  // address.
  await new Promise<void>((resolve) => product.querySkip({ areaId: 310100, addressId: 8 }, resolve));
  tap("cart");
  tap("buy");
  const { data } = request.mock.lastCall![0];
  expect(JSON.parse(data.exParams)).toEqual({ addressId: "8", divisionId: "310100" });
  // The server's address beside the extra parameters is left out, as it would contradict the
  // chosen one.
  expect(data).not.toHaveProperty("addressId");
  expect(fields()).toMatchObject({ addressId: "8", divisionCode: "310100", exParams: '{"addressId":"8"}' });
});

test("null in the skip data hides neither the item nor its variants", () => {
  // Null in the later document must not replace what the item's first document says, so id and SKU
  // are still found.
  const { tap, fields } = openButtons({
    skip: JSON.parse('{ "item": { "itemId": null }, "skuBase": { "props": null, "skus": null } }'),
  });
  tap("buy");
  expect(fields()).toMatchObject({ itemId: "7", skuId: "redS" });
});

test("gaps in the lists of the documents don't stop a buy", () => {
  // The reviver sees inner values first and puts null at the head of each list, however deep. Code
  // that takes the first entry without looking at it would fail.
  const withGaps = <Data>(data: Data): Data =>
    JSON.parse(JSON.stringify(data), (_, part) => (Array.isArray(part) ? [null, ...part] : part));
  const { tap, fields } = openButtons({
    detail: withGaps({
      skuBase: {
        props: [{ pid: 1, name: "颜色", values: [{ vid: 2, name: "红" }] }],
        skus: [{ skuId: "redS", propPath: "1:2" }],
      },
      modules: { enable: true, modules: [{ key: "detail-mods/a/index" }] },
    }),
    skip: withGaps({
      services: { allServices: [{ serviceId: 4, uniqueServices: [{ uniqueId: 1, autoSelect: true }] }] },
      skuVertical: { installment: { period: [{ count: 3 }] } },
      skuCore: { sku2info, skuBuy: { buyPattern: { type: [{ selected: true }] } } },
    }),
  });
  tap("buy");
  expect(fields()).toMatchObject({ skuId: "redS", service: "4|1" });
});

const paidService = { allServices: [{ serviceId: 4, autoSelect: true, price: 100 }] };

const withoutSkus = { skuBase: {} };

// Without SKUs there is usually nothing to decide: a preselected paid service and units of three
// pieces don't open the panel. The `showSku` flag, an appointment URL and certain tags do, even
// then. With SKUs, the bundle tag alone turns the answer to false.
test.each<[Setup, boolean]>([
  [{}, true],
  [{ detail: tags({ isNABundleItem: true }) }, false],
  [{ detail: withoutSkus, skip: { services: paidService, skuCore: { skuItem: { unitBuy: 3 } } } }, false],
  [{ detail: withoutSkus, skip: { feature: { showSku: true } } }, true],
  [{ detail: { ...withoutSkus, jumpUrl: { apis: { appointUrl: "/appoint" } } } }, true],
  [{ detail: { ...withoutSkus, ...tags({ isContractPhoneItem: true }) } }, true],
  [{ detail: { ...withoutSkus, ...tags({ isCarCascade: true }) } }, true],
  [{ detail: { ...withoutSkus, ...tags({ isZhengChe: true }) } }, true],
])("with %j the buyer has something to decide in the SKU panel: %j", (setup, expected) => {
  const { product } = openButtons({ ...setup, chosen: undefined });
  product.setAmount(2);
  const callback = vi.fn();
  product.needDecision(callback);
  // One call with one argument: the answer must not be given twice, since each would open the
  // panel or send an order.
  expect(callback.mock.calls).toEqual([[expected]]);
});

test("a sign-in check that hangs doesn't stop a buy; a coupon claim has all the time that the gateway gives it", async () => {
  vi.useFakeTimers();
  const skip = { userInfo: undefined };
  const { request, tap, forms, login } = openButtons({ chosen: { itemApplyParams: "[]" }, skip });
  let finish = (_: object) => {};
  request.mockReturnValue(new Promise((resolve) => (finish = resolve)));
  tap("buy");
  // Before the first wait nothing is claimed, because the sign-in check is still open; after 3
  // seconds it is given up and the claim is sent. 19 seconds later the claim is still awaited and
  // no order has gone out.
  for (const [claims, waitMs] of [
    [0, 3000],
    [1, 19_000],
  ] as const) {
    expect(document.querySelector<HTMLElement>(".mui-loading")?.hidden).toBe(false);
    expect([request.mock.calls.length, forms]).toEqual([claims, []]);
    await vi.advanceTimersByTimeAsync(waitMs);
  }
  expect(forms).toEqual([]);
  finish({});
  // Advancing by 0 ms lets the pending promises run, so the order follows the claim's answer.
  await vi.advanceTimersByTimeAsync(0);
  expect([forms.length, login.mock.calls]).toEqual([1, []]);
});

// The shop type "C" selects the second way of sending the order.
test.each<["_submitForm" | "_hrefForm", Setup]>([
  ["_submitForm", {}],
  ["_hrefForm", { detail: { seller: { shopType: "C" } } }],
])("a buy ends in %s of the module that was made last, which others may replace", (name, setup) => {
  const { product, tap, forms } = openButtons(setup);
  product.update("etm", { value: "post" });
  // The tap is on the first module's button, yet the step is looked up on this later one, where a
  // replacement takes effect.
  const last = new TradeModule({ $el: document.createElement("div"), type: "sku" });
  const step = vi.spyOn(last, name).mockImplementation(() => {});
  tap("buy");
  const values = (["detailData", "skipData", "trade", "feTrade", "tags"] as const).map((each) =>
    valueIn(product, each),
  );
  const params = expect.objectContaining({
    skuId: "redS",
    exParams: '{"etm":"post","etShopId":"","etShopName":""}',
  });
  // The positions of the arguments are a contract with those who replace the step, so the whole
  // call is compared, including the empty values at its end.
  expect(step.mock.calls).toEqual([["lumeria", params, ...values, "post", {}, { userId: 5 }, ""]]);
  expect(forms).toEqual([]);
});

test("an embedded order goes to the app through the module, too", () => {
  const { tap, bridge } = openButtons({ scene: "miniBuy" });
  const last = new TradeModule({ $el: document.createElement("div"), type: "sku" });
  const handOver = vi.spyOn(last, "buyInNative").mockImplementation(() => {});
  tap("buy");
  expect(handOver.mock.calls[0]?.[0]).toMatchObject({ skuId: "redS" });
  // The replaced method is the only way to the app here; a call to the bridge would mean that the
  // module had been passed over.
  expect(bridge).not.toHaveBeenCalled();
});

test("where the sign-in check hangs, a coupon that is refused for want of a session leads to the sign-in", async () => {
  vi.useFakeTimers();
  const skip = { userInfo: undefined };
  const { request, tap, forms, login } = openButtons({ chosen: { itemApplyParams: "[]" }, skip });
  // With the buyer still unknown, this refusal is the first sign that nobody is signed in, so it
  // leads to the sign-in. For a buyer known to be signed in, the same refusal doesn't hold up the
  // order.
  request.mockRejectedValue({ ret: ["FAIL_SYS_SESSION_EXPIRED::"] });
  tap("buy");
  await vi.advanceTimersByTimeAsync(3000);
  expect([login.mock.calls.length, forms]).toEqual([1, []]);
});

test("a failed coupon claim doesn't stop the buy; a visitor who isn't signed in goes to the sign-in", async () => {
  const { product, request, tap, forms, login } = openButtons({ chosen: { itemApplyParams: "[]" } });
  request.mockRejectedValue({ ret: ["FAIL_SYS_SESSION_EXPIRED::"] });
  tap("buy");
  await expect.poll(() => forms).toHaveLength(1);
  product.update("userInfo", { value: { userId: 0 } });
  tap("buy");
  // The second tap goes to the sign-in before anything is claimed: the count of requests stays at
  // the one from the first tap.
  expect([login.mock.calls.length, request.mock.calls.length]).toEqual([1, 1]);
});

test.each(["cart", "buy"])(
  "a double tap on %s orders once, also when the first has done its work",
  async (name) => {
    vi.useFakeTimers();
    const { request, tap, forms } = openButtons();
    const orders: number[] = [];
    // The waits add up to taps at 0, 100 and 400 ms, and the running totals 1, 1, 2 show that only
    // the middle one is dropped.
    for (const waitMs of [0, 100, 300]) {
      await vi.advanceTimersByTimeAsync(waitMs);
      tap(name);
      orders.push(request.mock.calls.length + forms.length);
    }
    expect(orders).toEqual([1, 1, 2]);
  },
);

// The answer arrives at 200 ms. A single tap at 700 is sent, but one at 800 isn't if others came
// at 400 and 600: each dropped tap prolongs the pause. A clear refusal ends it at once, so 210
// goes through, while an unclear failure is treated like a success, as the cart may have been
// filled.
test.each<[string, number[], number, object?]>([
  ["a tap just after the result", [0, 340], 1],
  ["impatient taps after the result", [0, 400, 600, 800], 1],
  ["a double tap whose first half may have been carried out", [0, 350], 1, { ret: [] }],
  ["a tap right after a refusal", [0, 210], 2, { ret: ["FAIL::库存不足"] }],
  ["a tap half a second after the result", [0, 700], 2],
])("%s: with taps at %j ms, %i are sent to a cart that takes 200 ms", async (_, times, sent, failure) => {
  vi.useFakeTimers({ now: 0 });
  const { request, tap } = openButtons();
  request.mockImplementation(
    () => new Promise((resolve, reject) => setTimeout(() => (failure ? reject(failure) : resolve({})), 200)),
  );
  for (const timeMs of times) {
    // The table gives times from the start, and the clock began at 0, so the difference is the
    // wait that remains until the next tap.
    await vi.advanceTimersByTimeAsync(timeMs - Date.now());
    tap("cart");
  }
  await vi.runAllTimersAsync();
  expect(request).toHaveBeenCalledTimes(sent);
});

test("an order that was dropped, since another was under way, can be sent at once after that", async () => {
  const { product, request, tap, toasts } = openButtons();
  tap("cart");
  product.selectSkuId("blueS");
  tap("cart");
  await expect.poll(() => toasts).toEqual(["加入购物车成功"]);
  // The same tap as the dropped one, now sent without a pause: only an order that was really sent
  // holds back its repetition.
  tap("cart");
  expect(request.mock.calls.map(([{ data }]) => data.skuId)).toEqual(["redS", "blueS"]);
});

test("cart and order name the partner's app that they come from", async () => {
  const { request, tap, fields } = openButtons({ userAgent: "OrvqApp(BBT/1)" });
  tap("cart");
  tap("buy");
  await expect.poll(() => request).toHaveBeenCalledOnce();
  const { exParams } = request.mock.calls[0]![0].data;
  for (const json of [exParams, fields().exParams])
    expect(JSON.parse(json)).toEqual({ babytree_source: "1" });
});

test("an order in a brand's mini-program names the chosen service and the brand's trace", () => {
  const postMessage = vi.fn();
  const query = "smg_trace_id=7#miniapp_source=miniapp_brand";
  // What follows "#" becomes the page's hash.
  const { product, tap } = openButtons({ query, skip: outside(false) });
  vi.stubGlobal("my", { postMessage });
  vi.stubGlobal("Orvq", { isVendaro: true });
  product.setAmount(2);
  tap("buy");
  // The order leaves as a URL inside a message, so it is decoded before its parameters are
  // compared.
  const url = decodeURIComponent(postMessage.mock.calls[0]?.[0].url);
  expect(url).toMatch(/&skuId=redS&quantity=2&service=1\|0&exParams=.*"smg_trace_id":"7"/);
});

test("a module can take over a tap, or the finished request", () => {
  const { product, request, tap, forms } = openButtons({ detail: { seller: { shopType: "C" } } });
  const [cartClick, buyFunction] = [vi.fn(), vi.fn()];
  // `cartClick` replaces the whole tap, whereas `buyFunction` gets the finished parameters. It
  // also goes before the way of sending that the shop type "C" would choose.
  product.update("feTrade", { value: { cartClick, buyFunction } });
  tap("cart");
  tap("buy");
  expect([cartClick.mock.calls.length, request.mock.calls, forms]).toEqual([1, [], []]);
  expect(buyFunction).toHaveBeenCalledWith(expect.objectContaining({ skuId: "redS", quantity: 1 }));
});

test("a redirect whose times can't be read never comes", () => {
  vi.useFakeTimers();
  // The text passes the check for presence, but `Number` turns it into NaN, and every comparison
  // with NaN is false.
  const time = "2026-12-27 10:00:00";
  openButtons({
    skip: { dyTimeData: { currentTime: time, dyStartTime: time, dyEndTime: time, dyUrl: "#sale" } },
  });
  vi.advanceTimersByTime(4000);
  expect(location.hash).toBe("");
});

test("the timed redirect goes by the server's clock", () => {
  vi.useFakeTimers({ now: 0 });
  // The server is 300 seconds ahead. The checks at 2 and 4 seconds see 302 and 304, before the
  // start at 305; the one at 6 seconds sees 306 and leaves.
  const dyTimeData = { currentTime: 300_000, dyStartTime: 305_000, dyEndTime: 400_000, dyUrl: "#sale" };
  openButtons({ skip: { dyTimeData } });
  vi.advanceTimersByTime(4000);
  expect(location.hash).toBe("");
  vi.advanceTimersByTime(2000);
  expect(location.hash).toBe("#sale");
});
