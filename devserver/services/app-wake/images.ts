/*
 * Draws the pictures of the wake-up pages as SVG: icons, banners, and guides that show which
 * button to press. Small helpers return pieces of markup as strings, which larger scenes scale and
 * move with `place` and `svg` wraps into an image of a given size. The exported table maps an
 * image's name to a function, so a picture is drawn when it is asked for.
 */
import { goodsDrawings } from "../../fixtures/images/goods.ts";
import { at, box, circle, line, place, shape, svg } from "../../fixtures/images/shapes.ts";
import type { Drawings } from "../images/image-routes.ts";

const orange = "#ff5000";
const red = "#d8102c";

/**
 * `y` is the text's baseline, not its top. The text goes into the markup as it is, so it must not
 * hold `<` or `&`.
 */
const words = (x: number, y: number, size: number, fill: string, text: string, anchor = "middle") =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" text-anchor="${anchor}" font-family="sans-serif" font-weight="600">${text}</text>`;

/** All icons are 96 by 96. */
const bag = (fill: string, letter: string, radius = 22) =>
  box(0, 0, 96, 96, radius, fill) +
  shape("M26 34H70L74 72Q74 78 68 78H28Q22 78 22 72Z", "#fff") +
  line("M37 36V30a11 11 0 0 1 22 0V36", "#fff", 5) +
  line(letter, fill, 6);
/**
 * Without a radius, `bag` uses its own 22. The badge passes 48, half the icon's side, which turns
 * the square into a circle.
 */
const vendaro = (radius?: number) => bag(orange, "M37 47L48 67L59 47", radius);
const lumeria = bag(red, "M41 46V67H58");
/**
 * The needle is two triangles that share the edge from 53,53 to 43,43, so they meet around the
 * centre at 48,48.
 */
const compass =
  box(0, 0, 96, 96, 22, "#fff") +
  circle(48, 48, 36, "#2f80ed") +
  shape("M66 30L53 53L43 43Z", "#ff5a4d") +
  shape("M30 66L53 53L43 43Z", "#fff");

/**
 * Three dots, 12 apart and centred on `x`: for 228 they stand at 216, 228 and 240.
 */
const dots = (x: number, y: number, fill: string) =>
  [-12, 0, 12].map((offset) => circle(x + offset, y, 3, fill)).join("");

/** The chat app with its menu open, 260 by 200. */
const chatMenu = (label: string) =>
  box(0, 0, 260, 200, 14, "#f1f2f4") +
  shape("M0 14Q0 0 14 0H246Q260 0 260 14V40H0Z", "#fff") +
  box(86, 15, 88, 10, 5, "#d5d8de") +
  circle(228, 20, 18, "#ffe2d1") +
  dots(228, 20, "#333") +
  box(18, 56, 224, 10, 5, "#e0e2e7") +
  box(18, 74, 150, 10, 5, "#e0e2e7") +
  box(10, 100, 240, 90, 12, "#fff") +
  box(28, 114, 44, 44, 10, "#e8eaee") +
  box(188, 114, 44, 44, 10, "#e8eaee") +
  box(104, 110, 52, 52, 13, "#2f80ed") +
  place(108, 114, 44 / 96, compass) +
  words(130, 180, 12, "#333", label);

/** A home screen, 260 by 200, with a ring around one app. */
const homeScreen = (icon: string, animation = "") =>
  box(0, 0, 260, 200, 14, "#39507a") +
  at(
    [30, 106, 182].flatMap((x): [number, number][] => [
      [x, 18],
      [x, 134],
    ]),
    (x, y) => box(x, y, 48, 48, 11, "#fff", { opacity: 0.18 }),
  ) +
  [30, 182].map((x) => box(x, 76, 48, 48, 11, "#fff", { opacity: 0.18 })).join("") +
  `<circle cx="130" cy="100" r="42" fill="#fff" opacity=".3">${animation}</circle>` +
  place(102, 72, 56 / 96, icon);

/**
 * Goes inside the ring of `homeScreen` and overrides its radius of 42, which grows from 34 to 46
 * and shrinks back.
 */
const pulse = '<animate attributeName="r" values="34;46;34" dur="1.4s" repeatCount="indefinite"/>';

/**
 * The arrow points to the top right, where the chat app has its menu. The menu's drawing is 260
 * wide and doubled to 520, so starting at 115 it sits in the middle of 750; the icon, 120 wide at
 * this scale, starts at 315 for the same reason.
 */
const wechatGuide = (browser: string) =>
  svg(
    750,
    1206,
    line("M470 250Q650 230 680 50M640 90L682 44L712 100", "#fff", 7),
    words(375, 330, 40, "#fff", "点击右上角 ···"),
    words(375, 392, 40, "#ffb902", `选择“${browser}”`),
    place(115, 460, 2, chatMenu(browser)),
    place(315, 940, 1.25, lumeria),
    words(375, 1120, 30, "#fff", "即可打开或下载手机Lumeria"),
  );

/**
 * A poster with a phone full of goods, in the given background and text colours.
 */
