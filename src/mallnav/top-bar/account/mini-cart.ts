import { pageFramework } from "../../../platform/tessel/page-framework";
import { whenBack } from "../../../shared/departure";
import { element, fill } from "../../../shared/markup";
import { sendImage } from "../../../shared/network/beacon";
import { statisticsLogHost } from "../../../shared/settings/error-reporting";
import type { TopBar } from "../kernel";
import { cartLabel } from "../menus/elements";
import { loadForMenu, scriptRelease } from "../outside-scripts";
import { assetUrl, cartPageUrl } from "../util/urls";
import { cartAppId, findCount, readStoredCount } from "./cart-count";

const name = "fn-mini-cart";
/** Its pages show the count, but no panel. */
const appWithoutPanel = 19;
/** As a count: the cart is switched off for this visitor. */
const switchedOff = -1;

export function startMiniCart(bar: TopBar) {
  const item = bar.util.$("J_MiniCart");
  const headLink = item?.querySelector("a");
  let isOff = false;
  let awaitsCount = false;

  const hasNoPanel = () => cartAppId() === appWithoutPanel || (isOff && !bar.isMobile);

  function update() {
    const stored = readStoredCount();
    isOff = stored.isOff;
    findCount(stored, setCartNum);
  }

  function setCartNum(count: unknown) {
    if (typeof count !== "number" || Number.isNaN(count) || isOff || !item || !headLink) return;
    const { MiniCart } = window;
    if (count < 0) {
      isOff = count === switchedOff;
      if (MiniCart) off();
    }
    fill(headLink, ...cartLabel(!isOff && element("strong", { id: "J_MiniCartNum", class: "h" }, count)));
    Object.assign(headLink, { href: cartPageUrl, id: "mc-menu-hd" });
    item.classList.add("mini-cart", "menu");
    item.classList.toggle("menu-empty", hasNoPanel());
    if (MiniCart) Object.assign(MiniCart, { cartNum: count, isExpired: true });
    // The menu was first opened before the count came, so the panel took the cart for closed.
    if (awaitsCount && !isOff) startPanel();
  }

  function off() {
    const panel = item?.querySelector(".menu-bd-panel");
    if (!panel) {
      item?.classList.add("menu-empty");
      return false;
    }
    panel.innerHTML = window.MiniCart?._parseMsg(" ") ?? "";
    panel.classList.add("mini-cart-closed");
    return true;
  }

  function renderMenu() {
    if (hasNoPanel()) {
      item?.classList.add("menu-empty");
      return false;
    }
    if (window.MiniCart) window.MiniCart.render();
    else pageFramework().ready(loadPanel);
    return true;
  }

  function loadPanel() {
    const url = assetUrl(`/vndq/mini-cart/${scriptRelease(bar, name)}/index-min.js`);
    // The bar may have been rebuilt for another member meanwhile.
    const onLoad = () => document.contains(item) && startPanel();
    loadForMenu(url, onLoad, () => bar.set(name, "isRender", false));
  }

  function startPanel() {
    const count = bar.util.$("J_MiniCartNum")?.textContent;
    awaitsCount = !count;
    if (isOff || !count) return void off();
    item?.querySelector(".menu-bd-panel")?.classList.remove("mini-cart-closed");
    window.MiniCart?.init(count, true);
  }

  if (item) {
    item.classList.add("menu-empty");
    headLink?.addEventListener("click", () => {
      item.classList.remove("menu-hover");
      if (window.MiniCart) window.MiniCart._clicked = false;
      sendImage(`//${statisticsLogHost}/vndqcart.1.56&t=${Date.now()}`);
    });
    update();
    // The browser may have kept the page while the visitor put something into the cart. A rebuilt bar has its own item.
    whenBack(() => item.isConnected && update());
  }
  window.MiniCart?.reset();
  bar.set(name, {
    exports: { update, setCartNum, off, renderMenu },
    cbRender: "renderMenu",
    isRender: false,
  });
}
