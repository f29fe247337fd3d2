/*
 * Holds the menu as data: the header draws it, and the site looks up a chosen path among its
 * screens. Entries with a URL lead to outside pages instead, whose addresses are put together here
 * from the merchant settings.
 */
import {
  allianceRulesCategory,
  allianceSpm,
  globalMallRulesHost,
  serviceCategories,
  serviceMarketHost,
} from "../../shared/settings/merchant";

export interface SubEntry {
  title: string;
  /**
   * Also the entry's key in its menu, so it must be unique there.
   */
  path: string;
  /** An outside page, which opens in a new window. Without one, the path names a screen. */
  url?: string;
}

/**
 * With `children`, a click opens the menu and `path` isn't followed. `title` is the key in the top
 * row.
 */
interface TopEntry {
  title: string;
  path: string;
  children?: SubEntry[];
}

/**
 * `path` picks the category for the URL and names no screen, so these entries depend on having
 * one.
 */
const service = (title: string, path: keyof typeof serviceCategories): SubEntry => ({
  title,
  path,
  url: `//${serviceMarketHost}/ser/list.htm?cat_map_id=${serviceCategories[path]}&tracelog=alliance&view_markets=lmg&pageSize=30`,
});

const ruleSearchUrl = `//${globalMallRulesHost}/rule/rule_search.htm?spm=${allianceSpm}&cId=${allianceRulesCategory}&st=1`;

/**
 * A path that is to be followed without a URL must be a key of `screens` in the site, as "about2"
 * is. With another one the page shows the header and nothing below it.
 */
export const navigationTree: TopEntry[] = [
  { title: "首页", path: "index" },
  {
    title: "我们的服务",
    path: "service1",
    children: [
      service("文件审核", "service1"),
      service("实地审验", "service2"),
      service("商品检测", "service3"),
      service("品质咨询", "service4"),
    ],
  },
  {
    title: "关于我们",
    path: "about1",
    children: [
      { title: "使命与愿景", path: "about1" },
      { title: "媒体矩阵", path: "about2" },
      { title: "组织架构", path: "about3" },
    ],
  },
  {
    title: "加入我们",
    path: "join1",
    children: [
      { title: "成员介绍", path: "join1" },
      { title: "加入我们", path: "join2" },
    ],
  },
  {
    title: "资源中心",
    path: "case1",
    children: [
      { title: "联盟标准", path: "case1", url: ruleSearchUrl },
      { title: "合作案例", path: "case2" },
    ],
  },
];
