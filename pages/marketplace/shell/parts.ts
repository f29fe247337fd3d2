// What the two front pages have in common.
import type { PageTools } from "../../../build/pages.ts";
import { searchHost } from "../../../src/shared/settings/top-bar.ts";
import { pageLocation } from "../../channel-marketplace/location.ts";
import { floorNotice, image } from "../../shared/floor-parts.ts";

/**
 * With no scheme of its own, the address takes that of the page.
 */
const searchAction = `//${searchHost}/search`;

/**
 * Only the query is percent-encoded. Both arguments enter the markup as they stand, so `before`
 * may be an image, and neither may hold text that needs escaping.
 */
export const searchLink = (words: string, before = "") =>
  `<a href="${searchAction}?q=${encodeURIComponent(words)}">${before}${words}</a>`;

export const searchForm = `<form class="search" role="search" action="${searchAction}">
<input id="q" name="q" placeholder="搜索宝贝" aria-label="搜索宝贝" autocomplete="off"><button>搜索</button></form>`;

export const hero = `<a class="hero" href="//${pageLocation.host}${pageLocation.path}">${image("scenes/festival")}
<strong>暖冬年货节</strong><span>产地直发 · 满99减20</span></a>`;

/**
 * Each key names a drawing under goods/, and each value is both the label and the search words.
 */
const aislesByImage = {
  orange: "时令水果",
  beef: "肉禽蛋奶",
  crab: "海鲜水产",
  greens: "新鲜蔬菜",
  rice: "粮油调味",
  dumplings: "速食面点",
  "green-tea": "茶叶酒水",
  "nut-jar": "休闲零食",
  "pastry-box": "年货礼盒",
  hotpot: "围炉火锅",
};

/**
 * The entry for orange becomes a link that shows goods/orange before 时令水果 and searches for 时令水果.
 */
export const aisles = `<ul class="aisles" aria-label="商品分类">${Object.entries(aislesByImage)
  .map(([name, title]) => `<li>${searchLink(title, image(`goods/${name}`))}</li>`)
  .join("")}</ul>`;

export const goodsFloor = `<section><header class="floor-heading"><h2>猜你喜欢</h2></header>
<div id="goods">${floorNotice(searchLink("今日好货", "去看看"))}</div></section>`;

/**
 * All ids of one call share one script URL. Being async, the scripts of two calls may run in
 * either order.
 */
export const asyncScript = (tools: PageTools, ...ids: string[]) =>
  `<script async src="${tools.scripts(...ids)}"></script>`;
