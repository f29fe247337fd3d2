import { queryValue } from "../kit";
import type { ProductValues } from "../model/named-values";
import type { Params } from "../model/sku-types";
import { type OrderParams, prepareParam, queryCopy, withBuyParams } from "./order-parameters";
import { readValues } from "./read-values";
import type TradeModule from "./trade-module";

const sources = [
  "scene",
  "isLogin",
  "detailData",
  "trade",
  "tags",
  "vqdz",
  "optionalApis",
  "feTrade",
  "userInfo",
  "limitInfo",
  "seller",
  "selectedBuyPattern",
  "selectedSkuPattern",
  "bizCode",
] as const;

type Sources = Pick<ProductValues, (typeof sources)[number]>;

/** A buy on its way to the order page. */
export interface Order extends Sources {
  /** Their `exParams` is JSON by now. */
  params: Params;
  /** The buyer wants it by post, not from a pickup point. */
  isByPost: boolean;
}

/** Leaves for the order page, unless a module or the app takes the order over. */
export function buyNow(trade: TradeModule) {
  readValues(trade.product, sources, (values) => {
    const { vqdz, isLogin, feTrade, seller } = values;
    if (Object.keys(vqdz).length && isLogin === false) return trade.app.login();
    prepareParam(trade.product, (orderParams) => {
      const order = makeOrder(withBuyParams(orderParams, values), values);
      const takeOver = feTrade.buyFunction || feTrade.buyFun;
      if (takeOver) takeOver(order.params);
      else if (seller.shopType === "C") trade._hrefForm(order);
      else trade._submitForm(order);
    });
  });
}

function makeOrder(params: OrderParams, values: Sources): Order {
  const { detailData, trade, feTrade, selectedBuyPattern, selectedSkuPattern } = values;
  let exParams: Params = {
    ...(queryValue("ttid")?.includes("vendarolive") && trade.buyParam),
    ...params.exParams,
    ...feTrade.buyExParams,
    ...selectedBuyPattern.buyParams,
    ...selectedSkuPattern.buyParams,
  };
  const isByPost = exParams.etm === "post";
  // The order counts pieces; the cart counts units.
  params.quantity *= values.limitInfo.unitBuy;

  if (detailData.trade?.useNativeTrade) {
    exParams = {
      ...detailData.trade.tradeParams,
      ...trade.buyParam,
      ...exParams,
      h5RandomNum123: Date.now(),
    };
    for (const [name, otherName] of Object.entries(detailData.trade.adaptedTradeParams ?? {})) {
      if (name in exParams) exParams[otherName] = exParams[name];
    }
  }
  if (params.extraAttribute) params.extraAttribute = JSON.stringify(params.extraAttribute);
  if (selectedBuyPattern.buyUrl || selectedSkuPattern.buyUrl || feTrade.useVnroParams) {
    if (params.service) params.serviceId = params.service;
    if (params.extraAttribute) exParams.extraAttribute = params.extraAttribute;
    if (params.stlzChannel) exParams.stlzChannel = params.stlzChannel;
  }
  Object.assign(exParams, queryCopy(values.scene));
  if (params.vtCityId) exParams.vtCityId = params.vtCityId;
  return { ...values, params: { ...params, exParams: JSON.stringify(exParams) }, isByPost };
}
