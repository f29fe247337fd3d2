/*
 * Runs the checks before a buy or a cart on products built by makeProduct(), and compares the
 * message that reaches the buyer. The tables vary stock, limits, services and the sources that
 * replace an item's own stock. The last tests cover the order of levels and the report of a buy
 * that doesn't end.
 */
import { expect, test, vi } from "vitest";
import { makeProduct, type Setup, sku2info } from "../page-for-tests";
import type { BuyParams } from "./buy-checks";
import type { ProductValues } from "./named-values";
import type { Product } from "./product";
import type { Inventory } from "./sku-types";

/**
 * Gives undefined for a buy that passes. The count matters as much as the message: several
 * validators may fail, but the caller must hear one result.
 */
function check(product: Product, params: BuyParams) {
  const callback = vi.fn();
  product.canBuy(params, callback);
  expect(callback).toHaveBeenCalledOnce();
  return callback.mock.calls[0]![0].message;
}

/**
 * Three pieces then need 3 * 2 = 6 of the limit, so a limit of 5 refuses them and a limit of 6
 * lets them pass.
 */
const soldInTwos = { skuCore: { skuItem: { unitBuy: 2 } } };
/**
 * Other SKUs are listed but redS isn't, so it counts as not sold in the area. With the whole item
 * alone, as in the next setup, entry 0 holds for redS.
 */
const onlyBlueHere = { skuCore: { sku2info: { 0: sku2info[0], blueS: sku2info.blueS } } };
const onlyWholeItem = { skuCore: { sku2info: { 0: sku2info[0] } } };
const service = { serviceId: 1, autoSelect: true };
const services = { allServices: [{ ...service, limit: 2 }] };
const withoutSkus = (whole: Inventory): Setup => ({
  detail: { skuBase: {} },
  skip: { skuCore: { sku2info: { 0: whole } } },
});

// A row without a message passes. Level 8 alone skips the missing choice, which is checked at
// level 2. A quantity of -1 counts as 0, while a text that is no number, or a limit of -1, sets no
// bound. Where stock and limit both bind, the smaller one is named: 1 for a stock of 1 and a limit
// of 2. The row with no stock and an empty `trade` fails both checks of level 8, and the stock
// check speaks first because it was added last.
test.each<[Setup, BuyParams, string?]>([
  [{ chosen: {} }, { type: 1 }],
  [{ chosen: { quantity: null, limit: 0 } }, { type: 2 }],
  [{}, { type: 1, level: 8 }],
  [{}, { type: 1 }, "请选择颜色、尺码"],
  [{ query: "sku=1:23;11:12" }, { type: 1 }, "请选择商品属性"],
  [{ chosen: { quantity: 0 }, skip: { trade: {} } }, { type: 1 }, "所选区域暂时缺货，请查看其他区域"],
  [{ chosen: { quantity: -1 } }, { type: 1 }, "所选区域暂时缺货，请查看其他区域"],
  [{ chosen: { quantity: "有货", limit: -1 } }, { type: 1 }],
  [{ chosen: {}, skip: { trade: { buyEnable: true } } }, { type: 2 }, "商品不能加入购物车"],
  [{ chosen: {}, skip: { trade: { cartEnable: true } } }, { type: 2 }],
  [{ chosen: { quantity: null, limit: 2 } }, { type: 1 }, "很抱歉，当前只可以购买2件商品"],
  [{ chosen: { quantity: 1, limit: 2 } }, { type: 1 }, "很抱歉，当前只可以购买1件商品"],
  [{ chosen: { limit: 1 }, skip: { services } }, { type: 1 }, "当前选择服务，只可以购买2件商品"],
  [{ chosen: {}, skip: { services: { allServices: [{ ...service, limit: 3 }] } } }, { type: 1 }],
  [{ chosen: { limit: 5 }, skip: soldInTwos }, { type: 1 }, "很抱歉，当前只可以购买5件商品"],
  [{ chosen: { limit: 6 }, skip: soldInTwos }, { type: 1 }],
  [{ query: "skuId=redS", skip: onlyBlueHere }, { type: 1 }, "所选区域暂时缺货，请查看其他区域"],
  [{ query: "skuId=redS", skip: onlyWholeItem }, { type: 1 }],
  [{ detail: { skuBase: { skus: [] } } }, { type: 1 }],
  [withoutSkus({ quantity: 0 }), { type: 1 }, "所选区域暂时缺货，请查看其他区域"],
  [withoutSkus({ quantity: "0" }), { type: 2 }, "所选区域暂时缺货，请查看其他区域"],
  [withoutSkus({ limit: 2 }), { type: 1 }, "很抱歉，当前只可以购买2件商品"],
  [withoutSkus({}), { type: 1 }],
])("three pieces of %j with %j: %s", (setup, params, message) => {
  const product = makeProduct(setup);
  product.update("amount", { value: 3 });
  expect(check(product, params)).toBe(message);
});

