/*
 * Draws the recruitment site's pictures as SVG, in one palette shared by the motifs and the
 * backgrounds. Most helpers take what varies and return a function without parameters, so a
 * picture is drawn only when that function is called. The table of drawings maps image names to
 * such functions. The photo of a success case is drawn at once instead, from the goods motifs
 * rather than the trade ones.
 */
import { motifs as goods } from "../../fixtures/images/goods.ts";
import { box, circle, line, oval, place, shape, svg } from "../../fixtures/images/shapes.ts";
import {
  gradient,
  label,
  type MotifName,
  type Palette,
  rings,
  tradeMotifs,
} from "../../fixtures/images/trade.ts";
import type { Drawings } from "../images/image-routes.ts";

const palette: Palette = {
  dark: "#2a1670",
  mid: "#5a31d6",
  main: "#7c55ea",
  light: "#cdbdfa",
  accent: "#f4c15d",
};
const { dark, mid, light, accent } = palette;
const motifs = tradeMotifs(palette);
const white = "#fff";

const logo = (color: string) => () =>
  svg(
    580,
    178,
    circle(84, 89, 58, "none", { stroke: color, "stroke-width": 11 }),
    oval(84, 89, 24, 58, "none", { stroke: color, "stroke-width": 7 }),
    line("M12 124Q84 128 154 58", accent, 12),
    label(180, 98, 92, color, "Lumeria", "start"),
    label(186, 152, 43, color, "G L O B A L", "start"),
  );

const icon = (path: string, color: string) => () => svg(48, 48, line(path, color, 4));

/**
 * The rings are centred on the top right corner, at 750, 0, so only a quarter of them falls within
 * the picture.
 */
const backdrop = (color: string, ringColor: string) => () =>
  svg(750, 900, box(0, 0, 750, 900, 0, color), rings(750, 0, 60, ringColor, 0.12));

/**
 * The motif scales with the height alone: by about 0.77 in a tile 201 high and by about 0.43 in
 * one 111 high. A narrow, tall tile could therefore cut it off at the sides.
 */
const tile = (width: number, height: number, motif: MotifName) => () =>
  svg(
    width,
    height,
    box(0, 0, width, height, 20, dark),
    place(width / 2, height / 2, height / 260, motifs[motif]),
  );

const strip = (left: MotifName, right: MotifName, to: string) => () =>
  svg(
    657,
    216,
    gradient(657, 216, dark, to),
    rings(580, 130, 50, white),
    place(70, 146, 0.46, motifs[left]),
    place(584, 138, 0.56, motifs[right]),
  );

/**
 * Motif and rings share the centre 375, 800, half the width across and well below the two text
 * lines. Move them together.
 */
const poster = (motif: MotifName, headline: string, subline: string, to: string) => () =>
  svg(
    750,
    1249,
    gradient(750, 1249, dark, to),
    rings(375, 800, 130, white),
    label(375, 280, 62, white, headline),
    label(375, 360, 32, accent, subline),
    place(375, 800, 2.5, motifs[motif]),
  );

const badge = (number: number) => () =>
  svg(63, 67, shape("M31.5 2L60 18V49L31.5 65L3 49V18Z", accent), label(31.5, 45, 32, dark, String(number)));

/**
 * The keys are the names that page-data.ts puts into image URLs, such as campaign-en or
 * mode-platform, so rename them in both places. The computed entries count from one: the motif at
 * index 0, "form", becomes step-1, next to badge-1.
 */
export const recruitmentDrawings: Drawings = {
  logo: logo(dark),
  "logo-white": logo(white),
  menu: icon("M6 12H42M6 24H42M6 36H42", dark),
  arrow: icon("M17 7L34 24L17 41", mid),
  cross: icon("M7 7L41 41M41 7L7 41", white),
  submit: icon("M24 7H8V42H40V26M20 30L22 21L38 5L44 11L28 27Z", dark),
  consult: icon("M6 8H42V34H24L14 43V34H6ZM16 21H32", dark),
  tip: icon("M24 4a20 20 0 1 0 .1 0ZM24 22V34M24 14v1", "#8a6210"),
  bullet: () => svg(48, 48, circle(24, 24, 24, accent), line("M13 25l8 8l14 -17", dark, 5)),
  // The bars span 0 to 84 and 94 to 120, which leaves a gap of 10 and ends exactly at the right
  // edge.
  divider: () => svg(120, 12, box(0, 2, 84, 8, 4, mid), box(94, 2, 26, 8, 4, accent)),
  intro: () =>
    svg(
      750,
      1249,
      gradient(750, 1249, dark, mid),
      rings(375, 1120, 120, light),
      place(375, 1120, 3.7, motifs.globe),
      place(104, 830, 0.55, motifs.parcel),
      place(650, 800, 0.55, motifs.shop),
    ),
  "backdrop-white": backdrop(white, mid),
  "backdrop-tinted": backdrop("#f3f0fc", mid),
  "backdrop-dark": backdrop(dark, white),
  // The rings' centre lies 120 below the bottom edge, so only their upper arcs can show.
  footer: () => svg(750, 600, gradient(750, 600, dark, "#4524b0"), rings(375, 720, 130, light)),
  "mode-platform": tile(188, 201, "shop"),
  "mode-straight": tile(188, 201, "parcel"),
  "mode-brand": tile(188, 201, "tag"),
  "mode-abroad": tile(188, 201, "ship"),
  ...Object.fromEntries(
    (["form", "shield", "shop", "chart"] as const).flatMap((motif, index) => [
      [`step-${index + 1}`, tile(168, 111, motif)],
      [`badge-${index + 1}`, badge(index + 1)],
    ]),
  ),
  trends: strip("form", "chart", mid),
  logistics: strip("parcel", "ship", "#2f55c4"),
  growth: strip("tag", "shop", "#8a2fb0"),
  academy: strip("lens", "talk", mid),
  "campaign-zh": poster("shop", "新品牌启航计划", "首年免年费 · 专属顾问全程陪伴", "#8a2fb0"),
  "campaign-en": poster("shop", "New Brand Launch", "No annual fee in your first year", "#8a2fb0"),
  "warehouse-zh": poster("ship", "全球仓网 就近入仓", "从您的城市，直达中国消费者", "#2f55c4"),
  "warehouse-en": poster("ship", "A Warehouse Near You", "From your city to shoppers in China", "#2f55c4"),
};

/** A success case's photo: what the brand sells. */
export const casePhoto = (product: keyof typeof goods) =>
  svg(
    660,
    380,
    gradient(660, 380, "#efe9ff", light),
    rings(330, 170, 90, white, 0.6),
    place(140, -30, 0.95, goods[product]()),
  );
