/*
 * Adds the ordered item to the cart through the gateway, across a sign-in if one is needed.
 * `addToCart` prepares the data and either has the buyer sign in, opens the customization page,
 * calls the page module's own function or sends the request. What was kept before the sign-in is
 * sent by `resumeCart` afterwards. Both ways share the sending flag and the record of the latest
 * tap, so neither can overlap the other.
 */
import { callBridge } from "../../shared/apps/call-bridge";
import { asRecord } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import type { App } from "../app/app";
import {
  gateway,
  inCashBackApp,
  isMiniBrandPage,
  keepForReturn,
  mallTtid,
  openWindow,
  queryValue,
  readFailure,
  recordMiniBrand,
  recordStep,
  takeOnReturn,
  toast,
  track,
  userAgentHas,
} from "../kit";
import { cartType, type TradeResult } from "../model/buy-checks";
import type { Order } from "../model/order";
import type { Params } from "../model/sku-types";
import { countFromNow, forgetTap, isSecondHalf } from "./double-tap";
import { customizationUrl, encodeParams, orderParams, withBuyParams } from "./order-parameters";
import { paramsOfLink } from "./tracking";

type OnAdded = (result: TradeResult) => void;

/** The loading indicator holds fingers back, but not keys. */
let isSending = false;

/** In this order: one that is dropped while another is sent must not hold back the next one. */
const isRepeated = (order: Order) => isSending || isSecondHalf("cart", order);

/** `onAdded` is called only when the item is in the cart. */
export function addToCart(app: App, order: Order, onAdded: OnAdded) {
  if (isRepeated(order)) return;
  const { scene, feTrade } = order;
  const data = cartData(order);
  const signInFirst = () => {
    // With a `cartFun` nothing is kept: `resumeCart` sends straight to the gateway and would
    // bypass that function.
    if (!feTrade.cartFun) keepForReturn("cart", { ...data, buyer: order.userInfo?.userId });
    app.login();
  };
  // While the sign-in isn't known yet, the gateway says whether it is needed.
  if (scene === "lumeria" && order.isLogin === false) {
    recordStep("noLogin", { source: "cart" });
    return signInFirst();
  }
  const params = withBuyParams(orderParams(order), order);
  // Neither this way nor `cartFun` calls `onAdded`, since the outcome isn't known here.
  if (scene === "miniBuy" && (params.customIsv === 1 || feTrade.cartParams?.customIsv === 1)) {
    const serviceId = params.service && { serviceId: params.service };
    // The cart's `exParams` replace those for a buy, and are a JSON string already.
    const query = encodeParams({ ...params, ...serviceId, exParams: data.exParams, buyNow: false });
    openWindow(`${customizationUrl}?${query}`);
  } else if (feTrade.cartFun) feTrade.cartFun(data);
  else send(app, data, order, onAdded, signInFirst);
}

/**
 * Finishes the cart that the buyer left for the sign-in page. A session that is still refused is a failure like any
 * other: without a tap, the way to the sign-in and back would never end.
 */
export function resumeCart(app: App, onAdded: OnAdded) {
  const { product } = app;
  product.onLoad("item", ({ itemId }) => {
    const kept = takeOnReturn("cart", itemId);
    if (!kept) return;
    // The buyer's id serves only the comparison below and must not go to the gateway with the
    // rest.
    const { buyer, ...data } = kept;
    product.setAmount(String(data.quantity));
    product.takeOrder((order) => {
      // The sign-in is checked first, so an order dropped for it isn't recorded as a tap.
      if (order.isLogin === false || isRepeated(order)) return;
      const isSameBuyer = String(buyer) === String(order.userInfo?.userId);
      send(app, isSameBuyer ? data : withoutAddress(data), order, onAdded);
    }, toast);
  });
}

/** The one whose session had ended may have left the phone to somebody else. */
function withoutAddress({ addressId: _, ...data }: Params): Params {
  // The address can stand both beside `exParams` and inside its JSON; removing just one would
  // still send it.
  const { addressId: __, ...exParams } = asRecord(parseJson(data.exParams));
  return { ...data, exParams: JSON.stringify(exParams) };
}

