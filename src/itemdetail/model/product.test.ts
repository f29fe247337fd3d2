import { expect, test, vi } from "vitest";
import { makeApp, makeProduct, type Setup, sku2info, valueIn } from "../page-for-tests";
import type { SkipData } from "./documents";
import { Product } from "./product";
import type { Services } from "./sku-types";

test("a wrapped document gives the same model, and skip data without a SKU table gives way to the mock", () => {
  const mock = { delivery: { areaId: 1 } };
  const product = new Product(
    { ModuleDatas: { mock }, DetailDesc: { descUrl: "d" } },
    { delivery: { areaId: 2 } },
  );
  expect([valueIn(product, "areaId"), valueIn(product, "detailDesc")]).toEqual([1, { descUrl: "d" }]);
});

test("null in the skip data hides nothing that the item's own data says", () => {
  const product = new Product(
    { item: { itemId: "7", title: "茶" }, trade: { buyText: "抢" }, jumpUrl: { apis: null } } as object,
    { item: { itemId: null, vagueSellCount: "5" }, trade: { buyText: null, buyEnable: true } } as object,
  );
  expect(valueIn(product, "item")).toEqual({ itemId: "7", title: "茶", vagueSellCount: "5" });
  expect(valueIn(product, "trade")).toMatchObject({ buyText: "抢", buyEnable: true });
  expect(valueIn(product, "apis")).toBeUndefined();
});

test("without any document there are fallbacks, and nothing can be bought", () => {
  const product = new Product();
  const callback = vi.fn();
  product.buy({ callback });
  expect(valueIn(product, "skuSummary")).toMatchObject({ selectInfo: [], price: undefined });
  expect([valueIn(product, "apis"), valueIn(product, "optionalApis")]).toEqual([undefined, {}]);
  expect(callback).toHaveBeenCalledWith({ level: 8, name: "init", message: "商品不能购买", type: 1 });
});

const oneColour = { props: [{ pid: 1, name: "颜色", values: [{ vid: 2, name: "红" }] }] };

test.each<[Setup, object]>([
  [{ query: "skuId=blueS" }, { 1: "23", 11: "2" }],
  [{ query: "skuId=nothing&sku=1:2;11:2&sku_properties=11:12;:3;99:99" }, { 1: "2", 11: "12" }],
  [{ query: "skuId=nothing" }, {}],
  [{ query: "skuId=blueS", skip: { isDownShelf: true } }, {}],
  [{ query: "skuId=blueS", detail: { isBundleItem: true } }, {}],
  [{ detail: { skuBase: oneColour } }, { 1: "2" }],
  [{ detail: { skuBase: { ...oneColour, skus: [{ skuId: 1, images: ["a"] }] } } }, {}],
])("with %j the first choice is %j", (setup, choice) => {
  expect(valueIn(makeProduct(setup), "selectedSkuProp")).toEqual(choice);
});

test.each([
  ["", "1:2", 1],
  ["1:2", "11:12", 0],
  ["1:23", "11:12", -1],
  ["11:2", "1:23", 1],
  ["1:2;11:12", "11:12", 1],
  ["", "1", 0],
])("with %j chosen, %s gives %i", (chosen, pair, availability) => {
  const callback = vi.fn();
  makeProduct({ query: `sku=${chosen}` }).canSelectSkuProp(pair, null, callback);
  expect(callback.mock.calls).toEqual([[availability]]);
});

test.each([
  [0, 0],
  [undefined, 0],
  [null, 1],
  ["3", 1],
])("with a stock of %j, a value of the only SKU that has it gives %i", (quantity, availability) => {
  const callback = vi.fn();
  const skuCore = { sku2info: { ...sku2info, redM: { quantity } } };
  makeProduct({ skip: { skuCore } }).canSelectSkuProp("11:12", null, callback);
  expect(callback.mock.calls).toEqual([[availability]]);
});

test("price and summary follow each choice; a value that doesn't fit needs leave to clear the others", () => {
  const product = makeProduct({ skip: { skuCore: { sku2info: { ...sku2info, redM: { quantity: 1 } } } } });
  const summary = () => {
    const { price, selectInfo = [] } = valueIn(product, "skuSummary") ?? {};
    return `${price?.priceText} ${selectInfo.join("")}`;
  };
  product.selectSkuProp(11, 2);
  expect(summary()).toBe("10-30 请选择:颜色");
  product.selectSkuProp("1:23");
  product.selectSkuProp("11:12");
  product.deselectSkuProp(1, 2);
  expect(summary()).toBe("30 已选择:蓝S");
  product.selectSkuProp(11, 12, () => {});
  expect(valueIn(product, "selectedSkuProp")).toEqual({ 11: "12" });
});

