/*
 * Builds the content of one campaign page as screens, each a list of modules in page order. Small
 * helpers expand a few words into links, pictures and records, and `module` wraps such data with a
 * name and a fresh id. The list is built once, at load, so ids stay the same while the process
 * runs; the countdown's end is the exception and is worked out at each read. Modules with a `slot`
 * start with empty `items`.
 */
import type { Goods, ModuleDataTypes, Picture } from "../../pages/channel-marketplace/data-types.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import { mallHomeHost } from "../../src/shared/settings/sites.ts";
import { allGoods, goods, goodsPicture } from "./goods.ts";
import type { Thing } from "./pictures/index.ts";

export interface CampaignModule {
  id: string;
  fullName: keyof ModuleDataTypes;
  data: object;
  /** Its heading on the page, and its name in the page's floor navigation. */
  floor?: { title: string; subtitle?: string; short: string };
  /** The slot that fills `items`; the service gets it itself, or leaves it to the page. */
  slot?: { id: string; leftToPage?: true };
}

/**
 * Raised before use, so the first module gets 8012345601 and the countdown, fifth in the list,
 * 8012345605. A module inserted in the middle shifts the ids of those after it.
 */
let lastId = 8_012_345_600;

/**
 * `Name` ties the data to the type of that very module, so a wrong field fails at compile time.
 * The result keeps the data only as `object`.
 */
function module<Name extends keyof ModuleDataTypes>(
  name: Name,
  data: ModuleDataTypes[Name],
  more: Pick<CampaignModule, "floor" | "slot"> = {},
): CampaignModule {
  // `data` goes in by reference: spreading it into a copy would read the countdown's getter once
  // and freeze its time.
  return { id: String(++lastId), fullName: name, data, ...more };
}

/**
 * Encoding keeps the words inside `q`: "a&b" becomes "a%26b" instead of starting a second
 * parameter. With no scheme, the link takes that of the page it stands on.
 */
const list = (words: string) => `//${mallHomeHost}/list.htm?q=${encodeURIComponent(words)}`;

/**
 * The name has to be a key of `scenes` in pictures/scenes.ts, and the size has to agree with the
 * one drawn there, such as 750 by 560 for "festival".
 */
const scene = (name: string, width: number, height: number): Picture => ({
  src: `//${imageHost}/scenes/${name}.svg`,
  width,
  height,
});

/**
 * `scope` does double duty: it is the coupon's wording and also the search words of its link.
 */
const coupon = (couponId: string, amount: number, condition: string, scope: string) => ({
  couponId,
  amount,
  condition,
  scope,
  link: list(scope),
});

/**
 * `Thing` lets the compiler reject a picture that does not exist.
 */
const category = (name: string, thing: Thing) => ({ name, picture: goodsPicture(thing), link: list(name) });

/**
 * `sign` is a plain string, so the compiler does not check it; it must be a key of `brands` in
 * pictures/brands.ts.
 */
const brand = (name: string, sign: string, offer: string) => ({
  name,
  offer,
  picture: `//${imageHost}/brands/${sign}.svg`,
  link: list(name),
});

/**
 * Copies the item, so the shared entry in `allGoods` does not gain a reason. An index past the end
 * of `allGoods` would not fail here: the copy would hold nothing but the reason.
 */
const ranked = (item: Goods, reason: string) => ({ ...item, reason });

/** Midnight after next, at the marketplace. */
function endOfTomorrow() {
  const day = 86_400_000;
  // Eight hours ahead of UTC, fixed all year, whatever the time zone of this machine.
  const zone = 8 * 3_600_000;
  // Adding the zone makes days break at local midnight; `+ 2` skips the coming midnight, and
  // taking the zone off returns to UTC. At 20:00 UTC on day 100 it is 04:00 on local day 101, so
  // the result is the start of local day 103, which is 16:00 UTC on day 102, 44 hours ahead. The
  // distance is always more than 24 hours and at most 48.
  return (Math.floor((Date.now() + zone) / day) + 2) * day - zone;
}

