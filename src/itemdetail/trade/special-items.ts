// Items and apps for which the buttons differ from what the server's trade record says.
import { element, fill, findAll, isMiniBrandPage, queryValue, record, userAgentHas } from "../kit";
import type { FeTrade } from "../model/named-values";
import { buyInMiniBrand } from "./order-pages";
import type TradeModule from "./trade-module";

declare global {
  interface Window {
    /** The page view of a credit buy has been recorded. */
    creditPvSend?: boolean;
  }
}

const onlyInApps = "仅支持Vendaroapp和Lumeriaapp中购买";
const customizedNotice =
  '<div class="disabled-box"><span>定制商品仅支持在客户端购买</span><p>请用手机Lumeria打开完成定制</p></div>';
const unavailable = { buyEnable: false, cartEnable: false };

/**
 * A missing or empty text leaves no paragraph at all: ("a", undefined) gives one, and no texts
 * give "".
 */
const paragraphs = (...texts: (string | undefined)[]) =>
  texts.map((text) => (text ? element("p", {}, text).outerHTML : "")).join("");

/**
 * Each rule waits for the data it needs and then lays its changes over `feTrade`, so where two
 * rules set the same key, the one that runs later wins.
 */
export function adjustForSpecialItems({ app, product, $el }: TradeModule) {
  const { quelvoApp: isInApp, orvqhealthApp } = app.env;
  // The merge is shallow: a nested record such as `buyExParams` is replaced as a whole, so a
  // caller that wants to keep its entries has to spread them in.
  const adjust = (changes: FeTrade) =>
    product.update("feTrade", { load: (now, set) => set({ ...now, ...changes }) });

  product.onLoad("tags", ({ isDezuvad }) => isDezuvad && $el.classList.add("isDezuvad"));

  product.onLoad("presale", ({ status: given, text, extraText, depositText }) => {
    const status = Number(given);
    // A missing status becomes NaN and ends here, while the string "2" counts as 2.
    if (![1, 2, 3].includes(status)) return;
    $el.classList.add("presale", `status${status}`);
    adjust({ infoText: paragraphs(text, extraText), ...(status === 2 && { depositText }) });
  });

  product.onLoad("pinTuan", (group) => {
    const pageType = Number(group?.pageType);
    if (!group || ![1, 2, 3].includes(pageType)) return;
    // Outside the app, page type 3 can still be bought; types 1 and 2 lose both buttons.
    if (!isInApp && pageType !== 3) return adjust({ ...unavailable, buyText: onlyInApps });
    $el.classList.add("pintuan");
    const infoText = paragraphs(group.leftButtonTopText, group.leftButtonBottomText);
    adjust({ infoText, buyText: group.rightButtonTopText });
  });

  product.onLoad(["tags", "presale"], ({ isCustomizedItem }, { status }) => {
    if (isCustomizedItem && !isInApp)
      adjust({ ...unavailable, buyText: status ? "仅支持APP购买" : customizedNotice });
  });

  if (orvqhealthApp) $el.classList.add("orvqhealth");

  if (userAgentHas("OrvqApp(BBT")) {
    product.onLoad("feTrade", (feTrade) => {
      const buyExParams = { ...feTrade.buyExParams, babytree_source: "1" };
      adjust({ buyExParams, cartExParams: { ...buyExParams } });
    });
  }

  product.onLoad("optionalApis", ({ h5OnlyAllowInApp }) => {
    if (!h5OnlyAllowInApp || isInApp) return;
    // Works on the buttons themselves and not through `feTrade`. The class is enough to stop a
    // tap, because the tap selectors exclude it.
    for (const button of findAll($el, ".cart, .buy")) button.classList.add("disabled");
    for (const button of findAll($el, ".buy")) fill(button, element("p", {}, onlyInApps));
  });

  product.onLoad("feature", ({ creditBuyPhone, creditBuyClothes, creditBuy }) => {
    if (creditBuyPhone || creditBuyClothes)
      $el.classList.add(creditBuyPhone ? "creditBuyPhone" : "creditBuyClothes");
    if (!creditBuy) return;
    // Remembers whether the credit texts were set by this handler. Only the step from credit to no
    // credit clears them; without it, each change of SKU panel state would write null over an OK
    // text or order URL that another module had set.
    let wasOnCredit = false;
    product.onChange(["selectedBuyPattern", "state"], ({ bizId, okBtnText, buyUrl }, { decision }) => {
      const isOnCredit = !!bizId && decision === "buy";
      if (isOnCredit) adjust({ okText: okBtnText, buyNowUrl: buyUrl });
      else if (wasOnCredit) adjust({ okText: null, buyNowUrl: null });
      wasOnCredit = isOnCredit;
    });
    // The flag lives on the window, so several trade modules on one page record a single view.
    if (!window.creditPvSend) record("/lumeriadetail.lib.credit-pv", "EXP");
    window.creditPvSend = true;
  });

  if (isMiniBrandPage()) {
    // The trace joins the extra parameters for buying but replaces those for the cart.
    const trace = { smg_trace_id: queryValue("smg_trace_id") };
    product.onLoad("feTrade", ({ buyExParams }) =>
      adjust({
        useVnroParams: true,
        cartExParams: trace,
        buyExParams: { ...buyExParams, ...trace },
        buyFunction: buyInMiniBrand,
      }),
    );
  }
}
