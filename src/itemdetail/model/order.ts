// What a purchase is made of, read at one moment.
import Model from "../store/model";
import type { ProductValues } from "./named-values";
import type { Product } from "./product";

/** What the buyer sees and agrees to with a tap; the place is apart, since its prices can still be under way. */
const offerNames = [
  "selectedSku",
  "selectedService",
  "amount",
  "currentInstallment",
  "buyPrice",
  "servicePrice",
] as const;

/** Then where it goes, what the server and the page's modules say about it, who buys, and on what page. */
const names = [
  ...offerNames,
  ...(["areaId", "addressId", "etm", "etParams"] as const),
  ...(["item", "seller", "detailData", "skipData", "trade", "feTrade"] as const),
  ...(["tags", "feature", "optionalApis"] as const),
  ...(["sku2info", "limitInfo", "currentService", "isCustomService"] as const),
  ...(["selectedBuyPattern", "selectedSkuPattern"] as const),
  ...(["userInfo", "isLogin", "vqdz", "scene", "bizCode"] as const),
] as const;

type Names = (typeof names)[number];

/**
 * The purchase as it was at the tap. The sign-in, the order page, the app and the cart get it from here, however long
 * something is waited for, and whatever is chosen meanwhile.
 */
export type Order = Readonly<Pick<ProductValues, Exclude<Names, "isLogin">>> & {
  /** Missing while the check is under way. */
  readonly isLogin?: boolean | null;
};

export function freezeOrder(product: Product): Order {
  const order: Record<string, unknown> = {};
  for (const name of names) {
    product.onLoad(name, (value) => {
      // A value that is late belongs to no order.
      if (!Object.isFrozen(order)) order[name] = value;
    });
  }
  return Object.freeze(order) as Order;
}

/** The amount counts packs, which another place may have in another size. */
export const isSameOffer = (a: Order, b: Order) =>
  a.limitInfo.unitBuy === b.limitInfo.unitBuy && offerNames.every((name) => Model._isEqual(a[name], b[name]));
