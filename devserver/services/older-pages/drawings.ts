/*
 * Draws the banners, albums and badges of the older pages as SVG, from shared shapes and the
 * motifs of the goods. The helpers take the colours, texts and motifs that differ and return a
 * function, so a picture is drawn only when its entry is called. The entries' keys are the names
 * under which pages ask for the images.
 */
import { type GoodsImageName, motifs } from "../../fixtures/images/goods.ts";
import { box, circle, group, line, svg } from "../../fixtures/images/shapes.ts";
import type { Drawings } from "../images/image-routes.ts";

/**
 * The text goes into the markup unescaped, so it must not contain & or <. SVG measures y to the
 * baseline, not to the top of the letters.
 */
const label = (x: number, y: number, size: number, text: string, fill = "#fff", extra = "") =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" font-family="PingFang SC,Noto Sans CJK SC,sans-serif" ${extra}>${text}</text>`;

const bold = 'font-weight="700"';

/**
 * Later shapes cover earlier ones, so the background comes first and the button's text last. The
 * button's corner radius of 26 is half its height of 52, which makes its ends round, and its text
 * repeats the banner's colour.
 */
const banner = (color: string, motif: GoodsImageName, title: string, subtitle: string) => () =>
  svg(
    750,
    420,
    box(0, 0, 750, 420, 0, color),
    circle(560, 210, 250, "#fff", { opacity: 0.12 }),
    circle(560, 210, 165, "#fff8ec"),
    group("translate(380 26) scale(0.9)", motifs[motif]()),
    label(52, 168, 58, title, "#fff", bold),
    label(54, 222, 26, subtitle),
    box(54, 262, 168, 52, 26, "#fff"),
    label(86, 297, 26, "立即选购", color, bold),
  );

export const banners: Drawings = {
  cherries: banner("#a3173c", "cherry", "智利车厘子", "空运直达 第二箱半价"),
  coffee: banner("#6b4226", "coffee", "环球咖啡节", "产区直采 满199减50"),
  milk: banner("#1d63a8", "milk", "牧场鲜乳", "原装进口 每周到港"),
  oranges: banner("#c8560d", "orange", "脐橙正当季", "今早还在枝头 5斤29.9"),
  tea: banner("#3f7d3a", "green-tea", "山里的新茶", "茶农手作 满199减50"),
  crabs: banner("#20607a", "crab", "湖鲜开捕", "活蟹直发 死蟹包赔"),
};

/**
 * Both motifs are drawn at half size, the lower one 170 units further down.
 */
const album = (color: string, upper: GoodsImageName, lower: GoodsImageName) => () =>
  svg(
    192,
    474,
    box(0, 0, 192, 474, 0, color),
    group("translate(-4 0) scale(0.5)", motifs[upper]()),
    group("translate(-4 170) scale(0.5)", motifs[lower]()),
  );

/**
 * The text is anchored at its middle, so half the width centres it: 37.5 for a badge 75 wide.
 */
const badge = (width: number, color: string, text: string) => () =>
  svg(
    width,
    36,
    box(0, 0, width, 36, 6, color),
    label(width / 2, 27, 25, text, "#fff", 'text-anchor="middle"'),
  );

/** Albums, and the fixed images that the channel's modules name. */
export const channelImages: Drawings = {
  "album-fresh": album("#dff0e0", "kiwi", "strawberry"),
  "album-drinks": album("#f6e7d3", "coffee", "plum-wine"),
  "album-snacks": album("#ece2f7", "nut-jar", "cake"),
  line: () => svg(38, 11, line("M2 8L10 3L19 8L28 3L36 8", "#5b2a9d", 2)),
  share: () => svg(400, 400, box(0, 0, 400, 400, 0, "#ece2f7"), motifs["fruit-box"]()),
  "mall-badge": badge(75, "#d4261c", "商城"),
  "postage-badge": badge(66, "#c8560d", "包邮"),
};
