/*
 * Builds the import channel's data page from fixtures: slides, category links, coupons and goods
 * lists become the floors of one page document. The lists are made once, when the module loads,
 * while `describe` assembles a new document from them on each call. Floors appear in the order of
 * the array, and that order also decides their module ids.
 */
import { pageId, pageLocation } from "../../../pages/import-channel/location.ts";
import { goods } from "../../fixtures/goods.ts";
import type { GoodsImageName } from "../../fixtures/images/goods.ts";
import type { DataPage } from "../page-data/api.ts";
import { brands, describePage, goodsImage, searchUrl, slide } from "./page-parts.ts";

export const importSlides = [
  slide("cherries", "智利车厘子"),
  slide("coffee", "环球咖啡节"),
  slide("milk", "牧场鲜乳"),
];

/**
 * The Chinese name is both the label and the search words, so renaming a category also changes
 * where it leads.
 */
const categories = Object.entries<GoodsImageName>({
  水果: "cherry",
  海产: "shrimp",
  乳品: "milk",
  咖啡: "coffee",
  坚果: "nut-jar",
  牛排: "beef",
  蜂蜜: "honey",
  酒水: "plum-wine",
  甜点: "cake",
  礼盒: "fruit-box",
}).map(([name, image]) => ({ name, image: goodsImage(image), link: searchUrl(name) }));

/**
 * The threshold is one yuan below five times the amount: 20 off needs 99, 50 off needs 249. The id
 * comes from the amount alone, so two coupons of the same amount would share an id.
 */
const coupons = Object.entries({ 进口食品: 20, 环球生鲜: 50, 咖啡酒水: 30, 全场通用: 100 }).map(
  ([scope, amount]) => ({
    couponId: `import-${amount}`,
    amount,
    condition: `满${amount * 5 - 1}元可用`,
    scope,
    link: searchUrl(scope),
  }),
);

export const importChannelPage: DataPage = {
  ...pageLocation,
  pageKind: "component",
  // Adding a floor in the middle shifts the ids of those after it, because `describePage` numbers
  // them by position.
  describe: () =>
    describePage(pageId, { title: "进口好物", theme: { backgroundColor: "#5b2a9d" } }, [
      ["pmod-import-banner", { slides: importSlides }],
      ["pmod-category-links", { items: categories }],
      ["pmod-coupon-strip", { items: coupons }],
      ["pmod-goods-pairs", { items: goods(31, 8) }, "今日到港", "保税仓直发"],
      ["pmod-brand-wall", { items: brands.map((brand) => ({ ...brand, offer: "满199减50" })) }, "品牌馆"],
      ["pmod-goods-list", { items: goods(26, 5) }, "口碑好物"],
      ["pmod-goods-pairs", { items: goods(6, 12) }, "猜你喜欢"],
    ]),
};
