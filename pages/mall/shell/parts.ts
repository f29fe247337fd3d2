// What the mall's shells have in common.
import { floorNotice } from "../../shared/floor-parts.ts";
import { searchUrl } from "../../shared/mall-links.ts";

export { image } from "../../shared/floor-parts.ts";
export { urls } from "../../shared/mall-links.ts";

/**
 * Each word is both label and query, and the label isn't escaped, so only plain text may go in.
 */
export const searchLinks = (words: string[]) =>
  words.map((word) => `<a href="${searchUrl(word)}">${word}</a>`).join("");

/** In the order in which they build on each other. */
export const frameworkScripts = [
  "tessel",
  "mui/global",
  "mui/globalmodule",
  "mui/globalmodule/global-mod-m",
  "mui/globalmodule/global-mod",
];

/**
 * The front page and the campaign page both draw these, in this order. The first gives its section
 * the id `floor-fresh`, the second plain `fresh`.
 */
export const floors = [
  { id: "fresh", title: "今日鲜到", fragment: "lmrmarket/floor_fresh" },
  { id: "pantry", title: "厨房囤货", fragment: "lmrmarket/floor_pantry" },
  { id: "gifts", title: "年货礼单", fragment: "lmrmarket/floor_gifts" },
];

export const floorHeading = (title: string) =>
  `<header class="floor-heading"><h2>${title}</h2><a href="${searchUrl(title)}">查看全部</a></header>`;

/**
 * Stands in the floor until goods replace it, so a floor without them still offers a search.
 */
export const floorPlaceholder = (title: string) =>
  floorNotice(`<a href="${searchUrl(title)}">去看看「${title}」的商品</a>`);
