/*
 * Builds the HTML string of the item's purchase bar from its tags, the seller's links and the
 * trade state. Each optional cell is guarded by a condition, and auto financing items get an empty
 * string. Because the elements are serialized at the end, listeners added to them here would be
 * lost; behaviour has to be attached once the markup is in the page.
 */
import { brandShopUrls } from "../../shared/settings/item-detail";
import { div, element, icon, link, newWindow } from "../kit";
import type { ProductValues } from "../model/named-values";

const label = (text: string) => element("span", {}, text);

function tradeButton(name: string, markup: string) {
  const button = element("a", { class: name, role: "button" });
  button.innerHTML = markup;
  return button;
}

function shopCell(url: string) {
  const content = [icon("shop"), label("店铺")];
  // A div doesn't follow its `href` by itself, so for the listed shops a script has to read the
  // attribute.
  return brandShopUrls.includes(url)
    ? element("div", { class: "toshop cell toshopapple", href: url, role: "link", tabindex: 0 }, ...content)
    : link(url, { class: "toshop cell", ...newWindow }, ...content);
}

/** The bar's markup. Its companions find their parts by these classes. */
export default function barTemplate({
  tags,
  detailData,
  trade,
}: Pick<ProductValues, "tags" | "detailData" | "trade">) {
  if (tags.isAutoFinancing) return "";
  const { shopUrl, chvqUrl } = detailData.seller ?? {};
  const hasFavourite = !tags.isPrescriptionDrug && !tags.isOtcDrug && !tags.isCloudShopItem;
  // Only an explicit false removes the cart button; a missing `cartEnable` keeps it.
  const hasCart = trade.cartEnable !== false;
  const cells = div(
    `action-bar-wrap j-bottom-bar${tags.isDezuvad ? " isDezuvad" : ""}`,
    shopUrl && shopCell(shopUrl),
    chvqUrl && link(chvqUrl, { class: "support cell", ...newWindow }, icon("support"), label("客服")),
    hasFavourite &&
      element("div", { class: "addfav cell", role: "button", tabindex: 0 }, icon("star"), label("收藏")),
    div("mods-wrap"),
    div(
      "trade",
      hasCart && tradeButton("cart", trade.cartText || "加入购物车"),
      // An item that can't be had at all still shows its buy text, which says why.
      (trade.buyEnable !== false || !hasCart) && tradeButton("buy", trade.buyText || "立即购买"),
    ),
  );
  const container = element("div", { id: "s-actionBar-container" }, cells);
  return element("section", { class: "actionBar-bg", "aria-label": "购买" }, container).outerHTML;
}
