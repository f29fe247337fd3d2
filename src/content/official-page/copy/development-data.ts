/*
 * Makes the page data used in development, in the form of the real data: one entry for each
 * module, under the module's number. The texts come from the built-in copy and the menu from its
 * own builder; banners, products and offers are added here. Lists go through `withBookkeeping`,
 * with a data set number for each kind of list, from which the item ids are derived.
 */
import { chimeoMarketHost } from "../../../shared/settings/content-pages";
import { activityUrl, imageUrl } from "../urls";
import { withBookkeeping } from "./bookkeeping";
import { builtInCopy, customerLogos } from "./built-in-copy";
import { developmentMenu, hardwareUrl } from "./development-menu";

/** Of the right form; it opens nothing. */
const sampleCode = (length: number) => "0123456789abcdef".repeat(length / 16);

/**
 * The lengths given to `sampleCode` are multiples of 16, because it repeats a run of 16
 * characters: 80 makes five runs and 32 makes two. `repeat` drops a fraction, so another length
 * would come out too short.
 */
const banners = () => [
  {
    img: imageUrl("banner-apps"),
    href: `//${chimeoMarketHost}/open-market/share.html?shareGoodsCode=${sampleCode(80)}&token=${sampleCode(32)}&shareUid=${sampleCode(32)}&source=h5`,
    title: "精选应用免费试用",
    desc: "人事、财务与销售工具，一键开通",
  },
  {
    img: imageUrl("banner-remote"),
    href: activityUrl("remote-work"),
    title: "远程办公指南",
    desc: "不在一处，也能步调一致",
  },
];

const product = (page: string, name: string, brief: string) => ({
  name,
  icon: imageUrl(`icon-${page}`),
  brief,
  text: "立即体验",
  href: activityUrl(page),
});

const flagship = (page: string, name: string, desc: string) => ({
  name,
  icon: imageUrl(`icon-${page}`),
  bgUrl: imageUrl(`tile-${page}`),
  desc,
  href: activityUrl(page),
});

/**
 * `tags` is one string with commas between the tags, not a list.
 */
const offer = (item: number, image: string, name: string, tags: string, price: string) => ({
  name,
  offerImg: imageUrl(`device-${image}`),
  url: hardwareUrl(item),
  tags,
  price,
});

/**
 * The item numbers are those of the same devices in the development menu. There the second device
 * of the group that starts at 10 is number 11, the face scanner, so both links open the same
 * address.
 */
const offers = () => [
  offer(11, "clock", "人脸考勤机", "刷脸,免接触,云报表", "499"),
  offer(30, "screen", "会议一体机", "高清,降噪,白板,投屏", "5999"),
  offer(40, "router", "办公路由器", "免密,稳定,易管理", "399"),
  offer(50, "printer", "云打印机", "远程,双面,共享", "1299"),
];

export function developmentData() {
  const copy = builtInCopy();
  const news = {
    ...copy.superProduct,
    hotTitle: "会议纪要，自动写好",
    hotDesc: "散会即得要点与待办",
    hotBg: imageUrl("news"),
    hotUrl: activityUrl("winter-release"),
  };
  // Takes over the texts of each intro but leaves out its features, solution and service texts.
  // Both intros get the same offers with the same ids, 7010001 to 7010004, since an id depends on
  // data set and position alone.
  const intro = copy.intro.map(({ key, name, title, desc, industryInfo }) => ({
    key,
    name,
    title,
    desc,
    hardwareOffers: withBookkeeping(7010, offers()),
    service: [],
    industryInfo: withBookkeeping(7011, industryInfo),
    industryList: withBookkeeping(
      7012,
      key === "edu" ? customerLogos("school", 6) : customerLogos("company", 8),
    ),
  }));
  // The keys must equal the `uuid` values in the development schema; as object keys the numbers
  // become the same strings. The form below a key differs by module: some wrap their content in
  // `data`, while 10004 and 10006 name their parts directly.
  return {
    10000: developmentMenu(),
    10001: { data: copy.slogan },
    10002: { data: withBookkeeping(7003, banners()) },
    10003: { data: withBookkeeping(7004, intro) },
    10004: {
      news,
      product: withBookkeeping(7005, [
        product("meeting", "视频会议", "高清稳定"),
        product("docs", "在线文档", "多人共创"),
        product("approval", "智能审批", "随手办完"),
      ]),
      superProduct: withBookkeeping(7006, [
        flagship("professional", "专业版", "更大容量，更多管理能力"),
        flagship("dedicated", "专属版", "独立部署，品牌与安全由你定"),
        flagship("builder", "应用搭建", "不写代码，也能做出业务系统"),
      ]),
    },
    10005: { data: { ...copy.programerData, list: withBookkeeping(7007, copy.programerData.list) } },
    10006: { security: copy.security },
  };
}
