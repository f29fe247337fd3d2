/*
 * Fits the bar to its surroundings in two passes. At construction, the user agent, the `ttid` and
 * the host app decide which cells go; after that, the item's `actionBar` and `feature` data can
 * hide more or change links whenever they change. Both passes use the same small methods on the
 * bar's element, and since these only hide, the order of the rules doesn't affect which cells
 * remain.
 */
import { brandShopUrl, carAppMarkers } from "../../shared/settings/item-detail";
import { navigate, safeUrl } from "../../shared/urls/safe-url";
import type { App } from "../app/app";
import {
  findAll,
  hide,
  inPaymentMiniProgram,
  isMiniBrandPage,
  onTap,
  queryValue,
  stopEvent,
  userAgentHas,
} from "../kit";
import type { Product } from "../model/product";
import { fitToMiniBrand } from "./mini-brand";

export interface BarPart {
  product: Product;
  app: App;
  $el: HTMLElement;
}

/** Hides what an app or the item's data doesn't want on the bar. Nothing is ever shown again. */
export default class ActionBarSwitch {
  private $el: HTMLElement;

  constructor(bar: BarPart) {
    this.$el = bar.$el;
    this.init(bar);
    this.initEvent(bar.product);
  }

  _hideActionBar() {
    // Hides the whole element, including the strip that the banner appends to the same container.
    this.$el.hidden = true;
  }

  _hideCart() {
    // Visibility rather than `hidden`, so the link keeps its space and its neighbours don't move.
    for (const link of findAll(this.$el, ".cart-link")) link.style.visibility = "hidden";
  }

  _hideCHVQ() {
    hide(this.$el, ".support");
  }

  _hideShop() {
    hide(this.$el, ".toshop");
  }

  _hideFav() {
    hide(this.$el, ".addfav");
  }

  _hideTrade() {
    hide(this.$el, ".trade");
  }

  _cartLink(url: string) {
    // An address that `safeUrl` gives nothing for leaves an empty `href`, not the earlier link.
    this.$el.querySelector(".cart-link")?.setAttribute("href", safeUrl(url) ?? "");
  }

  _shopLink(url: string) {
    this.$el.querySelector(".toshop")?.setAttribute("href", safeUrl(url) ?? "");
  }

  _onlyTrade() {
    this.$el.classList.add("onlyTrade");
  }

  private init(bar: BarPart) {
    const { app } = bar;
    onTap(this.$el, "div.toshopapple", (event) => {
      stopEvent(event);
      navigate(brandShopUrl);
    });

    const ttid = queryValue("ttid") ?? "";
    const inMapsApp = ttid.includes("@orvqmapora_");
    const inCarApp = carAppMarkers.some((marker) => ttid.includes(marker));
    const hasNoCells = app.env.orvqhealthApp || inPaymentMiniProgram();
    const inMiniApp = userAgentHas("OrvqApp(VNDQ-MINI");
    const hasOwnCart = app.env.lumeriaApp && app.compaticVersion("4.8.0");

    if (hasNoCells || inMapsApp || inCarApp) this._hideShop();
    if (hasNoCells || inMapsApp || inMiniApp) this._hideFav();
    if (hasNoCells || inMiniApp) this._hideCHVQ();
    if (inMapsApp || hasOwnCart) this._hideCart();
    if (inPaymentMiniProgram()) this._onlyTrade();
    // Brand pages are fitted within the same construction, before the data's switches are
    // subscribed to.
    if (isMiniBrandPage()) fitToMiniBrand(bar);
  }

  private initEvent(product: Product) {
    product.onChange(["actionBar", "feature"], (switches, { hideFavLink }) => {
      // Stands before the early return because `hideFavLink` comes from `feature` and has to work
      // for an item without any `actionBar` switches.
      if (hideFavLink || switches?.hideFav) this._hideFav();
      if (!switches) return;
      if (switches.hideActionBar) this._hideActionBar();
      if (switches.hideCHVQ) this._hideCHVQ();
      if (switches.hideShop) this._hideShop();
      if (switches.hideTrade) this._hideTrade();
      if (switches.hideCartLink) this._hideCart();
      if (switches.cartLink) this._cartLink(switches.cartLink);
      if (switches.shopLink) this._shopLink(switches.shopLink);
    });
  }
}