function showcase(fill: string, ink: string, title: string, slogan: string) {
  const goods = ["orange", "hotpot", "strawberry", "dumplings", "beef", "honey"] as const;
  // Two columns, filled row by row: "dumplings" has index 3, so it lands in column 1 and row 1, at
  // 422, 680. A name without a drawing leaves an empty card.
  const cards = goods.map((name, index) =>
    place(
      190 + (index % 2) * 232,
      400 + Math.floor(index / 2) * 280,
      1,
      box(0, 0, 216, 264, 12, "#fff"),
      place(8, 8, 0.5, goodsDrawings[name]?.() ?? ""),
      box(12, 220, 150, 10, 5, "#d5d8de"),
      box(12, 240, 60, 12, 6, red),
    ),
  );
  // Later shapes cover earlier ones, so the order is background, phone, screen, header, cards. The
  // phone reaches down to 1350 and is cut off by the image's edge at 1272. The last row of cards
  // ends at 1224, so a fourth would not fit.
  return svg(
    828,
    1272,
    box(0, 0, 828, 1272, 0, fill),
    circle(60, 520, 190, "#fff", { opacity: 0.2 }),
    circle(790, 900, 230, "#fff", { opacity: 0.2 }),
    words(414, 120, 60, ink, title),
    words(414, 184, 30, ink, slogan),
    box(154, 250, 520, 1100, 60, "#23262d"),
    box(170, 266, 488, 1100, 46, "#f4f4f6"),
    shape("M170 312Q170 266 216 266H612Q658 266 658 312V382H170Z", red),
    box(194, 320, 440, 44, 22, "#fff"),
    ...cards,
  );
}

/**
 * The keys are the names that images are requested by; renaming one breaks the pages that use it.
 */
export const drawings: Drawings = {
  vendaro: () => svg(96, 96, vendaro()),
  "vendaro-badge": () => svg(96, 96, circle(48, 48, 48, "#fff"), place(5, 5, 86 / 96, vendaro(48))),
  lumeria: () => svg(96, 96, lumeria),
  "any-app": () => svg(96, 96, bag("#8a93a3", "M38 56H58")),
  browser: () => svg(96, 96, compass),
  arrow: () => svg(56, 120, line("M4 114Q44 100 44 8M32 22L44 6L53 24", "#fff", 3)),
  chevron: () => svg(7, 12, line("M1 1L6 6L1 11", "#fff", 1.6)),
  close: () => svg(16, 16, line("M2 2L14 14M14 2L2 14", "#fff", 2)),
  tick: () => svg(18, 18, circle(9, 9, 9, "#1fa463"), line("M5 9L8 12L13 6", "#fff", 2)),
  // The circles in the corner reach beyond the 96 by 80 canvas, so just a part of each shows.
  decoration: () =>
    svg(96, 80, circle(84, 4, 52, "#fff0e3"), circle(92, 0, 26, "#ffd9bb"), circle(22, 14, 5, "#ffd9bb")),
  // As in the decoration, both circles are cut by the edges: one is centred above the top, the
  // other near the right side.
  card: () =>
    svg(
      294,
      200,
      box(0, 0, 294, 200, 0, "#fff"),
      circle(10, -10, 70, "#fff1e6"),
      circle(290, 6, 54, "#fff1e6"),
    ),
  "top-banner": () =>
    svg(
      375,
      50,
      box(0, 0, 375, 50, 0, "#2b2d33"),
      place(46, 8, 34 / 96, vendaro()),
      words(90, 30, 14, "#fff", "打开Vendaro，领新人礼", "start"),
      box(289, 11, 76, 28, 14, orange),
      words(327, 30, 13, "#fff", "立即打开"),
    ),
  "wechat-bubble": () =>
    svg(
      200,
      70,
      box(0, 10, 200, 58, 10, "#2b2d33"),
      shape("M164 11L176 0L188 11Z", "#2b2d33"),
      place(12, 22, 34 / 96, compass),
      words(56, 35, 13, "#fff", "点击右上角 ···", "start"),
      words(56, 54, 13, "#ffb902", "在浏览器中打开", "start"),
    ),
  "guide-browser": () => svg(260, 200, chatMenu("在浏览器中打开")),
  "guide-animation": () => svg(260, 200, homeScreen(vendaro(), pulse)),
  "guide-mall": () => svg(260, 200, homeScreen(lumeria)),

  "wechat-ios": () => wechatGuide("在Safari中打开"),
  "wechat-android": () => wechatGuide("在浏览器中打开"),
  "mall-banner": () => showcase("#fdeee9", "#8c1020", "好货都在手机Lumeria", "新人专享礼 · 物流随时查"),
  "winter-828-1272": () => showcase("#a9523c", "#fff", "暖冬食集", "年货从产地来 · App专享满199减50"),
  "help-progress": () =>
    svg(
      324,
      35,
      box(0, 0, 324, 35, 6, "#2b2d33"),
      place(8, 6, 23 / 96, lumeria),
      box(42, 15, 230, 5, 2, "#565a64"),
      box(42, 15, 150, 5, 2, "#4aa3ff"),
      words(298, 22, 11, "#fff", "65%"),
    ),
  "help-install": () =>
    svg(
      324,
      57,
      box(0, 0, 324, 57, 6, "#2b2d33"),
      place(10, 10, 37 / 96, lumeria),
      words(58, 25, 13, "#fff", "lumeria.apk", "start"),
      words(58, 43, 11, "#b9bec8", "下载完成，点击安装", "start"),
    ),
};