test("the panel's list tells what can still be chosen by whole ids", () => {
  const product = makeProduct();
  product.update("skuList", {
    load: ({ data }, set) =>
      set({
        data: data.map((g) => ({
          ...g,
          list: g.list.map((e) => ({ ...e, isSelected: e.value === "11:12" })),
        })),
      }),
  });
  expect(valueIn(product, "currentSkuInfo")).toMatchObject({ currentProps: "11:12", currentSkuId: "" });
  expect(valueIn(product, "canSkuSelected")).toEqual({ "11:2": true });
});

test.each([
  // input, stock, limit, unit, result; the amount is 2 before
  ["x", 100, null, 1, 1],
  [0, 100, null, 1, 2],
  [-3, 100, null, 1, 2],
  ["4.9", 100, null, 1, 4],
  [7, 100, 5, 2, 2],
  [7, 3, null, 1, 3],
  [7, 4, 3, 1, 2],
  [150, null, 0, 1, 150],
  [250, null, null, 1, 200],
  [250, 1000, 5, 1, 5],
  [250, 100, null, 2, 50],
  ["9".repeat(30), 9, null, 1, 9],
])(
  "the amount %j with stock %j, limit %j and unit %i becomes %i",
  (input, quantity, limit, unitBuy, amount) => {
    const { product, toasts } = makeApp({ chosen: { quantity, limit } });
    product.setAmount(2);
    product.update("skuItem", { value: { unitBuy } });
    product.setAmount(input);
    expect(valueIn(product, "amount")).toBe(amount);
    expect(toasts).toEqual(Number(input) > 200 ? ["不能再加了，前往下单页增加购买数量"] : []);
  },
);

test("the embedded flow has no ceiling, and a new SKU cuts the amount to its stock", () => {
  const product = makeProduct({ scene: "miniBuy", query: "skuId=blueS" });
  product.setAmount(250);
  expect(valueIn(product, "amount")).toBe(250);
  product.selectSkuId("redS");
  expect(valueIn(product, "amount")).toBe(9);
});

test("the smallest limit wins", () => {
  const skuBuy = { buyPattern: { type: [{ limit: 1 }, { selected: true, limit: 3 }] } };
  const product = makeProduct({ chosen: { limit: 5, limitText: "五件" }, skip: { skuCore: { skuBuy } } });
  expect(valueIn(product, "limitInfo")).toMatchObject({ limit: 3, limitText: "每人限购3件", quantity: 9 });
  product.update("3rdExtraInfo", { value: { amount: 2 } });
  expect(valueIn(product, "limitInfo")?.limit).toBe(2);
});

const box = {
  serviceId: "box",
  uniqueServices: [
    { uniqueId: "a", price: 100 },
    { uniqueId: "b", price: 200 },
  ],
};
const card = { serviceId: "card", price: 50 };
const soldInThrees = { skuItem: { unitBuy: 3 } };

test("a SKU's own service price is found by its ids, hides nothing by null, and doesn't outlive it", () => {
  const boxPrice = {
    serviceId: "box",
    serviceSkuPrices: [{ uniqueId: "b", price: 7 }],
    uniqueServices: null,
  };
  const sku2serviceMap = {
    redS: [{ serviceId: "another", price: 1 }, boxPrice, { serviceId: "card", price: null }] as object[],
  };
  const product = makeProduct({
    skip: { services: { multiSelect: true, allServices: [box, card], sku2serviceMap } },
  });
  const priceWith = (skuId: string) => {
    product.selectSkuId(skuId);
    product.selectService("box-b");
    product.selectService("card");
    return valueIn(product, "servicePrice")?.value;
  };
  expect([priceWith("redS"), priceWith("blueS")]).toEqual(["57.00", "250.00"]);
  product.update("3rdExtraInfo", { value: { servicePrice: 2 } });
  expect(valueIn(product, "servicePrice")?.value).toBe("200.00");
});

