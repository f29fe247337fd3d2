// The SKU table, and what follows from the chosen SKU: stock, limits, images and the summary.
import { noItemImage } from "../../../shared/settings/item-detail";
import { withoutNulls } from "../../kit";
import { inventoryOf, isInStock, limitOf, numberIfSet } from "../bounds";
import type { Product } from "../product";
import { sameId, skusOf } from "../sku-pairs";
import type { Inventories, Limit, Pattern } from "../sku-types";
import { firstChoice } from "./first-choice";
import { toCents } from "./prices";
import { namesOf, selectInfoOf } from "./sku-list";

/**
 * The table supplies the inventories to stock and images, and the summary joins all three with the
 * choice.
 */
export function defineChoice(product: Product) {
  defineSkuTable(product);
  defineStock(product);
  defineImages(product);
  defineSummary(product);
}

/**
 * Falls back on an empty object, so that `limitInfo` can compare it like a pattern without a
 * limit.
 */
const selectedOf = (patterns?: { type?: Pattern[] }) =>
  patterns?.type?.find(({ selected }) => selected) ?? {};

/** Page modules expect an array where there is no table. */
const noInventories = () => Object.assign<never[], Inventories>([], {});

function defineSkuTable(product: Product) {
  const { once, follow } = product.definitions();
  // Skip data is spread last, so its fields win over those of the detail document.
  once("skuBase", ["detailData", "skipData"], (detail, skip) => ({
    ...detail.skuBase,
    ...withoutNulls(skip.skuBase),
  }));
  once("skuProps", ["skuBase"], ({ props }) => props ?? null);
  once("skuMaps", ["skuBase"], skusOf);
  once("propAddedInfo", ["skuBase"], ({ propAddedInfo }) => propAddedInfo ?? null);
  once("skuExtra", ["skuBase"], ({ skuExtra }) => skuExtra ?? null);
  once("pickupPoints", ["skuExtra"], (extra) =>
    extra?.pickupPoints?.values?.length ? extra.pickupPoints.values : null,
  );
  follow("skuCore", ["skipData"], ({ skuCore }) => skuCore ?? {});
  follow("sku2info", ["skuCore"], ({ sku2info }) => sku2info ?? noInventories());
  follow("skuItem", ["skuCore"], ({ skuItem }) => skuItem ?? {});
  follow("skuBuy", ["skuCore"], ({ skuBuy }) => skuBuy ?? {});
  once("selectedBuyPattern", ["skuBuy"], ({ buyPattern }) => selectedOf(buyPattern));
  once("selectedSkuPattern", ["skuBuy"], ({ skuPattern }) => selectedOf(skuPattern));
  // The value of `skuItem` isn't read. It's named only to tie these empty flags to its arrival.
  follow("skuView", ["skuItem"], () => ({
    hideInstallment: null,
    hideNumber: null,
    hideSku: null,
    hideAddress: null,
    hideService: null,
  }));
  // Bundles and items off the shelf start with nothing chosen, whatever the URL says.
  once(
    "selectedSkuProp",
    ["skuProps", "skuMaps", "isBundleItem", "isDownShelf"],
    (props, skus, isBundle, isOff) => (isBundle || isOff ? {} : firstChoice(props ?? [], skus)),
  );
}

