// What the mall's shells have in common.
import { imageHost } from "../../../src/shared/settings/images.ts";
import {
  mallActivityHost,
  mallCartHosts,
  mallHomeHosts,
  mallLoginHosts,
  mallRegisterHost,
  mallSearchHost,
  memberCentreHosts,
} from "../../../src/shared/settings/mall.ts";

export const activityPath = "/wow/act/weekly-market";

export const urls = {
  home: `//${mallHomeHosts[0]}/`,
  activity: `//${mallActivityHost}${activityPath}`,
  login: `//${mallLoginHosts[0]}/`,
  register: `//${mallRegisterHost}/`,
  memberCentre: `//${memberCentreHosts[0]}/`,
  cart: `//${mallCartHosts[0]}/cart/myCart.htm`,
  search: `//${mallSearchHost}/search_product.htm`,
};

export const searchUrl = (words: string) => `${urls.search}?q=${encodeURIComponent(words)}`;

export const searchLinks = (words: string[]) =>
  words.map((word) => `<a href="${searchUrl(word)}">${word}</a>`).join("");

export const image = (name: string) => `<img src="//${imageHost}/${name}.svg" alt="">`;

/** In the order in which they build on each other. */
export const frameworkScripts = [
  "tessel",
  "mui/global",
  "mui/globalmodule",
  "mui/globalmodule/global-mod-m",
  "mui/globalmodule/global-mod",
];

export const floors = [
  { id: "fresh", title: "今日鲜到", fragment: "lmrmarket/floor_fresh" },
  { id: "pantry", title: "厨房囤货", fragment: "lmrmarket/floor_pantry" },
  { id: "gifts", title: "年货礼单", fragment: "lmrmarket/floor_gifts" },
];

export const floorHeading = (title: string) =>
  `<header class="floor-heading"><h2>${title}</h2><a href="${searchUrl(title)}">查看全部</a></header>`;

/** Stands until the goods come, and when they don't. */
export const floorNotice = (link: string) =>
  `<p class="floor-notice"><span role="status">商品暂时没能加载，请稍后刷新再试</span>${link}</p>`;

export const floorPlaceholder = (title: string) =>
  floorNotice(`<a href="${searchUrl(title)}">去看看「${title}」的商品</a>`);
