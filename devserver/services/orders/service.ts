/*
 * Takes purchases from the item page: order pages at several addresses share one pair of handlers,
 * and two gateway calls fill the cart and claim coupons. Cart, coupons and catalog live in the
 * marketplace's state, so a coupon claimed here lowers the bill on the order page and is removed
 * when the order is placed. Both calls need a signed-in buyer, and business failures leave as a
 * `GatewayError` whose text is a code, "::" and a message.
 */
import {
  marketplaceH5Host,
  marketplaceMainHost,
  openPlatformHost,
} from "../../../src/shared/settings/item-detail.ts";
import { asArray, asRecord, asString } from "../../../src/shared/values/objects.ts";
import { parseJson } from "../../../src/shared/values/parse-json.ts";
import type { Marketplace, Service } from "../../server/api.ts";
import { requireNick } from "../account/sessions.ts";
import { Carts } from "../cart/carts.ts";
import { type ApiRequest, GatewayError, requiredString } from "../gateway/api.ts";
import { Catalog } from "../items/catalog.ts";
import { sellerOf } from "../items/detail-data.ts";
import { orderHost, orderPath } from "../items/links.ts";
import { yuan } from "../items/skip-data.ts";
import { orderPage, placedOrderPage, placedOrderPath } from "./order-page.ts";
import { checkPurchase, Refusal } from "./purchase.ts";
import { Coupons } from "./state.ts";

/** The mall's, the marketplace's, and those for brands' mini-programs, the cash-back app and customised items. */
const orderPages = [
  { host: orderHost, path: orderPath },
  { host: marketplaceH5Host, path: "/cart/order.html" },
  { host: marketplaceH5Host, path: "/awp/base/buy.htm" },
  { host: marketplaceMainHost, path: "/order/index.html" },
  { host: openPlatformHost, path: "/order/wapCustomization.htm" },
];

/** Where a purchase goes from the item page. Nothing that the page says is believed: all is checked again. */
export const service: Service = {
  routes: [
    ...orderPages.map((page) => ({ ...page, handle: orderPage })),
    {
      host: [...new Set(orderPages.map(({ host }) => host))],
      path: placedOrderPath,
      handle: placedOrderPage,
    },
  ],
  gatewayApis: [
    { name: "gatx.trade.addBag", handle: addToCart },
    { name: "gatx.vendaro.detail.multiApplyCoupon", handle: claimCoupon },
  ],
};

function addToCart(request: ApiRequest, marketplace: Marketplace) {
  const nick = requireNick(request, marketplace);
  const carts = marketplace.state(Carts);
  // The cart is searched by item and variant only; the chosen service plays no part in finding
  // what is held.
  const key = { itemId: requiredString(request, "itemId"), skuId: asString(request.data.skuId) };
  const { divisionId: areaId, serviceId } = asRecord(parseJson(requiredString(request, "exParams")));
  const service = asString(serviceId);
  // Undefined when the cart has no such line; `checkPurchase` then counts from 0.
  const held = carts
    .list(nick)
    .find(({ itemId, skuId }) => itemId === key.itemId && skuId === key.skuId)?.amount;
  try {
    // `service` and `areaId` come from `exParams` and override fields of the same names in the
    // data. The cart gets the checked `amount`, a number, instead of the text that was sent.
    const { amount } = checkPurchase(marketplace.state(Catalog), { ...request.data, service, areaId }, held);
    return carts.add(nick, { ...key, amount, service });
  } catch (error) {
    // Only refusals become an answer for the buyer; any other error keeps its identity.
    throw error instanceof Refusal ? new GatewayError(`FAIL_BIZ_ADD_CART::${error.message}`) : error;
  }
}

function claimCoupon(request: ApiRequest, marketplace: Marketplace) {
  const nick = requireNick(request, marketplace);
  // Only the first entry of the list is claimed.
  const [claim] = asArray(parseJson(requiredString(request, "itemApplyParams")));
  const offer = marketplace.state(Catalog).get(asString(asRecord(claim).itemId));
  // The seller that the page names must be the one the catalog has for this item, otherwise the
  // claim fails just as for an item without a coupon.
  if (!offer?.coupon || sellerOf(offer).userId !== requiredString(request, "sellerId")) {
    throw new GatewayError("FAIL_BIZ_NO_COUPON::优惠券不存在");
  }
  // The entry must be spelled exactly as `readOrder` looks it up and `place` deletes it. Being in
  // a set, a repeated claim still leaves one coupon.
  marketplace.state(Coupons).add(`${nick} ${offer.goods.itemId}`);
  return { tip: `已领取${yuan(offer.coupon.offCents)}元优惠券` };
}
