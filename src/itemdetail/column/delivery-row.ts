import { actsAsButton, chevron, div, element, fill, span } from "../kit";
import type { Product } from "../model/product";
import { DeliveryChooser } from "../widgets/delivery-chooser";

/** Where the item goes, and when. A tap changes the place. */
export function deliveryRow(product: Product) {
  const root = element("div");
  const value = div("value");
  const onclick = () => DeliveryChooser.of(product).open();
  const row = element("div", { class: "row", ...actsAsButton, onclick }, span("l", "配送"), value, chevron());
  product.onChange(["delivery", "skipData"], ({ completedTo, to, promise }, { skuCore, trade }) => {
    // Of a place that isn't served, the server may say no more than that. The buyer still needs the way to another.
    const place = completedTo || to || (trade && !skuCore && "其他地区");
    fill(
      value,
      div("deliveryTo", "至 ", span("", place)),
      promise && element("p", { class: "aside" }, promise),
    );
    if (place && !row.parentNode) root.append(row);
  });
  return root;
}
