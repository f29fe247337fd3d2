// What editors keep for the bar and for the pages under it.

import { pageLocation } from "../../../pages/channel-marketplace/location.ts";
import { regionMap } from "../../../src/shared/regions.ts";
import { marketplaceHomeHosts } from "../../../src/shared/settings/mall.ts";
import { contentHost, searchHost, suggestionHost } from "../../../src/shared/settings/top-bar.ts";
import { allGoods } from "../../fixtures/goods.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import { box, svg } from "../../fixtures/images/shapes.ts";
import { jsonp, type Route, type ServiceRequest, script } from "../../server/api.ts";
import { imageRoute } from "../images/image-routes.ts";
import { goodsGrid } from "../mall/fragments.ts";

const campaignUrl = `//${pageLocation.host}${pageLocation.path}`;

/**
 * Makes a JSONP route under `/go/rgn/`. `read` runs anew for a request, so its content can depend
 * on the visitor's cookies, as the site map's does.
 */
const content = (path: string, read: (request: ServiceRequest) => unknown): Route => ({
  host: contentHost,
  path: `/go/rgn/${path}`,
  handle: (request) => jsonp(request.query.callback, read(request)),
});

/**
 * Gives back a function, as the image route expects of a drawing. The text stands at x 56, half of
 * the width of 112, and `text-anchor` centres it there, so words of another length need no new
 * position.
 */
const ribbon = (words: string, color: string) => () =>
  svg(
    112,
    24,
    box(0, 0, 112, 24, 12, color),
    `<text x="56" y="16.5" fill="#fff" font-family="sans-serif" font-size="12" text-anchor="middle">${words}</text>`,
  );

/**
 * The ids have the form `vndqc/<name>/<version>/<entry>`, in which `outside-scripts.ts` names the
 * modules it adds. An id of another form would match no module there.
 */
const componentIds = { "mini-login": "vndqc/mini-login/1.5.9/index", vndqar: "vndqc/vndqar/1.0.8/index" };

/**
 * `siteMap` and `suggest` can be named here because function declarations are hoisted. The
 * constants that they use stand further down, so neither may be called while this list is being
 * built.
 */
export const contentRoutes: Route[] = [
  content("global/site-map-ajax.php", siteMap),
  content("global/weekend.php", () => ({
    status: true,
    list: "",
    data: { img1: imageUrl("top-bar", "season"), img2: imageUrl("top-bar", "season-on"), href: campaignUrl },
  })),
  content("global/super-bowl.php", () => ({ title: "暖冬大促进行中，满199减50", href: campaignUrl })),
  content("vndq-fp/2014/vndqar.php", () => ({
    version: "1.0.8",
    show: true,
    page: [19],
    item: ["feedback"],
  })),
  content("home/goods.php", () => goodsGrid(0, 30)),
  {
    host: contentHost,
    path: "/go/act/vndqc/alias.php",
    handle: () => script(`window._vndqc_alias=${JSON.stringify(componentIds)}`),
  },
  { host: suggestionHost, path: "/sug", handle: suggest },
  imageRoute("top-bar", {
    season: ribbon("暖冬年货节", "#d9400b"),
    "season-on": ribbon("马上去逛 ›", "#a92c00"),
  }),
];

/**
 * Suggests the first word of goods' titles, up to the first space, where it contains the query; at
 * most eight are given. Another area than `c2c`, or an empty query, gets an empty list, still
 * wrapped in the callback.
 */
function suggest({ query: { q, area, callback } }: ServiceRequest) {
  const titles = area === "c2c" && q ? allGoods.map(({ title }) => title.split(" ")[0] ?? "") : [];
  return jsonp(callback, { result: titles.filter((title) => title.includes(q ?? "")).slice(0, 8) });
}

/**
 * The keys become column headings. The words are split at spaces, and each becomes a link to its
 * own search, so a name with a space inside would turn into two links.
 */
const markets = {
  主题市场: "时令水果 肉禽蛋奶 海鲜水产 新鲜蔬菜 粮油调味 速食面点 茶叶酒水 休闲零食 年货礼盒",
  特色购物: "产地直发 每日好店 全球好物 手艺人 周期购 新品首发",
  当前热点: "暖冬年货节 围炉火锅 车厘子季 冬捕湖鲜 新米上市",
};

const siteMapStyles = `<style>
#J_SiteMapBd{display:flex}
#J_SiteMapBd .mod-wrap+.mod-wrap{border-left:1px solid #eee}
#J_SiteMapBd h2{margin:0 0 8px;color:#c93c00;font-size:15px}
#J_SiteMapBd a{display:inline-block;width:33%;line-height:2.4}
#J_SiteMapBd [aria-current]{color:#c93c00;font-weight:700}
</style>`;

/**
 * Builds the HTML as one string, which `content` wraps in JSONP. The `thw` cookie holds a region's
 * id in lower case, so `country_id` is lowered before the comparison: `CN` matches the default
 * `cn`, and that link is marked as current. The same lowered id goes into `data-cookie`.
 */
function siteMap({ cookies: { thw = "cn" } }: ServiceRequest) {
  const column = (title: string, links: string[]) =>
    `<div class="mod-wrap"><h2>${title}</h2>${links.join("")}</div>`;
  const searchLink = (word: string) =>
    `<a href="//${searchHost}/search?q=${encodeURIComponent(word)}">${word}</a>`;
  const regionLinks = Object.values(regionMap).map(({ country_id, countryName }) => {
    const id = country_id.toLowerCase();
    const current = id === thw ? ' aria-current="true"' : "";
    return `<a class="J_SetAreaCookie" data-cookie="${id}" href="//${marketplaceHomeHosts[0]}/"${current}>${countryName}</a>`;
  });
  const columns = Object.entries(markets).map(([title, words]) =>
    column(title, words.split(" ").map(searchLink)),
  );
  return siteMapStyles + columns.join("") + column("所在地区", regionLinks);
}
