/*
 * Makes the document that depends on the visitor and the moment: prices, stock, promotions,
 * delivery and whether the item can be bought. `skipDataOf` gathers it afresh from the offer at
 * each call, so changes in stock, a sale that has begun or another area show up the next time.
 * `inventoriesOf` covers the SKUs, `tradeOf` the buttons and their notice, and `deliveryOf` the
 * postage and promise. The last two rely on `isDeliverable` and on the visitor's area id, so they
 * agree with each other.
 */
import type { Promotion, SkipData, Trade } from "../../../src/itemdetail/model/documents.ts";
import type { Inventories, Inventory } from "../../../src/itemdetail/model/sku-types.ts";
import { mallHomeHost } from "../../../src/shared/settings/sites.ts";
import { areas, fullName, pathTo } from "../areas/areas.ts";
import { questions } from "../item-content/questions.ts";
import type { Catalog } from "./catalog.ts";
import { questionsUrl } from "./links.ts";
import { type Offer, toCents, type Variant } from "./offer.ts";

export interface Visitor {
  /** 0 when signed out. */
  userId: number;
  areaId: string;
  /**
   * Shown only in the pickup notice of supermarket items.
   */
  storeName?: string;
}

const farProvince = "650000";

/**
 * Drops trailing zeros: 2990 becomes "29.9" and 4700 becomes "47".
 */
export const yuan = (cents: number) => String(cents / 100);

export const postageCents = (areaId: string) => (pathTo(areaId)[0] === farProvince ? 1500 : 0);

/**
 * An area can end at a city or go down to a district. With a district, the city's list must
 * contain it; with only a city, being served at all is enough. A province alone leaves `city` as
 * "", which isn't in `soldIn`, so it counts as not deliverable. Offers without `soldIn` go
 * everywhere.
 */
export function isDeliverable({ soldIn }: Offer, areaId: string) {
  const [, city = "", district] = pathTo(areaId);
  return !soldIn || (district ? !!soldIn[city]?.includes(district) : city in soldIn);
}

export function skipDataOf(offer: Offer, visitor: Visitor, catalog: Catalog): SkipData | undefined {
  const { goods, coupon, soldIn, isOffShelf } = offer;
  const shopProm = promotionsOf(offer);
  // The offer's own `feature` is spread after the default, so the strawberries' `showSku: false`
  // wins although they are on sale. `shopProm` goes in twice, under `price` and under `resource`.
  // City codes are object keys and so strings, and are turned into numbers for the page.
  const skip: SkipData = {
    item: { itemId: goods.itemId, vagueSellCount: goods.sold.replace("已售", "") },
    userInfo: { userId: visitor.userId },
    otherInfo: { systemTime: Date.now() },
    price: { shopProm },
    skuCore: { sku2info: inventoriesOf(offer) },
    services: offer.services,
    skuVertical: { installment: offer.installments && { period: offer.installments } },
    trade: tradeOf(offer, visitor),
    delivery: deliveryOf(offer, visitor),
    addressData: soldIn && { cityData: { soldAreas: Object.keys(soldIn).map(Number) } },
    feature: { showSku: !isOffShelf, ...offer.feature },
    isDownShelf: isOffShelf,
    consumerProtection: { items: ["正品保证", "破损包退", "极速退款"].map((title) => ({ title })) },
    vertical: {
      askAll: {
        linkUrl: questionsUrl(goods.itemId),
        modelList: questions.map(({ text, answers }) => ({
          askText: text,
          answerCountText: `${answers.length}个回答`,
        })),
      },
      disabledItem: isOffShelf
        ? {
            hintText: "商品已经下架啦，要不要瞧瞧别的~",
            linkText: "查看更多",
            linkUrl: `//${mallHomeHost}/shop`,
          }
        : undefined,
    },
    resource: {
      shopProm,
      coupon: coupon && {
        couponList: [
          {
            title: `¥${yuan(coupon.offCents)}`,
            subtitle: `满${yuan(coupon.minCents)}元可用，立即购买时自动领取`,
          },
        ],
      },
      relatedAuctions: offer.series && {
        title: "同系列商品",
        items: offer.series.map((itemId) => {
          // This lookup is what the `catalog` parameter is for: the offer stores just the ids of
          // its series. The title is cut at its first space to leave a short name.
          const { title = "", price } = catalog.get(itemId)?.goods ?? {};
          return {
            itemId,
            current: itemId === goods.itemId,
            itemNameList: [title.replace(/ .*/, ""), `¥${price}`],
          };
        }),
      },
    },
  };
  return offer.editSkip ? offer.editSkip(skip) : skip;
}

