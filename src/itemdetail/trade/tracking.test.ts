/*
 * Puts parameters into the page's URL, freezes the order of a product made with it and looks at
 * what `paramsOfLink` lets through. The first table is about reading and prefixes; the second is
 * about names that belong to the page, to the item's data or to its modules, which a link can't
 * set.
 */
import { expect, test } from "vitest";
import { freezeOrder } from "../model/order";
import { makeProduct, type Setup } from "../page-for-tests";
import { paramsOfLink } from "./tracking";

const paramsOf = (setup: Setup) => paramsOfLink(freezeOrder(makeProduct(setup)));

// In the first row `c` has no "=" and `d` has two, so both are dropped, and the value of `e` stays
// encoded. "ex_a=1" gives both names, but only `a` in the embedded flow. In the last row the plain
// names pass while their prefixed forms don't.
test.each([
  ["ex_a=1&b=2&c&d=x=y&e=%E4%B8%AD", { a: "1", ex_a: "1", b: "2", e: "%E4%B8%AD" }, { a: "1" }],
  [
    "partnerId=7&ex_campaign=winter",
    { partnerId: "7", campaign: "winter", ex_campaign: "winter" },
    { campaign: "winter" },
  ],
  [
    "tks=1&ex_tks=2&activityId=3&ex_activityId=4&ybhpss=5&ex_ybhpss=6&ex_from_cashora=1",
    { tks: "1", activityId: "3", ybhpss: "5" },
    {},
  ],
])("of %s, an order has %j, and one in the embedded flow %j", (query, params, embedded) => {
  expect([paramsOf({ query }), paramsOf({ query, scene: "miniBuy" })]).toEqual([params, embedded]);
});

/** An item whose data names a parameter wherever it can. */
const talkative: Setup = {
  detail: {
    trade: {
      tradeParams: { ofDetail: 1 },
      adaptedTradeParams: { adapted: "adaptedTo" },
      tradeConfig: { 2: "/order?inOrderUrl=1&inOrderUrlOnly#x" },
    },
    jumpUrl: { apis: { savingEnery: "/order?inSavingUrl=1" } },
  },
  skip: {
    trade: {
      buyParam: { ofBuy: 1 },
      cartParam: { ofCart: 1 },
      outerCartParam: { besideCart: 1 },
      buyNowUrl: "/order?inBuyNowUrl=1",
    },
    skuCore: {
      skuBuy: {
        buyPattern: { type: [{ selected: true, buyParams: { ofBuyPattern: 1 } }] },
        skuPattern: { type: [{ selected: true, buyParams: { ofSkuPattern: 1 } }] },
      },
    },
  },
};

test.each([
  ["goods", "itemId skuId quantity x-itemid"],
  ["services", "service serviceId customIsv"],
  ["the payment plan", "installmentPay installmentNum installmentRate"],
  [
    "the place",
    "addressId areaId divisionCode divisionId vtCityId storeId freezerId etm etShopId etShopName",
  ],
  ["buyer and scene", "userId x-uid scene"],
  ["what the page adds", "exParams extraAttribute stlzChannel buyParam buyParamEtm cfy_detail piggybacking"],
  ["what order pages add", "buyNow forceBuyNow h5RandomNum123 enc _input_charset _target babytree_source"],
  ["the item's data", "ofDetail adapted adaptedTo ofBuy ofCart besideCart ofBuyPattern ofSkuPattern"],
  ["the order URLs", "inOrderUrl inOrderUrlOnly inSavingUrl inBuyNowUrl"],
  ["the page's modules", "a b c d e"],
])("a link doesn't speak for %s", (_, names) => {
  // The doubled prefix matters because only one is cut off: without a check on the bare name,
  // "ex_ex_skuId" would come out as "ex_skuId".
  const forms = names.split(" ").flatMap((name) => [name, `ex_${name}`, `ex_ex_${name}`]);
  for (const scene of ["lumeria", "miniBuy"]) {
    const product = makeProduct({ ...talkative, scene, query: forms.map((name) => `${name}=1`).join("&") });
    // Supplies the names `a` to `e`, the last of them only in the query of an order URL.
    product.update("feTrade", {
      value: {
        buyParams: { a: 1 },
        buyExParams: { b: 1 },
        cartParams: { c: 1 },
        cartExParams: { d: 1 },
        buyNowUrl: "/order?e=1",
      },
    });
    expect(paramsOfLink(freezeOrder(product))).toEqual({});
  }
});
