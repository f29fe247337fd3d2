// Markup for the floors of front pages.
import { imageHost } from "../../src/shared/settings/images.ts";

export const image = (name: string) => `<img src="//${imageHost}/${name}.svg" alt="">`;

/** Stands until the goods come, and when they don't. */
export const floorNotice = (link: string) =>
  `<p class="floor-notice"><span role="status">商品暂时没能加载，请稍后刷新再试</span>${link}</p>`;