function promotionsOf({ goods, coupon }: Offer): Promotion[] {
  // A label such as "满99减10" counts as "满减", "第二件半价" as "折扣", and the rest as the shop's own. The
  // digit is needed, so "满意" at the start doesn't match.
  const kindOf = (label: string) => (/^满\d/.test(label) ? "满减" : label.includes("半价") ? "折扣" : "店铺");
  // The coupon comes first and the points last, and every item has the points. The label "包邮" is
  // left out here; `deliveryOf` states the postage.
  return [
    ...(coupon ? [{ iconText: "领券", content: [`下单领券再减${yuan(coupon.offCents)}元`] }] : []),
    ...goods.labels
      .filter((label) => label !== "包邮")
      .map((label) => ({ iconText: kindOf(label), content: [label] })),
    { iconText: "积分", content: ["每消费1元得1积分"] },
  ];
}

export function inventoriesOf(offer: Offer): Inventories {
  const ofSkus = offer.variants
    .filter(({ skuId }) => skuId)
    .map((variant) => [variant.skuId, inventoryOf(offer, [variant])]);
  // The entry 0 stands for the item before a SKU is chosen and covers all its variants. For an
  // item without SKUs it is the only entry, because its variant's id "" is filtered out above.
  return { ...Object.fromEntries(ofSkus), 0: inventoryOf(offer, offer.variants) };
}

/**
 * Sums up one variant or several; there has to be at least one, or the minimum price would be
 * Infinity. Off the shelf counts as 0 before anything else, then one unlimited variant makes the
 * whole unlimited (null), and otherwise the stocks add up. A limit is given only for a single
 * variant.
 */
function inventoryOf({ goods, coupon, isOffShelf }: Offer, variants: Variant[]): Inventory {
  const prices = variants.map(({ cents }) => cents);
  const [min, max] = [Math.min(...prices), Math.max(...prices)];
  const isUnlimited = variants.some(({ stock }) => stock === null);
  const quantity = isOffShelf
    ? 0
    : isUnlimited
      ? null
      : variants.reduce((sum, { stock }) => sum + (stock ?? 0), 0);
  // The list price keeps the goods' distance between list price and price, added to the lowest
  // variant. A device at 49900 cents with a list price of 59900 gives 59900. Goods without a list
  // price show no difference.
  const listCents = min + toCents(goods.listPrice ?? goods.price) - toCents(goods.price);
  return {
    quantity,
    quantityText: quantity === null ? "有货" : `库存 ${quantity}件`,
    limit: variants.length === 1 ? variants[0]?.limit : undefined,
    price: {
      priceMoney: min,
      priceText: min === max ? yuan(min) : `${yuan(min)}-${yuan(max)}`,
      priceTitle: "暖冬价",
    },
    subPrice: { priceText: yuan(listCents) + (min === max ? "" : "起"), priceTitle: "价格" },
    itemApplyParams: coupon && JSON.stringify([{ itemId: goods.itemId }]),
  };
}

/**
 * The order of the checks decides which reason the visitor sees. Off the shelf comes before a sale
 * yet to start, and that before an area without delivery.
 */
function tradeOf(offer: Offer, { areaId, storeName }: Visitor): Trade {
  const closed = { buyEnable: false, cartEnable: false };
  if (offer.isOffShelf) return { ...closed, buyText: "已下架" };
  // Compared with the clock at each call, so the item opens by itself once the time has passed.
  // Until then it can go into the cart but not be bought.
  if (offer.saleStart && Date.now() < offer.saleStart) {
    return {
      buyEnable: false,
      cartEnable: true,
      buyText: "即将开售",
      waitForStart: true,
      startTime: offer.saleStart,
    };
  }
  if (!isDeliverable(offer, areaId)) {
    const text = `该商品暂不配送到${areas.get(areaId)?.name}`;
    return { ...closed, hintBanner: { text, buttonText: "更换地址", eventId: "open_area_chooser" } };
  }
  const pickup = {
    text: storeName ? `送至${storeName}` : "可送至小区保鲜柜",
    buttonText: "选择门店",
    eventId: "open_store_chooser",
  };
  // `buyText` is undefined without a coupon, which leaves the button's wording to the page.
  return {
    buyEnable: true,
    cartEnable: true,
    buyText: offer.coupon && "领券购买",
    hintBanner: offer.isSupermarket ? pickup : undefined,
  };
}

function deliveryOf(offer: Offer, { areaId }: Visitor): SkipData["delivery"] {
  const postage = postageCents(areaId);
  // Postage also decides the speed: the province with 1500 cents gets "5天内", the others, at 0, get
  // "后天".
  const promise = offer.saleStart ? "开售后48小时内发货" : `现在付款，预计${postage ? "5天内" : "后天"}送达`;
  // The promise gives way to a notice where the item isn't delivered, by the same test as in
  // `tradeOf`, and is absent for an item off the shelf.
  return {
    areaId,
    to: areas.get(areaId)?.name,
    completedTo: fullName(areaId),
    from: "产地直发",
    postage: postage ? `快递 ¥${yuan(postage)}` : "快递 包邮",
    promise: offer.isOffShelf ? undefined : isDeliverable(offer, areaId) ? promise : "该地区暂不配送",
  };
}
