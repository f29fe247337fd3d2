/*
 * Supplies the data of the import channel's page: a header with category menus, a banner, goods
 * panels, a floating bar and a footer. Compact word lists and a small table of panels are expanded
 * into the shapes that the modules' types ask for, and describe puts the modules in order. The
 * floating bar links to the panels by their position in that order, so the two must be changed
 * together.
 */
import { pageId, pageLocation } from "../../../pages/global-channel/location.ts";
import type { BannerData } from "../../../src/mallnav/channel/pc/banner.tsx";
import type { CategoryPanelData } from "../../../src/mallnav/channel/pc/category-panel.tsx";
import type { FloatingBarData } from "../../../src/mallnav/channel/pc/floating-bar.tsx";
import type { FooterData } from "../../../src/mallnav/channel/pc/footer.tsx";
import type { HeaderData } from "../../../src/mallnav/channel/pc/header.tsx";
import { customerCareHost } from "../../../src/shared/settings/channel-modules.ts";
import { goods } from "../../fixtures/goods.ts";
import type { GoodsImageName } from "../../fixtures/images/goods.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import type { DataPage } from "../page-data/api.ts";
import { importSlides } from "./import-channel.ts";
import { brands, describePage, type Floor, goodsImage, moduleId, searchUrl } from "./page-parts.ts";

const helpUrl = `//${customerCareHost}/intl/index.htm`;

/**
 * Each word is both the label and the search term, so a term can't contain a space.
 */
const links = (words: string) => words.split(" ").map((title) => ({ title, href: searchUrl(title) }));

const category = (image: GoodsImageName, words: string) => ({
  icon: goodsImage(image),
  navKey: links(words),
});

/** The icon is a star. */
const flyout = (blocks: Record<string, string>) =>
  Object.entries(blocks).map(([title, words]) => ({
    title,
    icon: "x2605",
    secondNav: links(words).map((link, index) => ({ ...link, ...(!index && { color: "#c2263b" }) })),
  }));

/**
 * Each category comes as a pair: foods holds the icon and the links of the menu entry, foods_nav
 * the blocks that open from it. In a block, the first link alone gets a colour.
 */
const header: HeaderData = {
  config: { notNeedNavTitle: "true" },
  makeups: category("honey", "面膜 精华 洗护"),
  makeups_nav: flyout({
    面部护理: "面膜 精华 面霜 洁面 防晒 爽肤水 眼霜",
    彩妆香氛: "口红 粉底 香水 眉笔 卸妆",
    身体护理: "沐浴露 身体乳 护手霜 手工皂",
    口腔洗发: "牙膏 漱口水 洗发水 发膜",
  }),
  foods: category("kiwi", "鲜果 咖啡 坚果"),
  foods_nav: flyout({
    环球生鲜: "车厘子 猕猴桃 牛排 大虾 三文鱼 奶酪",
    休闲零食: "坚果 巧克力 饼干 蛋卷 果干",
    冲调酒水: "咖啡豆 红茶 燕麦奶 蜂蜜 青梅酒",
    营养保健: "维生素 鱼油 益生菌 钙片",
  }),
  babys: category("milk", "奶粉 辅食 纸尿裤"),
  babys_nav: flyout({ 奶粉辅食: "奶粉 米粉 果泥 磨牙饼", 宝宝用品: "纸尿裤 奶瓶 湿巾 推车 积木" }),
  clothes: category("pastry-box", "箱包 跑鞋 围巾"),
  clothes_nav: flyout({ 服装: "羽绒服 羊绒衫 围巾 童装", 鞋包: "跑鞋 雪地靴 双肩包 旅行箱" }),
  dLife: category("coffee", "厨具 耳机 净水"),
  dLife_nav: flyout({ 居家厨房: "铸铁锅 保温杯 净水壶 咖啡机", 数码个护: "耳机 相机 剃须刀 电动牙刷" }),
};

/**
 * The slides are those of the import channel, with their fields renamed for this module.
 */
const banner: BannerData = {
  bannerSlider: importSlides.map(({ image, link }) => ({ bannerImg: image, bannerUrl: link })),
  customInfo: {
    custom_title: "今日推荐店铺",
    custom_subtitle: "一船果海外旗舰店",
    bannerUrl: searchUrl("一船果"),
    bannerImg: goodsImage("fruit-box"),
    bannerTitle: "南半球的夏天到了",
    bannerDesc: "当季鲜果每周三班直飞，落地四十八小时内送到你家。",
  },
};

