/*
 * Assembles the overlay in which the buyer chooses address, SKU, services, amount and payment
 * plan, with a summary above them and the subtotal and trade buttons below. The parts don't call
 * each other; they meet in the product that each is given. All of them are built once in the
 * constructor, and `show` and `hide` only open and close the result.
 */
import { deliveryRow } from "../column/delivery-row";
import { div } from "../kit";
import type { Product } from "../model/product";
import TradeModule from "../trade/trade-module";
import Cover from "../widgets/cover";
import { amountChooser, confirmTypedAmount } from "./amount";
import { propertyChooser } from "./properties";
import { installmentChooser, serviceChooser } from "./services";
import { choiceSummary, subtotal } from "./summary";
import "./sku-panel.css";

/** Where the buyer chooses. It holds no state: each part writes to the model and shows what the model says. */
export default class SkuPanel {
  private cover: Cover;
  private trade: TradeModule;

  constructor(product: Product, { className = "" }: { className?: string } = {}) {
    const parts = [
      ["hideAddress", deliveryRow(product)],
      ["hideSku", propertyChooser(product)],
      ["hideService", serviceChooser(product)],
      ["hideNumber", amountChooser(product)],
      ["hideInstallment", installmentChooser(product)],
    ] as const;
    // A hidden part stays in the page, so it is up to date when its flag is lifted. A missing flag
    // counts as shown.
    product.onChange("skuView", (view) => {
      for (const [flag, part] of parts) part.hidden = !!view[flag];
    });

    const buttons = div("trade");
    this.cover = new Cover({
      title: "选择商品",
      className: `sku-panel ${className}`,
      header: choiceSummary(product),
      contentBody: div("", ...parts.map(([, part]) => part)),
      hasFooter: true,
      contentFooter: div("", subtotal(product), buttons),
    });
    // It listens on the container, so it also covers buttons that are put in later.
    confirmTypedAmount(buttons);
    this.trade = new TradeModule({ product, type: "sku", $el: buttons });
  }

  /** With "cart" or "buy" it has one OK button; else both. */
  show(action?: string) {
    // Set before the cover opens, so that the buttons of an earlier call don't show first.
    this.trade.update({ toDecisionAction: action === "cart" || action === "buy" ? action : "sku" });
    this.cover.show();
  }

  hide() {
    this.cover.hide();
  }
}