function defineStock(product: Product) {
  const { once, follow } = product.definitions();
  // Entry 0 is the one for the item as a whole. `selectedSkuCoreInfo` uses it too while no SKU is
  // chosen.
  once("totalQuantity", ["sku2info"], (inventories) => inventories[0]?.quantity ?? 0);

  follow("selectedSkuCoreInfo", ["sku2info", "selectedSku"], (inventories, sku) => {
    const entry = sku ? inventoryOf(inventories, sku.skuId) : (inventories[0] ?? {});
    const { limit, limitText, price, subPrice, quantity, quantityText } = entry;
    // The item's entry keeps the currency sign inside its price, a SKU's entry beside it.
    const priceChar = sku ? entry.priceChar : price?.priceChar;
    return {
      limit,
      limitText,
      priceMoney: price?.priceMoney,
      price,
      subPrice,
      quantity,
      quantityText,
      priceChar,
    };
  });

  // Null means that store stock doesn't apply, 0 that no stock is known for the store and SKU.
  // `skuSummary` treats the two differently.
  follow("carSoldStoreNum", ["tags", "selectedSku", "carSoldStore"], ({ isZhengChe }, sku, store) =>
    isZhengChe ? Number(store?.qtys?.[sku?.skuId ?? 0] ?? 0) : null,
  );

  follow(
    "limitInfo",
    ["selectedSkuCoreInfo", "skuItem", "selectedBuyPattern", "selectedSkuPattern", "3rdExtraInfo"],
    (core, { unitBuy }, buyPattern, skuPattern, partner) => {
      const candidates: Limit[] = [core, buyPattern, skuPattern, { limit: partner.amount }];
      // The lowest limit wins, together with its own text. The comparison is strict, so of equal
      // limits the earlier candidate stays. If the core allows 5 and the SKU pattern 2 without a
      // text, the result is 2 and 每人限购2件.
      const { limit, limitText } = candidates.reduce(
        (min, next) => (limitOf(next) < limitOf(min) ? next : min),
        {},
      );
      // A missing or zero `unitBuy` becomes 1, because `installmentPrice` multiplies by it.
      return {
        quantity: core.quantity,
        limit,
        limitText: limitText || (limit ? `每人限购${limit}件` : ""),
        unitBuy: Number(unitBuy) || 1,
        unitBuyText: unitBuy ? `仅支持${unitBuy}倍购买` : "",
      };
    },
  );
}

function defineImages(product: Product) {
  const { once, follow } = product.definitions();
  once("skuSelectedPic", ["item"], ({ images }) => ({ image: images?.[0] }));
  follow(
    "selectedSkuPic",
    ["item", "selectedSkuProp", "skuProps", "selectedSkuList", "sku2info"],
    (item, choice, properties, skus, inventories) => {
      const first = item.images?.[0] || noItemImage;
      // Without a choice no SKU may lend its images, and the gallery below is used.
      const candidates = Object.keys(choice).length ? skus : null;
      const own = candidates?.find(
        ({ skuId, images }) => images?.length && isInStock(inventoryOf(inventories, skuId)),
      )?.images;
      if (own) return { image: own[0] ?? first, skuPics: [first, ...own] };

      // Collects the images of all values behind the item's first, chosen or not. With item image
      // a and value images b and c, choosing c gives image c and the list a, b, c. If two chosen
      // values have images, the later one wins.
      const gallery = { image: first, skuPics: [first] };
      for (const { pid, values } of properties ?? []) {
        for (const { vid, image } of values ?? []) {
          if (image) gallery.skuPics.push(image);
          if (image && sameId(choice[pid], vid)) gallery.image = image;
        }
      }
      return gallery;
    },
  );
}

const stockText = (quantity: number) => `库存 ${quantity}件`;

function defineSummary(product: Product) {
  product
    .definitions()
    .follow(
      "skuSummary",
      [
        "skuProps",
        "selectedSkuProp",
        "selectedSkuCoreInfo",
        "selectedSkuPic",
        "skuItem",
        "carSoldStoreNum",
        "3rdExtraInfo",
      ],
      (properties, choice, core, { image }, { hideQuantity }, inStore, partner) => {
        const partnerStock = numberIfSet(partner.amount);
        let { quantityText } = core;
        // Partner stock goes before store stock, and that before the text of the core. A partner
        // stock of 0 still shows as 库存 0件, a store stock of 0 as no text.
        if (partnerStock !== undefined) quantityText = stockText(partnerStock);
        else if (inStore !== null) quantityText = inStore ? stockText(inStore) : "";
        // Text and price can follow the partner, but `quantity` stays that of the core. A partner
        // price of 12.5 becomes 1250.00 cents with the text 12.5.
        return {
          image,
          price: partner.price
            ? { priceMoney: toCents(partner.price), priceText: `${partner.price}` }
            : core.price,
          subPrice: core.subPrice,
          quantity: core.quantity,
          quantityText,
          hideQuantity,
          selectInfo: selectInfoOf(namesOf(properties, choice)),
        };
      },
    );
}
