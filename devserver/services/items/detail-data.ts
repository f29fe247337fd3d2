/*
 * Makes the document about an item that doesn't depend on who is looking: its title, pictures,
 * seller, choices, facts and the addresses of further services. `detailDataOf` puts it together
 * from an `Offer`, with `sellerOf` and `skuBaseOf` for the parts that are also exported by
 * themselves. Prices, stock and delivery are not in it; `skipDataOf` gives those for each visitor.
 */
import type { DetailData, Seller } from "../../../src/itemdetail/model/documents.ts";
import { recommendationHost } from "../../../src/shared/settings/item-detail.ts";
import { mallHomeHost } from "../../../src/shared/settings/sites.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import { reviewPage } from "../item-content/reviews.ts";
import { viewUrl } from "./images.ts";
import { descriptionHost, orderHost, orderPath, supportUrl } from "./links.ts";
import type { Offer } from "./offer.ts";

/**
 * The first flag that is set decides, and an offer with none belongs to the food shop. The tuples
 * hold the seller's user id, the shop's name and its icon, in the order in which `sellerOf` takes
 * them apart.
 */
function shopOf({ isMarketplace, isSupermarket, isDevice }: Offer) {
  if (isMarketplace) return ["1760342281", "山间咖啡小铺", imageUrl("brands", "nut-house")] as const;
  if (isSupermarket) return ["7256779940", "Lumeria超市", imageUrl("brands", "morning-milk")] as const;
  if (isDevice) return ["3318402756", "Chimeo官方旗舰店", imageUrl("chimeo", "icon-chat")] as const;
  return ["2204518837", "青山食集旗舰店", imageUrl("brands", "green-hill")] as const;
}

export function sellerOf(offer: Offer): Seller & { userId: string; shopName: string } {
  const { isMarketplace, isDevice } = offer;
  const [userId, shopName, shopIcon] = shopOf(offer);
  // Both `shopType` and `sellerType` get this letter, so a supermarket or device offer is "B" like
  // the food shop's.
  const type = isMarketplace ? "C" : "B";
  // The shop's name is Chinese, so it has to be encoded for the query.
  const shopUrl = `//${mallHomeHost}/shop?q=${encodeURIComponent(shopName)}`;
  return {
    ...{ userId, shopName, shopUrl, shopType: type, sellerType: type },
    shopIcon,
    allProduct: shopUrl,
    chvqUrl: supportUrl,
    creditLevelIcon: imageUrl("item", "stars"),
    certShopList: [{ name: isDevice ? "营业执照" : "食品经营许可证", image: imageUrl("item", "licence") }],
    evaluates: [
      { title: "宝贝描述", score: "4.9", level: "1" },
      { title: "卖家服务", score: "4.9", level: "1" },
      { title: "物流服务", score: "4.8", level: "0" },
    ],
  };
}

/**
 * An item without choices gives an empty object: its one variant has the id "" and isn't listed as
 * a SKU. Otherwise each property and each combination appears, for the oranges 2 properties and 6
 * SKUs. `props` is the offer's own array, not a copy, so changing it in the document changes the
 * catalog too.
 */
export const skuBaseOf = ({ properties, variants }: Offer) =>
  properties.length
    ? { props: properties, skus: variants.map(({ skuId, propPath }) => ({ skuId, propPath })) }
    : {};

export function detailDataOf(offer: Offer): DetailData | undefined {
  const { goods, properties, soldIn } = offer;
  const { itemId, title } = goods;
  // The fixtures write the detail as facts divided by " · ". They are joined again with a Chinese
  // comma below, so "即插即用 · 云端报表" becomes "即插即用，云端报表".
  const [origin = "", ...facts] = goods.detail.split(" · ");
  // The `skuText` names the properties to choose, "请选择 包装 重量" for the oranges, and falls back to
  // the quantity when there are none. The address level is 3 only where delivery is limited, as
  // `soldIn` goes down to districts. The description and similar-item addresses lead to routes of
  // the item-content service, and the paths must match there.
  const detail: DetailData = {
    item: {
      itemId,
      title,
      subtitle: goods.detail,
      categoryId: "50050725",
      images: [goods.image, viewUrl(goods, "close"), viewUrl(goods, "table"), viewUrl(goods, "parcel")],
      skuText: `请选择 ${properties.map(({ name }) => name).join(" ") || "购买数量"}`,
      extData: { addressLevel: soldIn ? 3 : 2 },
    },
    seller: sellerOf(offer),
    skuBase: skuBaseOf(offer),
    isBundleItem: !!offer.bundle,
    props: {
      groupProps: [
        {
          基本信息: [
            { 品名: title.split(" ")[0] ?? title },
            { 特点: [origin, ...facts].join("，") },
            offer.isDevice ? { 保修期: "一年" } : { 储存方式: "阴凉干燥处存放，生鲜请冷藏" },
            { 生产许可证: "SC11436072200318" },
          ],
        },
      ],
    },
    // Items with a choice bring their reviews along; the others leave them to the review service.
    rate: properties.length ? reviewPage(offer, { pageSize: 1 }) : undefined,
    tags: {
      enable: true,
      tags: { isHasQualification: true, isAreaSell: !!soldIn, isDezuvad: offer.isSupermarket },
    },
    jumpUrl: { apis: { longTailUrl: `//${recommendationHost}/similar.htm` } },
    detailDesc: { descUrl: `//${descriptionHost}/desc/${itemId}` },
    trade: { tradeConfig: { 2: `//${orderHost}${orderPath}?buyNow=true` } },
  };
  // The hook gets the finished document and may replace it. If it returns undefined, `itemPage`
  // leaves out the `_DATA_Detail` global altogether.
  return offer.editDetail ? offer.editDetail(detail) : detail;
}
