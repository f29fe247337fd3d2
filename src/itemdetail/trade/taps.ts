// What a tap on each trade button does.

import { assetsHost } from "../../shared/settings/cdn";
import { isSafeUrl } from "../../shared/urls/safe-url";
import {
  getScript,
  inCashBackApp,
  onTap,
  openWindow,
  record,
  recordClick,
  recordStep,
  reportLoadFailure,
  toast,
  track,
} from "../kit";
import { claimCoupons } from "./coupons";
import type TradeModule from "./trade-module";

export const storeButtonLogkey = (event: "exposure" | "click") =>
  `/Omni-Channel.2022.localdetail.iteration.localdetail_nearbystorebutton_${event}`;

type Handler = (trade: TradeModule, event: Event, button: HTMLElement) => void;

/**
 * The state of a button is part of its selector, so adding or removing `disabled` is all it takes
 * to switch its handler. A disabled cart button still records the tap; the other disabled buttons
 * have no handler.
 */
const handlers: Record<string, Handler> = {
  ".cart.disabled": ({ product }) =>
    product.onLoad("scene", (scene) => scene !== "miniBuy" && recordStep("addCartBtnDisable")),
  ".cart:not(.disabled)": tapCart,
  ".buy:not(.disabled)": tapBuy,
  ".ok:not(.disabled)": tapOk,
  ".action:not(.disabled)": tapAction,
  ".store": tapStore,
};

export function bindTaps(trade: TradeModule) {
  track("trade.init");
  if (inCashBackApp()) track("trade.init.QZOV", "trade.init");
  for (const [selector, handle] of Object.entries(handlers)) {
    onTap(trade.$el, selector, (event, button) => {
      trade.app.wechatPreventDefault(event);
      handle(trade, event, button);
    });
  }
}

/** `isLogin` can come late, and the tap doesn't wait for it. */
function recordLogin({ product }: TradeModule, fields: Record<string, string>) {
  product.onLoad("isLogin", (isLogin) => recordStep(isLogin === false ? "noLogin" : "hasLogin", fields));
}

function tapCart(trade: TradeModule, event: Event) {
  const { app, product } = trade;
  product.onLoad(["scene", "skuItem", "feTrade"], (scene, { skuH5Url }, { cartClick }) => {
    // Leaves out the embedded flow. The first step below calls `recordStep` itself and is recorded
    // in every scene.
    const recordOnOwnPage: typeof recordStep = (...step) => scene !== "miniBuy" && recordStep(...step);
    recordStep("addCartBtnClick", { scene });
    recordLogin(trade, { source: "cart", scene });
    // The order matters: the separate SKU page comes first, then a module's own handler, and only
    // then the cart of this page. The tap has been recorded before either of them can end it.
    if (skuH5Url) return app.onSkuH5();
    if (cartClick) return cartClick(event);

    if (trade.type === "sku") {
      trade.cart(event);
      recordOnOwnPage("addCartSkuBtnClick");
    } else {
      // On the page itself the buyer may still have to choose; then the panel opens with "cart" as
      // its purpose. Inside the panel this question isn't asked.
      product.needDecision((needsDecision) => {
        if (needsDecision) app.onSku((panel) => panel.show("cart"));
        else trade.cart(event);
        recordOnOwnPage(needsDecision ? "selectSKU" : "noNeedSelectSku", { source: "cart" });
      });
    }
    recordClick(`trade-${trade.type}-cart`);
  });
}

function tapBuy(trade: TradeModule, event: Event) {
  const { app, product } = trade;
  // Needs both the partner's app and the flag in the URL, and ends before the tap is tracked as a
  // buy.
  if (/orvqcentriva/i.test(navigator.userAgent) && location.href.includes("callUpVendaro=true")) {
    return callUpFromPartnerApp();
  }
  track("trade.buy.click", "trade.init");
  product.onLoad(["scene", "bizCode", "skuItem", "feTrade"], (scene, bizCode, { skuH5Url }, { buyClick }) => {
    recordStep("buyNowClick", { scene, bizCode });
    recordLogin(trade, { source: "buynow", scene, bizCode });
    if (skuH5Url) return app.onSkuH5();
    if (buyClick) return buyClick(event);

    // The claim is handed to `buy` as a step with the order and a `goOn` callback. On the page it
    // is reached only once nothing is left to decide, so opening the panel claims no coupons.
    const claimAndBuy = () => trade.buy(event, (order, goOn) => claimCoupons(app, order, goOn));
    if (trade.type === "sku") claimAndBuy();
    else {
      product.needDecision((needsDecision) => {
        if (!needsDecision) return claimAndBuy();
        app.onSku((panel) => panel.show("buy"));
        recordStep("selectSKU");
      });
    }
    recordClick(`trade-${trade.type}-buy`);
  });
}

function callUpFromPartnerApp() {
  const callUp = () => {
    // Read only after the script has loaded, since the script is what should define it; if it
    // isn't a function, nothing happens.
    const callApp: unknown = Reflect.get(window, "@orvq/callapp-vendaro");
    if (typeof callApp !== "function") return;
    callApp(location.href, { callType: "scheme", scheme: "vndqopen", package: "com.vendaro.vendaro" });
  };
  getScript(`//${assetsHost}/mvndq/callapp-vendaro/0.0.18/index.js`, callUp, reportLoadFailure);
}

function tapOk(trade: TradeModule, event: Event) {
  // What OK means depends on the purpose for which the panel was opened. With any other purpose
  // the tap does nothing.
  const action = trade.toDecisionAction;
  if (action !== "cart" && action !== "buy") return;
  track(`trade.${action}.click`, "trade.init");
  trade[action](event);
  recordStep(action === "cart" ? "addCartSkuBtnClick" : "buyNowSkuBtnClick");
}

function tapAction({ product }: TradeModule) {
  track("trade.action.click", "trade.init");
  product.onLoad(["feTrade", "trade"], (feTrade, trade) => {
    // A module's URL goes before the server's; with neither, no window opens.
    const url = feTrade.actionUrl || trade.actionUrl;
    if (url) openWindow(url);
  });
}

function tapStore(_trade: TradeModule, _event: Event, { dataset: { url } }: HTMLElement) {
  try {
    // The throw leads to the message below and skips the click record. A button without a URL
    // opens nothing, but its click is still recorded.
    if (url && !isSafeUrl(url)) throw new Error(`no store page: ${url}`);
    if (url) openWindow(url);
    record(storeButtonLogkey("click"), "CLK");
  } catch {
    toast("查看附近门店失败");
  }
}