/**
 * Gathers the request data from the order. Inside `exParams` later sources win, ending with the
 * link's parameters. Outside, `feTrade.cartParams` may replace the item or the quantity, say "1"
 * by "2", but not `exParams`, nor the SKU when the order has one.
 */
function cartData(order: Order): Params & { itemId: string } {
  const { detailData, trade, tags, feTrade, selectedSkuPattern } = order;
  const params = orderParams(order);
  const exParams: Params = {
    ...params.exParams,
    ...detailData.trade?.tradeParams,
    ...trade.cartParam,
    ...feTrade.cartExParams,
    ...selectedSkuPattern.buyParams,
  };
  if (params.divisionCode) exParams.divisionId = String(params.divisionCode);
  if (params.service) exParams.serviceId = params.service;
  // Made a string of its own first, so it is JSON within the JSON of `exParams`.
  if (exParams.extraAttribute) exParams.extraAttribute = JSON.stringify(exParams.extraAttribute);
  return {
    itemId: String(params.itemId),
    quantity: String(params.quantity),
    ...trade.outerCartParam,
    ...feTrade.cartParams,
    exParams: JSON.stringify({ ...exParams, ...paramsOfLink(order) }),
    ...(tags.isPrescriptionDrug && { cfy_detail: 1 }),
    ...(params.skuId && { skuId: String(params.skuId) }),
    ...(!!params.from_cashora && { piggybacking: "tag:cashora;" }),
  };
}

/**
 * Sends the request and reports the outcome. A failure is handled here and doesn't reject; with
 * `onSignedOut` given, a refused session goes there instead of to a message.
 */
async function send(
  app: App,
  data: Params,
  { scene, bizCode }: Pick<Order, "scene" | "bizCode">,
  onAdded: OnAdded,
  onSignedOut?: () => void,
) {
  const showResult = (message: string) => {
    app.onLoading((loading) => loading.hide());
    app.onToast((toast) => toast.show(message));
  };

  // Set before the first `await`, so a second call finds it even when it comes right after this
  // one.
  isSending = true;
  app.onLoading((loading) => loading.show());
  if (scene && scene !== "miniBuy") recordStep("addCartStartSendGatx");
  try {
    const ttid = queryValue("ttid") || mallTtid;
    const request = gateway().request({
      api: "gatx.trade.addBag",
      v: "3.1",
      ecode: 1,
      type: "POST",
      data,
      ttid,
    });
    // Counts the attempt: the request has been started, but its result isn't known yet.
    if (isMiniBrandPage()) recordMiniBrand("cart", data.itemId);
    await request;
  } catch (failure) {
    const { needsLogin, message: reason, isUnclear } = readFailure(failure);
    // After a clear refusal the same order may be tapped again at once. If the outcome is unclear,
    // the item may be in the cart, so the tap stays recorded and a repeat within 300 ms is
    // dropped.
    if (!isUnclear) forgetTap();
    if (needsLogin && onSignedOut) return onSignedOut();
    const message = isUnclear
      ? `${reason || "服务异常"}，请到购物车确认是否已加入`
      : reason || "服务异常，请稍后再试";
    recordStep("addCartFail", { scene, bizCode });
    showResult(message);
    const msg = `addCart失败,itemId:${data.itemId},${message}`;
    return track("trade.cart.click.fail", "trade.cart.click", { type: "error", msg });
  } finally {
    // Runs for the returns in `catch` too; otherwise one failure would block the cart until the
    // page is reloaded. The 300 ms start here, so after a request of two seconds a tap 100 ms
    // later still counts as a repeat. After `forgetTap` there is no tap left to move.
    isSending = false;
    countFromNow();
  }

  // Only success gets this far, because each path through `catch` returns.
  if (userAgentHas("OrvqApp(VNDQ-MINI")) {
    callBridge("BZQStandardEventCenter", "postNotificationToNative", {
      event: "addCart",
      param: { data: {} },
    });
  }
  recordStep("addCartSuccess", { scene, bizCode });
  showResult("加入购物车成功");
  app.sku?.hide();
  onAdded({ level: 0, type: cartType });
  track("trade.cart.click.suc", "trade.cart.click");
  if (inCashBackApp()) track("trade.cart.suc.QZOV", "trade.cart.click.suc");
}