/**
 * Given out by position within a panel. A panel shows five goods, so the first three get a tag and
 * the last two get undefined.
 */
const importTags = [71746, 68930, 71810];

/**
 * The album completes the name of a drawn image: fresh asks for album-fresh, so a new value needs
 * a drawing of that name. The starts 30, 25 and 35 lie five apart, as many as the goods that a
 * panel shows.
 */
const panels = [
  {
    title: "环球生鲜",
    album: "fresh",
    color: "#26753c",
    from: 30,
    words: "车厘子 猕猴桃 蜜柚 大虾 牛排 三文鱼 蓝莓 牛油果 奶酪 鲜奶 生蚝",
  },
  {
    title: "咖啡茶酒",
    album: "drinks",
    color: "#8a4b1c",
    from: 25,
    words: "咖啡豆 挂耳 红茶 抹茶 燕麦奶 青梅酒 清酒 葡萄酒 气泡水 蜂蜜 可可",
  },
  {
    title: "休闲零食",
    album: "snacks",
    color: "#6a35b5",
    from: 35,
    words: "坚果 巧克力 曲奇 蛋卷 果干 海苔 软糖 薯片 威化 麦片 礼盒",
  },
];

/**
 * Lists the brands forwards and then backwards, so A B C becomes A B C C B A. The second copy is
 * needed because reverse() works in place and would turn round the list that other modules share.
 */
const panel = ({ title, album, color, from, words }: (typeof panels)[number]): CategoryPanelData => ({
  $theme: { contentColor: color },
  config: {
    title,
    subtitle: "原产地直采",
    bannerUrl: searchUrl(title),
    bannerImg: imageUrl("channel", `album-${album}`),
    bannerTitle: `${title}专场`,
    brandTitle: "热门品牌",
  },
  hotList: words.split(" ").map((query) => ({ query })),
  itemList: goods(from, 5).map(({ title: itemTitle, image, price, listPrice, link }, index) => ({
    refIntlTag: importTags[index],
    itemTitle,
    itemImg: image,
    itemActPrice: price,
    itemTagPrice: listPrice,
    itemUrl: link,
  })),
  brandList: [...brands, ...[...brands].reverse()].map(({ name, image, link }) => ({
    brandUrl: link,
    brandImg: image,
    brandDesc: name,
  })),
});

/**
 * Counted from zero in the list that describe returns, where the header is 0 and the banner 1. A
 * module added before the panels must raise this number, or the floating bar's links point to the
 * wrong modules.
 */
const firstPanelPosition = 2;

/**
 * Uses the same panels in the same order as describe, so the three entries point to positions 2, 3
 * and 4.
 */
const floatingBar: FloatingBarData = {
  floors: panels.map(({ title }, index) => ({
    anchor: moduleId(pageId, firstPanelPosition + index),
    text: title,
  })),
  config: [{ suggest: helpUrl }],
};

/**
 * The names differ only as labels; they all lead to the one help page.
 */
const footer: FooterData = {
  linkConfig: Object.entries({
    购物指南: "新手上路 实名认证 支付方式 进口税说明",
    物流配送: "保税仓发货 海外直邮 清关进度 运费说明",
    售后服务: "退货政策 退款说明 正品保障 联系客服",
    商家服务: "商家入驻 招商标准 商家中心",
  }).map(([title, names]) => ({
    title,
    color: "#5b2a9d",
    links: names.split(" ").map((name) => ({ title: name, url: helpUrl })),
  })),
};

export const globalChannelPage: DataPage = {
  ...pageLocation,
  pageKind: "component",
  // The panels are spread into the list one module each, so a new entry in the table gets both its
  // module and its link in the floating bar.
  describe: () =>
    describePage(pageId, { title: "Lumeria Global - 原装进口 全世界" }, [
      ["orvqmod-mosaiko-hk-header", header],
      ["pmod-mosaiko-hk-banner-pc-vyxa", banner],
      ...panels.map((each): Floor => ["pmod-mosaiko-hk-cat-panel-pc-vyxa", panel(each)]),
      ["orvqmod-mosaiko-hk-top-pc", floatingBar],
      ["orvqmod-mosaiko-hk-footer-nav-pc", footer],
    ]),
};
