import { div, element, fill, priceTag, retryNotice, span } from "../kit";
import { notSoldHere } from "../model/bounds";
import type { ProductValues } from "../model/named-values";
import type { Product } from "../model/product";
import { showGallery } from "./gallery";

/** The top of the page: images, price, title, postage and sales. */
export default class Head {
  constructor(product: Product) {
    const gallery = document.getElementById("J_gallery");
    const summary = document.getElementById("J_summary");
    if (!gallery || !summary) return;
    const price = div("price-line");
    const title = div("title");
    const adds = div("adds");
    fill(summary, price, title, adds);

    product.onChange("item", (item) => {
      if (item.title) document.title = item.title;
      const heading = element("h1", {}, item.title || "商品信息暂时无法显示");
      const reload = !item.title && retryNotice("请稍后再试");
      fill(title, heading, item.subtitle && element("p", {}, item.subtitle), reload);
    });
    product.onChange(
      ["skuSummary", "currency", "disabledItem", "item", "trade"],
      (choice, currency, disabled, item, { buyEnable }) => {
        // Of a place that isn't served, the server may say no more than that.
        const isSoldOut = choice.quantity === 0 || buyEnable === false;
        // Values that are computed once would keep the gaps of the missing document, so the whole page loads again.
        const notice = isSoldOut
          ? span("state", choice.quantityText || notSoldHere.quantityText)
          : item.title && retryNotice("价格和库存暂时无法获取");
        fill(price, ...(priceLine(choice, currency) ?? [notice]), disabled && span("state", "已下架"));
      },
    );
    product.onChange("module-adds/index", ({ postage, sellCount, from }) =>
      fill(adds, ...[postage, sellCount && `月销 ${sellCount}`, from].map((text) => text && span("", text))),
    );
    showGallery(gallery, product);
  }
}

function priceLine({ price, subPrice }: ProductValues["skuSummary"], currency: string) {
  if (!price?.priceText) return undefined;
  return [
    priceTag(price.priceText, currency),
    price.priceTitle && span("badge", price.priceTitle),
    subPrice?.priceText &&
      span("sub-price", subPrice.priceTitle, element("s", {}, currency, subPrice.priceText)),
  ];
}