test("a place for which no SKU is listed any more gets none", async () => {
  const product = makeProduct({ scene: "live", chosen: {} });
  // The same inventory lets redS pass in the table above, where the page opens with it; after a
  // change of place it must not.
  const value = JSON.stringify(onlyWholeItem);
  const request = async () => ({ data: { ModuleDatas: { apiStack: { value } } } });
  vi.stubGlobal("lib", { gatx: { request } });
  await new Promise<void>((resolve) => product.changeLocation(650100, resolve));
  expect(check(product, { type: 1 })).toBe("所选区域暂时缺货，请查看其他区域");
});

// Zero is a real stock and refuses, and a number in a string counts. An empty or null amount sets
// no bound, so the amount is compared with itself and passes.
test.each([
  [0, "很抱歉，当前只可以购买0件商品"],
  ["1", "很抱歉，当前只可以购买1件商品"],
  ["", undefined],
  [null, undefined],
])("two pieces of a partner's stock of %j: %s", (amount, message) => {
  const product = makeProduct({ chosen: {} });
  product.setAmount(2);
  product.update("3rdExtraInfo", { value: { amount } });
  product.update("amount", { value: 2 });
  expect(check(product, { type: 1 })).toBe(message);
});

// The item's own stock is 0, so a row passes only if another source replaces it. A store that is
// still to be chosen makes the stock unlimited, not 0.
test.each<[string, Partial<Pick<ProductValues, "3rdExtraInfo" | "carSoldStore">>, string?]>([
  ["no stock of its own", {}, "所选区域暂时缺货，请查看其他区域"],
  ["a partner's five", { "3rdExtraInfo": { amount: 5 } }],
  ["a partner's two", { "3rdExtraInfo": { amount: 2 } }, "很抱歉，当前只可以购买2件商品"],
  ["a store that is still to be chosen", { carSoldStore: {} }],
  ["a store's five", { carSoldStore: { qtys: { 0: 5 } } }],
  ["a store's two", { carSoldStore: { qtys: { 0: 2 } } }, "很抱歉，当前只可以购买2件商品"],
])("three pieces of an item without SKUs, with %s: %s", (_, { carSoldStore, ...partner }, message) => {
  const { detail, ...setup } = withoutSkus({ quantity: 0 });
  // `detail` is extended rather than replaced, since its empty `skuBase` is what leaves the item
  // without SKUs.
  const product = makeProduct({
    ...setup,
    detail: { ...detail, tags: { enable: true, tags: { isZhengChe: !!carSoldStore } } },
  });
  if (carSoldStore) product.update("carSoldStore", { value: carSoldStore });
  if (partner["3rdExtraInfo"]) product.update("3rdExtraInfo", { value: partner["3rdExtraInfo"] });
  product.update("amount", { value: 3 });
  expect(check(product, { type: 1 })).toBe(message);
});

test("a failure that names a lower level gives way to the levels above that", () => {
  const product = makeProduct();
  // Runs at level 9 but names level 1, so it is only kept pending; the missing choice fails at
  // level 2 and outranks it.
  product.addBuyValidator((_, callback) => callback({ level: 1, message: "one" }), 9);
  expect(check(product, {})).toBe("请选择颜色、尺码");
  // Now the pending failure has level 2 itself, so the descent ends before the checks of level 2
  // run.
  product.addBuyValidator((_, callback) => callback({ level: 2, message: "two" }), 9);
  expect(check(product, {})).toBe("two");
});

test("a buy that never ends is reported, and one that is refused is not", () => {
  vi.useFakeTimers();
  const batTrack = vi.fn();
  vi.stubGlobal("batTrack", batTrack);
  const product = makeProduct();
  product.buy({ type: 1 });
  // Never calls back, so the checks of the next buy hang here. The buy above was refused for its
  // missing choice and must leave no report.
  product.addBuyValidator(() => {}, 9);
  product.buy({ type: 2 });
  vi.advanceTimersByTime(4096);
  const error = { type: "error", msg: `url,${location.href}` };
  expect(batTrack.mock.calls).toEqual([["trade.cart.lose", "bat", error]]);

  // What comes before the buy may take longer.
  makeProduct({ chosen: {} }).buy({ type: 1, prepare: (_, goOn) => setTimeout(goOn, 5000) });
  vi.advanceTimersByTime(5000);
  // Still the one report from before: 5000 ms have passed, more than the 4096 allowed, but the
  // time counts only from when `prepare` goes on.
  expect(batTrack).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(4096);
  expect(batTrack).toHaveBeenLastCalledWith("trade.buy", "bat", error);
});