test.each([
  [9, 9],
  [null, "0"],
])(
  "a service without options and with the own id %j is charged, chosen by buyer or server",
  (uniqueId, id) => {
    const services = { allServices: [{ ...card, uniqueId }] };
    const chosenByBuyer = makeProduct({ skip: { services } });
    chosenByBuyer.selectService("card");
    const autoSelected = { allServices: [{ ...card, uniqueId, autoSelect: true }] };
    for (const product of [chosenByBuyer, makeProduct({ skip: { services: autoSelected } })]) {
      expect(valueIn(product, "selectedService")).toEqual({ card: id });
      expect(valueIn(product, "servicePrice")).toEqual({ value: "50.00" });
    }
  },
);

test.each<[Services, object]>([
  [{ allServices: [box, card] }, {}],
  [
    {
      allServices: [
        { ...card, free: true },
        { serviceId: "c", autoSelect: true },
      ],
    },
    { c: "0" },
  ],
  [{ allServices: [box, { ...card, isFree: true }] }, { card: "0" }],
  [{ allServices: [card], serviceType: "house" }, { card: "0" }],
  [{ allServices: [box, card], serviceType: "house" }, {}],
  [{ allServices: [{ ...card, autoSelect: "false", free: "false" }], multiSelect: "false" }, {}],
  [
    {
      allServices: [
        { ...card, free: true },
        { serviceId: "c", autoSelect: true },
      ],
      multiSelect: true,
    },
    { card: "0", c: "0" },
  ],
])("of %j, %j is chosen at first", (services, selected) => {
  expect(valueIn(makeProduct({ skip: { services } }), "selectedService")).toEqual(selected);
});

test("a single choice replaces the one before, and a required one can't be given up", () => {
  const product = makeProduct({ skip: { services: { allServices: [box, card], mustSelect: true } } });
  product.selectService("card");
  product.selectService("box", "b");
  product.deselectService("box", "b");
  expect(valueIn(product, "selectedService")).toEqual({ box: "b" });
});

test("instalments follow price and amount, and lose no cent to binary fractions", () => {
  const period = [
    { count: 3, ratio: "0" },
    { count: 6, ratio: "0.045", coupon: "c", couponPrice: 270 },
  ];
  const product = makeProduct({ skip: { skuVertical: { installment: { period } } } });
  expect(valueIn(product, "installment")?.period?.[0]).toMatchObject({ price: 3.33, priceDesc: "起" });
  product.selectSkuId("blueS");
  product.selectInstallment(6);
  product.setAmount(2);
  expect(valueIn(product, "currentInstallment")).toMatchObject({
    ...{ ratio: 0.045, priceMoney: "1045.00", price: 10.45, priceDesc: "", couponVisable: true },
  });
  product.update("3rdExtraInfo", { value: { price: 0.435 } });
  expect(valueIn(product, "installment")?.period?.[0]?.price).toBe(0.29);
  product.update("3rdExtraInfo", { value: { price: 0.65 } });
  expect(valueIn(product, "installment")?.period?.[1]?.priceMoney).toBe("22.63");
});

test.each<[string, SkipData["skuVertical"]]>([
  ["¥10 a piece", { installment: { period: [{ count: 3 }] } }],
  ["its own amount", { installment: { period: [{ count: 3 }], sku2Installment: { 0: 9, redS: 1000 } } }],
])("instalments at %s cover every piece of every pack, and its service", (_, skuVertical) => {
  const services = { allServices: [{ ...card, autoSelect: true }] };
  const product = makeProduct({ chosen: {}, skip: { skuVertical, services, skuCore: soldInThrees } });
  product.setAmount(2);
  expect(valueIn(product, "installment")?.period?.[0]?.price).toBe(21);
});

test("a car's stock is that of the chosen store", () => {
  const product = makeProduct({ chosen: {}, detail: { tags: { enable: true, tags: { isZhengChe: true } } } });
  product.update("carSoldStore", { value: { qtys: { 0: 9, redS: 3 } } });
  expect(valueIn(product, "skuSummary")?.quantityText).toBe("库存 3件");
});

