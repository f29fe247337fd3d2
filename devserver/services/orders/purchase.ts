// What cart and order pages check, and what a purchase costs.
import type { ServiceOption } from "../../../src/itemdetail/model/sku-types.ts";
import { asString } from "../../../src/shared/values/objects.ts";
import { areas, defaultAreaId } from "../areas/areas.ts";
import type { Catalog } from "../items/catalog.ts";
import type { Offer, Variant } from "../items/offer.ts";
import { isDeliverable, postageCents } from "../items/skip-data.ts";

/** Its message is for the buyer. */
export class Refusal extends Error {}

/**
 * A request that has passed `checkPurchase`: the offer and variant are the catalog's objects, not
 * copies made here, and `areaId` is a known area to which the offer is delivered.
 */
export interface Purchase {
  offer: Offer;
  variant: Variant;
  amount: number;
  services: ServiceOption[];
  areaId: string;
}

type PurchaseRequest = Partial<Record<"itemId" | "skuId" | "quantity" | "service" | "areaId", unknown>>;

/** `held` is how many the buyer has in the cart already. */
export function checkPurchase(catalog: Catalog, request: PurchaseRequest, held = 0): Purchase {
  const offer = catalog.get(asString(request.itemId));
  if (!offer || offer.isOffShelf) throw new Refusal("商品不存在或已下架");
  const variant = offer.variants.find(({ skuId }) => skuId === asString(request.skuId));
  if (!variant) throw new Refusal("请选择有效的商品规格");
  // Accepts 1 to 999999 in plain digits; "0", "01", "1.5" and "-2" are refused before `Number`
  // sees them.
  if (!/^[1-9]\d{0,5}$/.test(asString(request.quantity))) throw new Refusal("购买数量不正确");
  const amount = Number(request.quantity);
  // A limit of 0 or none means no limit. What is in the cart counts too: with 2 held and a limit
  // of 3, adding 2 is refused.
  if (variant.limit && held + amount > variant.limit) throw new Refusal(`该商品每人限购${variant.limit}件`);
  // Compared with null, not tested for truth, because a stock of 0 means sold out.
  if (variant.stock !== null && held + amount > variant.stock) throw new Refusal("商品库存不足");
  const areaId = asString(request.areaId) || defaultAreaId;
  if (!areas.has(areaId) || !isDeliverable(offer, areaId)) throw new Refusal("该地区暂不配送");
  return { offer, variant, amount, areaId, services: servicesOf(offer, variant, asString(request.service)) };
}

/** From "service|option-service|0", each with its price for this variant. */
export function servicesOf({ services }: Offer, { skuId }: Variant, choice = "") {
  // "7|2-9|0" gives the entries "7|2" and "9|0". Dropping empty pieces makes an empty choice yield
  // no services.
  const entries = choice.split("-").filter(Boolean);
  return entries.map((entry): ServiceOption => {
    const [id, optionId] = entry.split("|");
    const service = services?.allServices?.find(({ serviceId }) => serviceId === id);
    // A service with options needs one that matches; a service without them is its own option,
    // whatever follows the "|".
    const option = service?.uniqueServices
      ? service.uniqueServices.find(({ uniqueId }) => uniqueId === optionId)
      : service;
    if (!option) throw new Refusal("所选服务不存在");
    const prices = services?.sku2serviceMap?.[skuId]?.find(
      ({ serviceId }) => serviceId === id,
    )?.serviceSkuPrices;
    // The variant's entry is spread last, so its price replaces the general one. Without an entry
    // the option stays as it is.
    return { ...option, ...prices?.find(({ uniqueId }) => uniqueId === optionId) };
  });
}

export type BillLine = [label: string, cents: number];

/** The lines that add up to the total; discounts are negative. */
export function billOf(
  { offer, variant, amount, services, areaId }: Purchase,
  hasCoupon: boolean,
): BillLine[] {
  const goodsCents = variant.cents * amount;
  const discounts = offer.goods.labels.map((label): BillLine => {
    // "满199减50" takes 5000 cents off from 19900 cents of goods. A label of another form leaves
    // `min` undefined, the comparison with NaN fails, and the discount is 0.
    const [, min, off] = /^满(\d+)减(\d+)$/.exec(label) ?? [];
    // One item in each pair is at half price, rounded down: 5 items at 999 cents give -2 × 499 =
    // -998.
    if (label === "第2件半价") return [label, -Math.floor(amount / 2) * Math.floor(variant.cents / 2)];
    return [label, goodsCents >= Number(min) * 100 ? -Number(off) * 100 : 0];
  });
  // The minimum is measured on the goods alone, before label discounts, services and postage.
  if (hasCoupon && offer.coupon && goodsCents >= offer.coupon.minCents)
    discounts.push(["优惠券", -offer.coupon.offCents]);
  // Discounts of zero are dropped, but postage keeps its line even when it is free.
  return [
    ["商品金额", goodsCents],
    ...services.map(({ name = "", price }): BillLine => [name, Number(price) * amount]),
    ...discounts.filter(([, cents]) => cents),
    ["运费", postageCents(areaId)],
  ];
}
