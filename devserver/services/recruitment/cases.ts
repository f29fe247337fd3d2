/*
 * Answers the gateway's request for success stories from a fixed list that holds the Chinese and
 * the English text side by side. The list also feeds the service's photo routes and story pages,
 * so an entry added here appears there as well.
 */
import { caseImageHosts } from "../../../src/shared/settings/merchant.ts";
import { type ApiRequest, GatewayError, requiredString } from "../gateway/api.ts";

export const cases = [
  {
    id: "101",
    product: "milk",
    zh: ["Morning Milk：一年卖出百万盒", "荷兰家庭牧场从海外直购起步，如今有了自己的旗舰店。"],
    en: ["Morning Milk: a million cartons", "A Dutch family dairy went from one pallet to a flagship."],
  },
  {
    id: "102",
    product: "honey",
    zh: ["Green Hill：把山谷的甜带到中国", "新西兰蜂蜜品牌借助官方直营，三个月进入品类前十。"],
    en: ["Green Hill: top ten in 90 days", "New Zealand honey found its fans through Direct Import."],
  },
  {
    id: "103",
    product: "orange",
    zh: ["Fruit Boat：从果园到餐桌只要五天", "西班牙果农合作社用品牌站讲好了产地故事。"],
    en: ["Fruit Boat: five days from the tree", "Spanish growers tell their story in a Ministore."],
  },
] as const;

export function listCases(request: ApiRequest) {
  const language = requiredString(request, "lang") === "en" ? "en" : "zh";
  const size = Number(requiredString(request, "size"));
  // The negated comparison also refuses NaN, which Number makes of a text such as "abc". A size
  // beyond the list's length passes, and slice then returns the whole list.
  if (!(size > 0)) throw new GatewayError("FAIL_BIZ_PARAM_ERROR::size不正确");
  return {
    data: cases.slice(0, size).map(({ id, product, [language]: [title, shortContent] }) => ({
      id,
      title,
      shortContent,
      // As the editors' console stored it.
      mainPhoto: `//pre-${caseImageHosts.console}/cases/${product}.svg`,
    })),
  };
}
