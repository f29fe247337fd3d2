/*
 * Draws the panel's two read-only pieces: what has been chosen, and what it comes to. Both
 * subscribe to the product and redraw from its values, without writing to it.
 */
import { getFitUrl } from "../../render/components/image-fitting";
import { div, element, fill, priceTag, span, toYuan } from "../kit";
import { numberIfSet } from "../model/bounds";
import type { Product } from "../model/product";

const imageSizePx = 96;

/** Image, price, stock and the choice in words. */
export function choiceSummary(product: Product) {
  const image = element("img", { alt: "", width: imageSizePx, height: imageSizePx });
  const price = div("price-line");
  const stock = element("p", { class: "stock" });
  const choice = element("p", { class: "choice" });

  product.onChange(["skuSummary", "currency"], (summary, currency) => {
    const url = getFitUrl(summary.image, imageSizePx, imageSizePx);
    // Compares the attribute, because the `src` property returns the resolved address, which can
    // differ from the same URL as written.
    if (image.getAttribute("src") !== url) image.src = url;
    fill(price, summary.price?.priceText && priceTag(summary.price.priceText, currency));
    fill(stock, !summary.hideQuantity && summary.quantityText);
  });
  // Which value holds the words depends on the kind of item, so the subscription waits until that
  // is known.
  product.onLoad("isBundleItem", (isBundle) =>
    product.onChange(isBundle ? "subItemsSkuSummary" : "skuSummary", ({ selectInfo }) =>
      fill(choice, selectInfo.join(" ")),
    ),
  );
  const facts = element("div", { "aria-live": "polite" }, price, stock, choice);
  return div("choice-summary", image, facts);
}

/** What goods and services come to, once the choice has one price. */
export function subtotal(product: Product) {
  const line = element("p", { class: "subtotal" });
  const sources = [
    "buyPrice",
    "servicePrice",
    "amount",
    "limitInfo",
    "selectedSku",
    "skuMaps",
    "currency",
  ] as const;
  product.onChange(sources, (goods, services, amount, { unitBuy }, sku, skus, currency) => {
    // The amount counts purchase units: 2 units of 3 pieces are 6 pieces.
    const pieces = amount * unitBuy;
    // A missing goods price becomes NaN rather than 0, or the services alone would pass for the
    // subtotal. With goods at 1000, services at 500 and one piece this gives 1500 cents.
    const cents = ((numberIfSet(goods.value) ?? Number.NaN) + Number(services.value)) * pieces;
    // While an item with SKUs has none chosen, only the number of pieces is shown.
    if (Number.isNaN(cents) || (skus && !sku)) fill(line, `共${pieces}件`);
    else fill(line, span("", `共${pieces}件，小计`), priceTag(toYuan(cents), currency));
  });
  return line;
}
