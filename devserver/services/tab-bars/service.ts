/*
 * Draws the icons as 48 by 48 SVGs and serves them through one image route. The loop makes two
 * drawings from an outline, so `home` is a grey line and `home-active` the same shape filled and
 * lined in purple. A drawing is made when its function is called.
 */
import { line, shape, svg } from "../../fixtures/images/shapes.ts";
import type { Service } from "../../server/api.ts";
import { type Drawings, imageRoute } from "../images/image-routes.ts";

const outlines = {
  home: "M7 22L24 7L41 22V41H30V29H18V41H7Z",
  categories: "M8 8H21V21H8ZM27 8H40V21H27ZM8 27H21V40H8ZM27 27H40V40H27Z",
  discover: "M24 6a18 18 0 1 0 .1 0ZM32 16L28 28L16 32L20 20Z",
  cart: "M4 8H10L15 32H38L43 14H11.5M18 38a2 2 0 1 0 .1 0M35 38a2 2 0 1 0 .1 0",
  account: "M24 6a9 9 0 1 0 .1 0ZM7 42Q8 29 24 29T41 42Z",
};

const icons: Drawings = {};
for (const [name, outline] of Object.entries(outlines)) {
  icons[name] = () => svg(48, 48, line(outline, "#555", 3));
  icons[`${name}-active`] = () => svg(48, 48, shape(outline, "#e5d8fb"), line(outline, "#7c48db", 3));
}

/** The icons of the bottom tab bars. */
export const service: Service = { routes: [imageRoute("tab-bar", icons)] };
