import type { App } from "../app/app";
import { queryValue } from "../kit";
import type { Order } from "../model/order";
import type { Params } from "../model/sku-types";
import { isSecondHalf } from "./double-tap";
import { followOrderLink, submitOrderForm } from "./order-pages";
import { type OrderParams, orderParams, withBuyParams } from "./order-parameters";
import { trackingParams } from "./tracking";

/** A buy on its way to the order page. */
export type Purchase = Order & {
  /** Their `exParams` is JSON by now. */
  params: Params;
  /** The buyer wants it by post, not from a pickup point. */
  isByPost: boolean;
};

/** Leaves for the order page, unless a module or the app takes the order over. */
export function buyNow(app: App, order: Order) {
  if (isSecondHalf("buy", order)) return;
  const { vqdz, isLogin, feTrade, seller } = order;
  if (Object.keys(vqdz).length && isLogin === false) return app.login();
  const purchase = purchaseOf(withBuyParams(orderParams(order), order), order);
  const takeOver = feTrade.buyFunction || feTrade.buyFun;
  if (takeOver) takeOver(purchase.params);
  else if (seller.shopType === "C") followOrderLink(purchase);
  else submitOrderForm(purchase);
}

function purchaseOf(params: OrderParams, order: Order): Purchase {
  const { detailData, trade, feTrade, selectedBuyPattern, selectedSkuPattern } = order;
  let exParams: Params = {
    ...(queryValue("ttid")?.includes("vendarolive") && trade.buyParam),
    ...params.exParams,
    ...feTrade.buyExParams,
    ...selectedBuyPattern.buyParams,
    ...selectedSkuPattern.buyParams,
  };
  const isByPost = exParams.etm === "post";
  // The order counts pieces; the cart counts units.
  params.quantity *= order.limitInfo.unitBuy;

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
  Object.assign(exParams, trackingParams(order.scene));
  if (params.vtCityId) exParams.vtCityId = params.vtCityId;
  return { ...order, params: { ...params, exParams: JSON.stringify(exParams) }, isByPost };
}
