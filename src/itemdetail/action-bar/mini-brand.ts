/*
 * Relabels the shop cell, may add a floating cart, and sends taps on the shop, support and cart to
 * the host mini-program. Where the host's bridge can't take a tap on the shop or support cell, the
 * page navigates to the cell's link itself. Labels and cart are set at once, but the tap handlers
 * wait for `withMiniProgram` to call back.
 */
import { floatingCartImage } from "../../shared/settings/item-detail";
import { isSafeUrl, navigate } from "../../shared/urls/safe-url";
import {
  actsAsButton,
  element,
  findAll,
  inPaymentMiniProgram,
  onTap,
  queryValue,
  recordMiniBrand,
  stopEvent,
  userAgentHas,
  withMiniProgram,
} from "../kit";
import type { BarPart } from "./switches";

/** Inside a brand's mini-program, the bar's cells lead to that program's own pages. */
export function fitToMiniBrand({ app, product, $el }: BarPart) {
  const isShopScene = location.href.includes("scenes=lumeriashop");
  const inOurApp = userAgentHas("VNDQ", "LMR");
  const inKnownHost = inOurApp || inPaymentMiniProgram();
  // "pages/home/home" becomes "/pages/home/home" in a known host and stays relative elsewhere.
  const pagePath = (path: string) => (inKnownHost ? `/${path}` : path);

  for (const label of findAll($el, ".toshop span")) label.textContent = isShopScene ? "店铺" : "首页";
  const cartImage = element("img", { src: floatingCartImage, alt: "购物车" });
  const cart = element("a", { class: "mini-brand-cart", ...actsAsButton }, cartImage);
  if (inKnownHost) document.body.append(cart);

  withMiniProgram((my) => {
    // `url` goes to the host, `href` is the fallback for the page's own navigation. They differ
    // for support, whose host needs an absolute address.
    function openOutside(href: string | null, url = href) {
      if (my?.postMessage && inOurApp && isSafeUrl(url))
        my.postMessage({ type: "navigateTo", mode: "outside", url });
      else navigate(href);
    }

    onTap($el, ".toshop", (event, cell) => {
      stopEvent(event);
      if (isShopScene) openOutside(cell.getAttribute("href"));
      else if (my?.postMessage) my.postMessage({ type: "popToHome", url: pagePath("pages/home/home") });
      else navigate(cell.getAttribute("href"));
    });
    onTap($el, ".support", (event, cell) => {
      stopEvent(event);
      const href = cell.getAttribute("href") ?? "";
      // On an http page, "//chat.test" resolves to http first, and the replacement then makes it
      // https; the fallback keeps the link as written.
      openOutside(href, new URL(href, location.href).href.replace(/^http:/, "https:"));
    });
    cart.addEventListener("click", () => {
      product.onLoad("item", ({ itemId }) => recordMiniBrand("cart-link", itemId));
      my?.navigateTo?.({ url: pagePath("pages/webview-cart/index") });
    });
  });

  const source = { source: queryValue("miniapp_source"), store_id: queryValue("store_id") };
  app.tallyx("lumeriadetail.lib.minibrandexp", source, "GET", "EXP");
}