test("another scene fetches skip data through the gateway; the choice and once-values stay", async () => {
  const product = makeProduct({ scene: "live", query: "skuId=redS", skip: { buyer: { a: 1 } } });
  const value = JSON.stringify({ skuCore: { sku2info: { redS: { price: { priceText: "8" } } } } });
  const request = vi.fn(async (_: object) => ({ data: { ModuleDatas: { apiStack: { value } } } }));
  vi.stubGlobal("lib", { gatx: { request } });
  valueIn(product, "buyer");
  await new Promise<void>((resolve) => product.changeLocation(310100, resolve));
  expect(request.mock.calls[0]?.[0]).toMatchObject({
    data: { exParams: '{"scene":"live","areaId":310100}' },
  });
  expect([valueIn(product, "buyPrice")?.priceText, valueIn(product, "buyer")]).toEqual(["8", { a: 1 }]);
});

test("of a place that isn't served, a trade record says enough", async () => {
  const product = makeProduct({ scene: "live", chosen: {} });
  const value = JSON.stringify({ trade: { buyEnable: false, buyText: "不配送" } });
  vi.stubGlobal("lib", {
    gatx: { request: async () => ({ data: { ModuleDatas: { apiStack: { value } } } }) },
  });
  await new Promise<void>((resolve) => product.changeLocation(650100, resolve));
  expect(valueIn(product, "trade")).toMatchObject({ buyEnable: false, buyText: "不配送" });
  expect(valueIn(product, "buyPrice")?.priceText).toBeUndefined();
});

test("for another area orders name no address, whichever the server names", async () => {
  const trade = (addressId: number) => {
    const params = { addressId };
    return { buyEnable: true, buyParam: params, cartParam: { ...params }, outerCartParam: { ...params } };
  };
  const product = makeProduct({ scene: "live", skip: { trade: trade(5), delivery: { areaId: 310100 } } });
  const value = JSON.stringify({ skuCore: { sku2info }, trade: trade(6), delivery: { areaId: 650100 } });
  vi.stubGlobal("lib", {
    gatx: { request: async () => ({ data: { ModuleDatas: { apiStack: { value } } } }) },
  });
  await new Promise<void>((resolve) => product.changeLocation(650100, resolve));
  const { buyParam, cartParam, outerCartParam } = valueIn(product, "trade") ?? {};
  expect([buyParam, cartParam, outerCartParam]).toEqual([{}, {}, {}]);
  expect(valueIn(product, "addressId")).toBeNull();
});

test.each<[string, { areaId?: number }, boolean, string[]]>([
  ["fresh prices", {}, true, ["first done", "later done"]],
  ["fresh prices", {}, false, ["first failed", "later failed"]],
  ["another place", { areaId: 2 }, true, ["later done"]],
  ["another place", { areaId: 2 }, false, ["first failed", "later failed"]],
])(
  "a change of place that a request for %s %j overtakes; it succeeds: %j",
  async (_, later, succeeds, outcomes) => {
    const product = makeProduct({ scene: "live" });
    const responses: ((response: object) => void)[] = [];
    vi.stubGlobal("lib", { gatx: { request: () => new Promise((resolve) => responses.push(resolve)) } });
    const heard: string[] = [];
    const ask = (params: { areaId?: number }, name: string) =>
      product.querySkip(
        params,
        () => heard.push(`${name} done`),
        () => heard.push(`${name} failed`),
      );
    ask({ areaId: 1 }, "first");
    ask(later, "later");
    const value = JSON.stringify(succeeds ? { skuCore: { sku2info } } : { ret: ["FAIL::了"] });
    const respondAll = () => {
      for (const respond of responses) respond({ data: { ModuleDatas: { apiStack: { value } } } });
    };
    respondAll();
    await expect.poll(() => heard).toEqual(outcomes);
    ask({}, "next");
    respondAll();
    await expect.poll(() => heard).toEqual([...outcomes, `next ${succeeds ? "done" : "failed"}`]);
  },
);

const paidCard = (price: number) => ({ allServices: [{ ...card, price, autoSelect: true }] });

