/*
 * Turns a short list of floors into the page document that the page-data service cuts into
 * screens, and supplies links, pictures and brands for such floors. A module and its data are
 * joined only by the id that `moduleId` derives from the page id and the position, so both must be
 * numbered from the same array.
 */
import type { ModuleInfo, PageDocument, PageInfo } from "../../../src/pagedata/api.ts";
import { globalMallSearchHost } from "../../../src/shared/settings/channel-modules.ts";
import type { GoodsImageName } from "../../fixtures/images/goods.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";

/** A module's package without its scope, its data, and its floor's title and subtitle. */
export type Floor = [name: string, data: object, title?: string, subtitle?: string];

/** The id of a page's module at a position, from 0. */
export const moduleId = (pageId: string, position: number) =>
  `${pageId}${String(position + 1).padStart(2, "0")}`;

export function describePage(pageId: string, pageInfo: PageInfo, floors: Floor[]): PageDocument {
  // The first floor of page "abc" gets "abc01", the tenth "abc10". A floor without a title gets
  // empty settings, which keeps it out of the elevator that `floorsOf` builds, even if it has a
  // subtitle.
  const modules = floors.map(
    ([name, , floorTitle, floorSubTitle], position): ModuleInfo => ({
      uuid: moduleId(pageId, position),
      name,
      fullName: `@orvq/${name}`,
      version: "1.0.0",
      settings: floorTitle ? { floorTitleEnable: "true", floorTitle, floorSubTitle } : {},
    }),
  );
  // `pageInfo` is spread last, so a page can replace any default; a `customConfig` of its own
  // replaces the whole object and drops `nosmb`. The copy of each floor's data is shallow: lists
  // inside it are still the caller's.
  return {
    pageInfo: { id: pageId, spma: "a2231", spmb: pageId, customConfig: { nosmb: "true" }, ...pageInfo },
    modules,
    data: Object.fromEntries(floors.map(([, data], position) => [moduleId(pageId, position), { ...data }])),
  };
}

/**
 * Encoding keeps characters such as "&" and "#" inside `q`. Without a scheme, the link takes that
 * of the page it stands on.
 */
export const searchUrl = (words: string) =>
  `//${globalMallSearchHost}/search_product.htm?q=${encodeURIComponent(words)}`;

export const goodsImage = (name: GoodsImageName) => imageUrl("goods", name);

/**
 * The title is also what the link searches for.
 */
export const slide = (name: string, title: string) => ({
  image: imageUrl("banners", name),
  title,
  link: searchUrl(title),
});

/**
 * The keys are picture names in "brands", not text for display.
 */
export const brands = Object.entries({
  "green-hill": "青禾里",
  "north-field": "北原谷仓",
  "old-wharf": "老码头渔行",
  "spring-tea": "春山茶事",
  "red-kitchen": "红炉小厨",
  "morning-milk": "晨露牧场",
  "nut-house": "果仁屋",
  "fruit-boat": "一船果",
}).map(([logo, name]) => ({ name, image: imageUrl("brands", logo), link: searchUrl(name) }));
