/*
 * Rebuilds the bar's cart link with a label and, when the count is known, the number of items and
 * the cart's address. It can be called again with each new count.
 */
import { element } from "../../../../shared/markup";
import { mallCartHosts, marketplaceCartHost } from "../../../../shared/settings/mall";
import { serviceUrl } from "../../common/environment";
import { pageConfig } from "../../common/page-config";

/** A count below 0 says that it isn't known. */
export function showCartCount(item: Element | null | undefined, value: unknown) {
  const link = item?.querySelector("a");
  const count = Number(value);
  // `Number` turns null, an empty string and false into 0, so these are refused before they can
  // pass for an empty cart.
  if (!item || !link || (!value && value !== 0) || Number.isNaN(count)) return;

  link.textContent = "";
  if (item.className.includes(" cart"))
    link.append(element("span", { class: "mini-cart-line" }), element("s"));
  link.append("购物车");
  // The label has been rewritten by now, so an unknown count leaves the link without a number.
  if (count < 0) return item.classList.remove("mini-cart");

  // A count of 7 gets the extra class `mc-pt3`, and 12 doesn't.
  link.append(element("span", { class: count < 10 ? "mc-count mc-pt3" : "mc-count" }, count), "件");
  link.id = "mc-menu-hd";
  link.href = pageConfig().toVendaroCart
    ? `//${marketplaceCartHost}/cart.htm?from=btop`
    : serviceUrl(mallCartHosts, "/cart/myCart.htm?from=btop");
  item.classList.add("mini-cart", "menu");
}
