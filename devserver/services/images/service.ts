import {
  compactFloorTitleIcon,
  floorTitleIcon,
  placeholderImage,
  webpProbeImage,
} from "../../../src/shared/settings/images.ts";
import { brands } from "../../fixtures/images/brands.ts";
import { goodsDrawings } from "../../fixtures/images/goods.ts";
import { scenes } from "../../fixtures/images/scenes.ts";
import { box, circle, line, svg } from "../../fixtures/images/shapes.ts";
import type { Service } from "../../server/api.ts";
import { imageRoute } from "./image-routes.ts";

const nameOf = (url: string) => url.replace(/^.*\/|\..*$/g, "");

/** The images that the component layer itself loads. */
const componentImages = {
  [nameOf(placeholderImage)]: () => svg(2, 2, box(0, 0, 2, 2, 0, "#eee8df")),
  [nameOf(webpProbeImage)]: () => svg(1, 1),
  [nameOf(compactFloorTitleIcon)]: () =>
    svg(76, 60, line("M20 30L38 12L56 30L38 48Z", "#fff", 3), circle(38, 30, 5, "#fff")),
  [nameOf(floorTitleIcon)]: () =>
    svg(
      120,
      48,
      line("M4 24H58", "#fff", 3, { opacity: 0.45 }),
      line("M70 24L82 12L94 24L82 36Z", "#fff", 3),
      circle(82, 24, 4, "#fff"),
      circle(108, 24, 4, "#fff", { opacity: 0.7 }),
    ),
};

/** The images that all pages share. A service with images of its own has an `imageRoute` among its routes. */
export const service: Service = {
  routes: [
    imageRoute("goods", goodsDrawings),
    imageRoute("brands", brands),
    imageRoute("scenes", scenes),
    imageRoute("tfs", componentImages),
  ],
};
