/*
 * Checks how results are cut to whole rows and how one result becomes a grid item.
 */
import { expect, test } from "vitest";
import { freePostageBadgeImage, sellerBadgeImage } from "../../shared/settings/channel-modules";
import { type AffiliateItem, toGridItems, usableResults } from "./items";

// Two cuts apply in turn: 7 results become 5, one whole set, and then 4, one row of four. Exactly
// 5 results show nothing, and an empty column count means five.
test.each([
  [5, 5, 0],
  [6, "", 5],
  [7, "4", 4],
  [100, 4, 100],
])("%i results in %j columns show %i", (count, columns, shown) => {
  expect(toGridItems(usableResults(Array(count).fill({})), { columns })).toHaveLength(shown);
});

// Only the fields named here are compared. With a coupon of 5, "29.9" becomes "24.90"; a coupon of
// 0 counts as none.
test.each<[AffiliateItem, object]>([
  [{ monthSellCount: 9999 }, { sales: 9999, icon: undefined }],
  [{ monthSellCount: 12345 }, { sales: "1.23万" }],
  [
    { couponAmount: 5, promotionPrice: "29.9", url: "//a" },
    { price: "24.90", oldPrice: "29.9", link: "//a" },
  ],
  [
    { couponAmount: 0, promotionPrice: 20, price: 30, url: "//a", couponShareUrl: "//b" },
    { price: 20, oldPrice: 30, link: "//a" },
  ],
  [
    { couponAmount: 5, price: 30 },
    { price: "25.00", oldPrice: 30 },
  ],
  [{ couponAmount: "5", couponShareUrl: "javascript:1" }, { link: undefined }],
  [{ userType: 1, realPostFee: 0 }, { icon: { src: sellerBadgeImage } }],
  [{ realPostFee: "0.00" }, { icon: { src: freePostageBadgeImage } }],
])("%j shows as %j", (item, shown) => {
  expect(toGridItems([item], { columns: 1, sellBgColor: ["red"] })).toMatchObject([
    { ...shown, salesBackground: "red" },
  ]);
});
