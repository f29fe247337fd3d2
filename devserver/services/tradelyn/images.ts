/*
 * Draws the app's icon, its logo and four screens as SVG. Each name in `drawings` leads to a
 * function, so a picture is put together only when that function is called. Icon and logo share
 * `mark`, and the screens differ just in their goods.
 */
import { type GoodsImageName, goodsDrawings } from "../../fixtures/images/goods.ts";
import { box, group, line, svg } from "../../fixtures/images/shapes.ts";
import type { Drawings } from "../images/image-routes.ts";

const blue = "#1558d6";

/** On a square of 200. */
const mark = line("M58 64H142M100 64V142", "#fff", 22) + line("M128 118L146 136L128 154", "#ffc94d", 13);

/**
 * The goods sit below the blue bar, moved to 40, 160. Without a drawing of that name their place
 * stays empty.
 */
const screenshot = (image: GoodsImageName) => () =>
  svg(
    480,
    880,
    box(0, 0, 480, 880, 0, "#f3f5f9"),
    box(0, 0, 480, 130, 0, blue),
    box(40, 44, 400, 56, 28, "#fff"),
    group("translate(40 160)", goodsDrawings[image]?.() ?? ""),
    box(40, 590, 340, 28, 14, "#3a4456"),
    box(40, 640, 220, 24, 12, "#b9c1cf"),
    box(40, 760, 400, 72, 36, blue),
  );

export const drawings: Drawings = {
  "app-icon-199-198": () => svg(199, 198, box(0, 0, 199, 198, 0, blue), mark),
  "app-logo-360-96": () =>
    svg(
      360,
      96,
      group("translate(0 4) scale(.44)", box(0, 0, 200, 200, 44, blue), mark),
      `<text x="104" y="66" textLength="250" font-family="sans-serif" font-size="52" font-weight="700" fill="${blue}">Tradelyn</text>`,
    ),
  "screen-1": screenshot("orange"),
  "screen-2": screenshot("green-tea"),
  "screen-3": screenshot("coffee"),
  "screen-4": screenshot("honey"),
};
