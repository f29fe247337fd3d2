/*
 * Puts the delivery row in place at once, and adds the seller's guarantees below it when that data
 * arrives. Without guarantees the row stands alone.
 */
import type { App } from "../app/app";
import { div, element, icon, span } from "../kit";
import { deliveryRow } from "./delivery-row";

/** The delivery area, and what the seller guarantees. */
export default function delivery(target: HTMLElement, _config: object, { product }: App) {
  target.append(deliveryRow(product));
  product.onLoad("consumerProtection", ({ items }) => {
    if (!items?.length) return;
    const guarantees = items.map(({ title, desc }) =>
      element("li", { title: desc }, icon("check", 14), title),
    );
    target.append(div("row", span("l", "保障"), element("ul", { class: "value guarantees" }, ...guarantees)));
  });
}
