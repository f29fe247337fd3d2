// What the page's URL adds to an order: campaigns and partners bring names of their own. But goods, services, payment
// and address are the buyer's choice, made on the page: what page, data and servers fill is theirs.
import { query, unparam } from "../../service/fetch/query-tool";
import { flatMap, flatten } from "../../shared/values/arrays";
import { queryValue } from "../kit";
import type { Order } from "../model/order";
import { splitAtFirst } from "../model/sku-pairs";
import type { Params } from "../model/sku-types";

const prefix = "ex_";

/** Some of them are filled only for some items, or on the pages that the order goes through. */
const namesOfPage = [
  ...["itemId", "skuId", "quantity", "x-itemid"],
  ...["service", "serviceId", "customIsv"],
  ...["installmentPay", "installmentNum", "installmentRate"],
  ...["addressId", "areaId", "divisionCode", "divisionId", "vtCityId", "storeId", "freezerId"],
  ...["etm", "etShopId", "etShopName"],
  ...["userId", "x-uid", "scene"],
  ...["exParams", "extraAttribute", "stlzChannel", "buyParam", "buyParamEtm", "cfy_detail", "piggybacking"],
  ...["buyNow", "forceBuyNow", "h5RandomNum123", "enc", "_input_charset", "_target", "babytree_source"],
];

/** The page itself takes these from the link. With the prefix, a link could say two things at once. */
const namesOfLink = ["tks", "activityId", "from_cashora", "ybhpss"];

function namesInData(order: Order) {
  const { detailData, trade, feTrade, optionalApis, selectedBuyPattern, selectedSkuPattern } = order;
  const { tradeParams, adaptedTradeParams, tradeConfig } = detailData.trade ?? {};
  const orderUrls = [
    ...Object.values(tradeConfig ?? {}),
    ...[optionalApis.savingEnery, trade.buyNowUrl, feTrade.buyNowUrl],
  ];
  const records = [
    ...[tradeParams, trade.buyParam, trade.cartParam, trade.outerCartParam],
    ...[feTrade.buyParams, feTrade.buyExParams, feTrade.cartParams, feTrade.cartExParams],
    ...[selectedBuyPattern.buyParams, selectedSkuPattern.buyParams],
    ...orderUrls.map((url) => unparam(splitAtFirst((url ?? "").replace(/#.*/, ""), "?")[1])),
  ];
  return [
    ...flatMap(records, (record) => Object.keys(record ?? {})),
    ...flatten(Object.entries(adaptedTradeParams ?? {})),
  ];
}

/**
 * The query as extra parameters, not decoded. "ex_a=1" also gives `a`; in the embedded flow, where the extra parameters
 * join the order's own, only that counts.
 */
export function paramsOfLink(order: Order) {
  const taken = new Set([...namesOfPage, ...namesInData(order)]);
  const params: Params = {};
  for (const pair of query().split("&")) {
    const [name = "", value, ...more] = pair.split("=");
    const bareName = name.replace(/^(ex_)+/, "");
    const isPrefixed = bareName !== name;
    if (value === undefined || more.length || taken.has(bareName)) continue;
    if (isPrefixed && namesOfLink.includes(bareName)) continue;
    if (isPrefixed) params[name.slice(prefix.length)] = value;
    if (order.scene !== "miniBuy") params[name] = value;
  }
  return params;
}

/**
 * The order's own fields. `activityId` is more than tracking: the servers got it with the page's URL and with each later
 * request for prices, so what the page shows is that campaign's offer, and the order has to be for the same.
 */
export const trackingFields = () => ({
  tks: queryValue("tks"),
  ttid: queryValue("ttid"),
  activityId: queryValue("activityId"),
  from_cashora: queryValue("frm") === "cashora" ? 1 : null,
});

/** Names the channel that led here, among the extra parameters. */
export function channelParams(): Params {
  const ybhpss = queryValue("ybhpss");
  return ybhpss ? { ybhpss } : {};
}
