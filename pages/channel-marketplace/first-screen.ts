// What the shell knows of the first screen before the page's data says so. It only fetches these early: if the
// data names others, the page is slower, not wrong.
import { imageHost } from "../../src/shared/settings/images.ts";

export const firstScreenModules = [
  "hero-picture",
  "notice",
  "coupon-strip",
  "category-links",
  "countdown-text",
  "goods-pairs",
];

/** The page's largest paint. */
export const heroImageUrl = `//${imageHost}/scenes/festival.svg`;
