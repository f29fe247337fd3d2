/*
 * Takes a tap on "buy" to the order step. `buyNow` drops repeated taps, asks for a sign-in where
 * needed, and passes the parameters to a page module's own function or to a step of the trade
 * module. `buyParams` layers the extra parameters from their several sources and packs them as
 * JSON.
 */
import { queryValue } from "../kit";
import type { Order } from "../model/order";
import type { Params } from "../model/sku-types";
import { isSecondHalf } from "./double-tap";
import { type OrderParams, orderParams, withBuyParams } from "./order-parameters";
import { paramsOfLink } from "./tracking";
import type TradeModule from "./trade-module";

/** Leaves for the order page, unless a module or the app takes the order over. */
export function buyNow(module: TradeModule, order: Order) {
  // Must run once per tap: the check also records this tap as the latest.
  if (isSecondHalf("buy", order)) return;
  const { scene, detailData, skipData, trade, feTrade, tags, optionalApis, userInfo, bizCode } = order;
  // Only an explicit false asks for the sign-in; an unknown state goes on.
  if (Object.keys(order.vqdz).length && order.isLogin === false) return module.app.login();
  const [params, postMarker] = buyParams(withBuyParams(orderParams(order), order), order);
  const takeOver = feTrade.buyFunction || feTrade.buyFun;
  if (takeOver) return takeOver(params);
  const step = order.seller.shopType === "C" ? "_hrefForm" : "_submitForm";
  // The arguments are positional and must keep the order of `StepArguments`.
  module[step](
    scene,
    params,
    detailData,
    skipData,
    trade,
    feTrade,
    tags,
    postMarker,
    optionalApis,
    userInfo,
    bizCode,
  );
}

function buyParams(params: OrderParams, order: Order): [params: Params, postMarker?: "post"] {
  const { detailData, trade, feTrade, selectedBuyPattern, selectedSkuPattern } = order;
  // Later sources win: `etm` from the SKU pattern replaces one from `feTrade.buyExParams`.
  let exParams: Params = {
    ...(queryValue("ttid")?.includes("vendarolive") && trade.buyParam),
    ...params.exParams,
    ...feTrade.buyExParams,
    ...selectedBuyPattern.buyParams,
    ...selectedSkuPattern.buyParams,
  };
  // Read before the native parameters are merged, so an `etm` found only there sets no marker.
  const postMarker = exParams.etm === "post" ? "post" : undefined;
  // The order counts pieces; the cart counts units.
  params.quantity *= order.limitInfo.unitBuy;

  // The native parameters only fill gaps, as the values gathered so far are spread after them.
  if (detailData.trade?.useNativeTrade) {
    exParams = {
      ...detailData.trade.tradeParams,
      ...trade.buyParam,
      ...exParams,
      h5RandomNum123: Date.now(),
    };
    // Copies a value under a second name and keeps the first: `{ a: "b" }` with `a` = 1 gives `b`
    // = 1 as well.
    for (const [name, otherName] of Object.entries(detailData.trade.adaptedTradeParams ?? {})) {
      if (name in exParams) exParams[otherName] = exParams[name];
    }
  }
  // Becomes a string before it may be copied into `exParams`, where it ends up as JSON within
  // JSON.
  if (params.extraAttribute) params.extraAttribute = JSON.stringify(params.extraAttribute);
  if (selectedBuyPattern.buyUrl || selectedSkuPattern.buyUrl || feTrade.useVnroParams) {
    if (params.service) params.serviceId = params.service;
    if (params.extraAttribute) exParams.extraAttribute = params.extraAttribute;
    if (params.stlzChannel) exParams.stlzChannel = params.stlzChannel;
  }
  // Link parameters replace equal names from above; the city is set after them and has the last
  // word.
  Object.assign(exParams, paramsOfLink(order));
  if (params.vtCityId) exParams.vtCityId = params.vtCityId;
  return [{ ...params, exParams: JSON.stringify(exParams) }, postMarker];
}
