/*
 * Describes a sales-event page as an ordered list of modules with their data, optionally followed
 * by a floor's title and subtitle. The page's location is spread into the description, and
 * describePage combines the page information with the modules.
 */
import { pageId, pageLocation } from "../../../pages/activity/location.ts";
import { floorTitleIcon } from "../../../src/shared/settings/images.ts";
import { goods } from "../../fixtures/goods.ts";
import type { DataPage } from "../page-data/api.ts";
import { describePage, slide } from "./page-parts.ts";

const pageInfo = {
  title: "产地直送周",
  gvlqPageName: "Page_OriginWeek",
  theme: { backgroundColor: "#1f5c42", floorTitleIcon },
};

const slides = [slide("oranges", "脐橙正当季"), slide("tea", "山里的新茶"), slide("crabs", "湖鲜开捕")];

const rules = [
  "活动商品由产地仓直接发出，不同产地分开配送。",
  "生鲜商品签收后24小时内可申请坏果包赔。",
  "偏远地区以商品页面显示的运费和时效为准。",
];

export const activityPage: DataPage = {
  ...pageLocation,
  // The three floors ask for goods from positions 0, 12 and 29, with counts of 12, 8 and 8, so
  // their ranges don't overlap.
  describe: () =>
    describePage(pageId, pageInfo, [
      ["pmod-act-slider", { slides }],
      ["pmod-mosaiko-rightnav", {}],
      ["pmod-act-goods", { items: goods(0, 12) }, "本周必买", "产地价，只此七天"],
      ["pmod-act-goods", { items: goods(12, 8) }, "田间山货"],
      ["pmod-act-goods", { items: goods(29, 8) }, "湖海果园", "凌晨起网，当天发出"],
      ["pmod-act-rules", { lines: rules }, "活动说明"],
    ]),
};