/** The winter food festival, screen by screen as the service cuts it. */
export const screens: CampaignModule[][] = [
  [
    module("@orvq/pmod-hero-picture", {
      hero: {
        picture: scene("festival", 750, 560),
        title: "暖冬食集",
        subtitle: "年货从产地来，热气腾腾到家",
        link: list("暖冬食集"),
      },
    }),
    module("@orvq/pmod-notice", {
      items: [
        { text: "年货节期间，生鲜订单照常发货" },
        { text: "江浙沪皖 200 城，今晚下单明早到" },
        { text: "坏果包赔：拍照上传，极速退款" },
      ],
    }),
    module("@orvq/pmod-coupon-strip", {
      items: [
        coupon("c1", 20, "满99元可用", "食品通用"),
        coupon("c2", 50, "满199元可用", "生鲜水果"),
        coupon("c3", 15, "满79元可用", "粮油米面"),
        coupon("c4", 30, "满159元可用", "茶酒冲饮"),
        coupon("c5", 100, "满499元可用", "年货礼盒"),
      ],
    }),
    module("@orvq/pmod-category-links", {
      items: [
        category("鲜果", "orange"),
        category("海鲜", "shrimp"),
        category("肉禽蛋", "beef"),
        category("粮油", "oil"),
        category("牛奶", "milk"),
        category("好茶", "green-tea"),
        category("坚果", "walnuts"),
        category("火锅", "hotpot"),
        category("点心", "cake"),
        category("年货礼盒", "fruit-box"),
      ],
    }),
    module("@orvq/pmod-countdown-text", {
      countdown: {
        text: "距本场结束",
        // A getter, because the list is built only once: a plain value would run out while the
        // server keeps running.
        get endsAt() {
          return endOfTomorrow();
        },
        afterwards: "本场已结束，下一场马上开始",
      },
    }),
    module(
      "@orvq/pmod-goods-pairs",
      { items: goods(0, 6) },
      { floor: { title: "今日必抢", subtitle: "每天十点上新", short: "必抢" } },
    ),
  ],
  [
    module(
      "@orvq/pmod-brand-wall",
      {
        items: [
          brand("青禾里", "green-hill", "低至5折"),
          brand("北原谷仓", "north-field", "满199减50"),
          brand("老码头渔行", "old-wharf", "第2件半价"),
          brand("春山茶事", "spring-tea", "新客立减20"),
          brand("红炉小厨", "red-kitchen", "低至6折"),
          brand("晨露牧场", "morning-milk", "周期购85折"),
          brand("果仁屋", "nut-house", "满99减20"),
          brand("一船果", "fruit-boat", "坏果包赔"),
        ],
      },
      { floor: { title: "大牌到家", short: "大牌" } },
    ),
    module(
      "@orvq/pmod-goods-list",
      { items: [] },
      {
        floor: { title: "年货长单", subtitle: "照着买，不会错", short: "年货" },
        slot: { id: "20261201", leftToPage: true },
      },
    ),
    module(
      "@orvq/pmod-top-sellers",
      {
        items: [
          ranked(allGoods[4]!, "连续7天热销第1名"),
          ranked(allGoods[34]!, "3万人加进购物车"),
          ranked(allGoods[0]!, "回头客最多的水果"),
          ranked(allGoods[12]!, "早餐桌上的常客"),
          ranked(allGoods[36]!, "近30天好评率98%"),
        ],
      },
      { floor: { title: "热销榜", short: "热销" } },
    ),
  ],
  [
    module(
      "@orvq/pmod-origin-story",
      {
        story: {
          title: "清明前的第一把嫩芽",
          text: "海拔六百米的茶山，清晨五点开始采摘。一斤干茶要四万多个芽头，当天炒完，香气才留得住。",
          picture: scene("tea-hills", 702, 400),
        },
        items: goods(20, 3),
      },
      { floor: { title: "寻味产地", short: "产地" } },
    ),
    module(
      "@orvq/pmod-goods-pairs",
      { items: goods(23, 6) },
      { floor: { title: "暖胃小食", subtitle: "冷天就想吃口热的", short: "暖胃" } },
    ),
    module("@orvq/pmod-origin-story", {
      story: {
        title: "冰湖上的头一网",
        text: "渔把头看冰下网，马拉绞盘起鱼。鱼出水就进保温箱，第二天到你家厨房。",
        picture: scene("winter-lake", 702, 400),
      },
      items: goods(29, 3),
    }),
  ],
  [
    module(
      "@orvq/pmod-goods-feed",
      { items: [] },
      { floor: { title: "猜你喜欢", short: "猜你喜欢" }, slot: { id: "20261202" } },
    ),
  ],
  [
    module("@orvq/pmod-goods-feed", { items: [] }, { slot: { id: "20261203" } }),
    module("@orvq/pmod-festival-rules", {
      rules: {
        title: "活动说明",
        lines: [
          "优惠券每人每天限领一张，当天有效，不与店铺券叠加。",
          "生鲜商品签收后24小时内可申请坏果包赔。",
          "偏远地区以商品页面显示的运费和时效为准。",
        ],
      },
    }),
  ],
];
