/*
 * Builds the stock of items that the rest of the mall works from. Each of the fixture goods first
 * becomes a plain offer; then a handful are made again with the traits that the item page has to
 * cope with, such as choices, services, a bundle, a coupon, a later sale start or limited
 * delivery. `Catalog` lays these over the plain ones by item id and adds the office devices.
 * Everything is computed when a `Catalog` is constructed, so the offers and their variants are new
 * for each one.
 */
import type { Goods } from "../../../pages/shared/module-data.ts";
import { allGoods } from "../../fixtures/goods.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import { deviceOffers } from "./devices.ts";
import { bundleOf, type Offer, offerOf } from "./offer.ts";

const hourMs = 3_600_000;

const imageOf = (name: string) => imageUrl("goods", name);

/** The first goods with this image. */
function goodsNamed(name: string): Goods {
  // Goods are recognised by their full image URL, which has to come from the same `imageUrl` call
  // as in the fixtures. An unknown name throws while the catalog is being built, rather than
  // leaving an offer out.
  const found = allGoods.find(({ image }) => image === imageOf(name));
  if (!found) throw new Error(`There are no goods named ${name}.`);
  return found;
}

const plain = (name: string) => offerOf(goodsNamed(name));

function oranges(): Offer {
  // The order of the keys sets the order of the indexes passed to the callback below: packaging
  // first, then weight.
  const values = {
    包装: [
      ["家庭装", imageOf("orange")],
      ["礼盒装", imageOf("fruit-box")],
    ] satisfies [string, string][],
    重量: ["5斤", "9斤", "15斤"],
  };
  // `isGift` is an index, 0 or 1, so it can be multiplied: the gift box of the middle weight costs
  // 4990 + 1500 = 6490 cents and has a stock of 8. The largest gift box is sold out, and only the
  // smallest has a limit.
  const offer = offerOf(goodsNamed("orange"), values, (isGift, weight) => ({
    cents: [2990, 4990, 7590][weight]! + isGift * 1500,
    stock: isGift ? [36, 8, 0][weight] : [1260, 840, 215][weight],
    limit: isGift && !weight ? 5 : undefined,
  }));
  // One member is picked by its position in the fixtures, so reordering `allGoods` changes the
  // series, and a list of fewer than 49 goods would throw here.
  const series = [offer.goods, allGoods[48]!, goodsNamed("pomelo")].map(({ itemId }) => itemId);
  return { ...offer, series };
}

function teaCake(): Offer {
  const years = { 年份: ["五年陈", "十年陈", "十五年陈"] };
  const offer = offerOf(goodsNamed("tea-cake"), years, (age) => ({ cents: [15800, 39800, 88800][age] }));
  // The ids tie three places together: "711" here and in `freeBox`, and "71" in `freeBox` and
  // `allServices`. The map below uses the SKU id of the third variant, the last of the three ages.
  const boxes = [
    { uniqueId: "711", name: "竹编礼盒", price: 1800 },
    { uniqueId: "712", name: "实木礼盒", price: 4800 },
  ];
  // The oldest cake comes with the first box for nothing.
  const freeBox = { serviceId: "71", serviceSkuPrices: [{ uniqueId: "711", price: 0 }] };
  return {
    ...offer,
    services: {
      multiSelect: true,
      allServices: [
        { serviceId: "71", name: "礼品包装", uniqueServices: boxes },
        { serviceId: "72", name: "手写贺卡", price: 500 },
      ],
      sku2serviceMap: { [offer.variants[2]!.skuId]: [freeBox] },
    },
    installments: [
      { count: 3, ratio: "0" },
      { count: 6, ratio: "0.045" },
      { count: 12, ratio: "0.075" },
    ],
  };
}

/**
 * Two apples, three kiwis and one kind of grapes make six variants. The first costs 3600 + 4500 +
 * 4700 = 12800 cents, and its stock is the smallest of its parts', 120. Both variants with the
 * third kiwi have a stock of 0.
 */
const fruitBox = () =>
  bundleOf(goodsNamed("fruit-box"), [
    offerOf(goodsNamed("apple"), { 规格: ["3斤苹果", "5斤苹果"] }, (size) => ({ cents: [3600, 5200][size] })),
    offerOf(goodsNamed("kiwi"), { 果肉: ["红心", "黄心", "绿心"] }, (colour) => ({
      cents: [4500, 4800, 3900][colour],
      stock: [120, 64, 0][colour],
    })),
    offerOf(goodsNamed("grapes"), {}, () => ({ cents: 4700 })),
  ]);

/**
 * Each entry replaces the plain offer of the same goods. The sale start is a full hour at least 24
 * hours ahead: built at 10:20, it is 11:00 the next day. It is fixed when the catalog is built and
 * doesn't move with later requests.
 */
const specialOffers = (): Offer[] => [
  oranges(),
  teaCake(),
  fruitBox(),
  { ...plain("strawberry"), coupon: { minCents: 5900, offCents: 500 }, feature: { showSku: false } },
  offerOf(goodsNamed("rice"), {}, () => ({ stock: null })),
  { ...plain("cherry"), saleStart: Math.ceil(Date.now() / hourMs + 24) * hourMs },
  { ...plain("cake"), soldIn: { 310100: ["310101", "310104", "310115"], 320100: ["320102", "320106"] } },
  { ...plain("crab"), isOffShelf: true },
  { ...plain("fish"), feature: { newAddress: true } },
  { ...plain("milk"), isSupermarket: true },
  { ...offerOf(goodsNamed("coffee"), { 研磨: ["整豆", "手冲", "意式"] }), isMarketplace: true },
];

/** All that the mall sells, by item id: `marketplace.state(Catalog)`. Orders lower its stock. */
export class Catalog extends Map<string, Offer> {
  constructor() {
    const offers = [...allGoods.map((goods) => offerOf(goods)), ...specialOffers(), ...deviceOffers()];
    // For a repeated key a `Map` keeps the first position but the last value. Special offers thus
    // take the place of the plain ones without changing the order of the goods, which `othersThan`
    // follows.
    super(offers.map((offer) => [offer.goods.itemId, offer]));
  }
}
