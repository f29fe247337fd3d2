/*
 * Puts the bar on the page unless it is there already, then starts the parts that live in it:
 * trade, modules of other teams, the strip, the switches and the favourite cell. They share the
 * product, through which data and changes reach them, and the bar's element. The markup has to
 * come first, because the parts look up their cells while they are being built.
 */
import { guarded } from "../../shared/guarded";
import { safeUrl } from "../../shared/urls/safe-url";
import type { App } from "../app/app";
import { actsAsButton, div, findAll, inCashBackApp, pageApp } from "../kit";
import type { Product } from "../model/product";
import TradeModule from "../trade/trade-module";
import ActionModules from "./action-modules";
import ActionBarBanner from "./banner";
import FavToggle from "./favourite";
import ActionBarSwitch from "./switches";
import barTemplate from "./template";

const findContainer = () => document.getElementById("s-actionBar-container");

/** The bar at the foot of the page. */
export default class ActionBar {
  readonly app: App = pageApp();
  /** An item without a bar gets one that is in no document, since its redirects and modules still have to run. */
  readonly $el: HTMLElement;
  trade?: TradeModule;
  mods?: ActionModules;

  constructor(readonly product: Product) {
    // A server may have written the bar into the page.
    if (!findContainer()) {
      // The lookup below runs straight after this, so it finds the bar only if the markup was
      // inserted by then; otherwise the parts work on a detached element.
      product.onLoad(["tags", "detailData", "trade"], (tags, detailData, trade) =>
        document.body.insertAdjacentHTML("beforeend", barTemplate({ tags, detailData, trade })),
      );
    }
    this.$el = findContainer() ?? div("");
    this.init();
  }

  private init() {
    const { product, app, $el } = this;
    const part = (selector: string) => $el.querySelector<HTMLElement>(selector) ?? undefined;
    // Trade starts unguarded and ahead of the rest, so if it throws, none of the companions start.
    // Those are guarded one by one, and a missing cell is replaced by a detached element where a
    // part needs one.
    this.trade = new TradeModule({ product, app, type: "index", $el: part(".trade") ?? div("") });
    const companions = [
      () => (this.mods = new ActionModules({ product, app, $el: part(".mods-wrap") ?? div("") })),
      () => new ActionBarBanner(product),
      () => new ActionBarSwitch({ product, app, $el }),
      () => new FavToggle({ product, $el: part(".addfav") }),
    ];
    for (const start of companions) guarded(start, undefined);
    for (const cell of findAll($el, "div.cell")) cell.addEventListener("keydown", actsAsButton.onkeydown);

    product.onLoad(["scene", "seller"], (scene, { shopUrl, chvqUrl }) => {
      // Without a scene, or in "lumeria", the cells keep the links that the markup gave them.
      if (!scene || scene === "lumeria") return;
      part(".toshop")?.setAttribute("href", safeUrl(shopUrl) ?? "");
      part(".support")?.setAttribute("href", safeUrl(chvqUrl) ?? "");
    });
    if (inCashBackApp()) part(".support")?.setAttribute("target", "");
  }
}
