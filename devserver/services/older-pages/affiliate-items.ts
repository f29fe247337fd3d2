/*
 * Answers the gateway's call for affiliate goods from the fixtures. The floor named in the request
 * decides where among the goods to start, pSize decides how many follow, and each is reshaped into
 * an affiliate item.
 */
import type { AffiliateItem } from "../../../src/mallnav/affiliate/items.ts";
import { goods } from "../../fixtures/goods.ts";
import { type GatewayApi, GatewayError, requiredString } from "../gateway/api.ts";

/** Where each floor starts among the goods. */
const floors = new Map([
  ["floorId=20492", 0],
  ["qieId=123", 12],
]);

export const affiliateApi: GatewayApi = {
  name: "gatx.adlume.union.xt.en.api.entry",
  handle(request) {
    // Accepts mm followed by three groups of digits, such as mm_1_2_3.
    if (!/^mm(_\d+){3}$/.test(requiredString(request, "refpid"))) {
      throw new GatewayError("FAIL_BIZ_ILLEGAL_PID::推广位不合法");
    }
    const key = request.data.qieId ? "qieId" : "floorId";
    const start = floors.get(`${key}=${requiredString(request, key)}`);
    // An unknown floor gives an empty list, not an error. The test is for undefined because 0 is a
    // valid start.
    const found = start === undefined ? [] : goods(start, Number(requiredString(request, "pSize")));
    // The figures vary with the position so that different cases show up: every fourth item has no
    // coupon, and the fourth item from start 12 gets 860 + (15 % 7) * 4321 = 5181 sales.
    const resultList = found.map(
      ({ image, link, title, price, listPrice, labels }, index): AffiliateItem => ({
        pic: image,
        url: link,
        itemName: title,
        promotionPrice: price,
        price: listPrice,
        monthSellCount: 860 + (((start ?? 0) + index) % 7) * 4321,
        vqdzPriceUspList: labels[0],
        userType: index % 3 ? 0 : 1,
        realPostFee: index % 2 ? "0.00" : "6.00",
        ...(index % 4 !== 3 && { couponAmount: 5, couponShareUrl: `${link}&coupon=5` }),
      }),
    );
    return { recommend: { resultList } };
  },
};