test.each<[string, SkipData | { ret: string[] }, string]>([
  ["the same offer", { skuCore: { sku2info }, services: paidCard(50) }, "redS to 310100, address null"],
  [
    "another price",
    { skuCore: { sku2info: { redS: {} } }, services: paidCard(50) },
    "商品信息有变化，请确认后再提交",
  ],
  ["a dearer service", { skuCore: { sku2info }, services: paidCard(60) }, "商品信息有变化，请确认后再提交"],
  [
    "larger packs",
    { skuCore: { sku2info, skuItem: { unitBuy: 2 } }, services: paidCard(50) },
    "商品信息有变化，请确认后再提交",
  ],
  ["a refusal", { ret: ["FAIL::了"] }, "地址切换失败，请稍后再试"],
])("an order that waits for another place's offer, and gets %s: %j", async (_, response, outcome) => {
  const product = makeProduct({ scene: "live", chosen: {}, skip: { services: paidCard(50) } });
  product.update("addressId", { value: 5 });
  let respond = (_: object) => {};
  const request = () => new Promise((resolve) => (respond = resolve));
  vi.stubGlobal("lib", { gatx: { request } });
  product.changeLocation(310100);
  const outcomes: string[] = [];
  const take = () =>
    product.takeOrder(
      ({ selectedSku, areaId, addressId }) =>
        outcomes.push(`${selectedSku?.skuId} to ${areaId}, address ${addressId}`),
      (reason) => outcomes.push(reason),
    );
  take();
  take();
  expect(outcomes).toEqual([]);
  const value = JSON.stringify({ delivery: { areaId: 310100 }, ...response });
  respond({ data: { ModuleDatas: { apiStack: { value } } } });
  await expect.poll(() => outcomes).toEqual([outcome]);
});

test("new skip data keeps the chosen services if it offers the same, and the chosen plan if it has one", async () => {
  const offering = (...period: object[]) => ({
    skuCore: { sku2info },
    services: { multiSelect: true, allServices: [box, { ...card, autoSelect: true }] },
    skuVertical: { installment: { period } },
  });
  const product = makeProduct({ scene: "live", chosen: {}, skip: offering({ count: 3, ratio: 0 }) });
  async function receive(skip: object) {
    const data = { ModuleDatas: { apiStack: { value: JSON.stringify(skip) } } };
    vi.stubGlobal("lib", { gatx: { request: async () => ({ data }) } });
    await new Promise<void>((resolve) => product.querySkip({}, resolve));
    return [valueIn(product, "selectedService"), valueIn(product, "currentInstallment")?.ratio];
  }
  product.selectService("box-b");
  product.deselectService("card");
  product.selectInstallment(3);
  expect(await receive(offering({ count: 3, ratio: 0.1 }))).toEqual([{ box: "b" }, 0.1]);
  expect(await receive(offering({ count: 6, ratio: 0.1 }))).toEqual([{ box: "b" }, undefined]);
  product.selectSkuId("blueS");
  expect(valueIn(product, "selectedService")).toEqual({ card: "0" });
});

test.each([
  ["with", {}],
  ["without", { skuBase: { skus: [{ skuId: "redM" }, { skuId: "redS" }, { skuId: "blueS" }] } }],
])("the items of a bundle choose its SKU together, %s properties of its own", async (_, detail) => {
  const part = (itemId: number, vids: number[]) => ({
    itemId,
    skuBase: {
      props: [{ pid: 1, name: `属性${itemId}`, values: vids.map((vid) => ({ vid, name: `值${vid}` })) }],
      skus: vids.map((vid) => ({ skuId: vid, propPath: `1:${vid}` })),
    },
  });
  const bundleItemList = [
    part(1, [11, 112, 3, 4]),
    null,
    part(21, [11]),
    { itemId: 2, skuBase: { skus: [] } },
  ];
  const bundleSkuMap = { "1.11~21.11~2": "redM", "1.112~21.11~2": "redS", "1.3~21.11~2": "blueS" };
  const product = makeProduct({ query: "skuId=redS", detail: { isBundleItem: true, ...detail } });
  vi.stubGlobal("lib", {
    gatx: { H5Request: async () => ({ data: { success: true, bundleItemList, bundleSkuMap } }) },
  });
  await expect
    .poll(() => valueIn(product, "subItemsSkuSummary"))
    .toEqual({ selectInfo: ["请选择:", "属性1"] });

  const first = valueIn(product, "subItems")![0]!;
  const answers: number[] = [];
  for (const vid of [11, 112, 3, 4]) first.canSelectSkuProp(1, vid, (answer) => answers.push(answer));
  expect(answers).toEqual([0, 1, 1, -1]);
  first.selectSkuProp(1, 112);
  expect(valueIn(product, "selectedSku")?.skuId).toBe("redS");
  first.deselectSkuProp(1);
  expect(valueIn(product, "selectedSku")).toBeNull();
  first.selectSkuProp(1, 3);
  expect(valueIn(product, "selectedSku")?.skuId).toBe("blueS");
});
