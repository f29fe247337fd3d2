/*
 * Draws the images of the Chimeo page as SVG markup, put together from shape helpers and the
 * pictograms. Small builders return fragments, and larger drawings place those with translate and
 * scale before svg wraps them at a fixed size. The exported table maps image names to functions,
 * so markup is built when a drawing is asked for and not when the module loads. Paint order
 * follows the order of the fragments: what comes later covers what came before.
 */
import { at, box, circle, group, line, oval, shape, svg } from "../../fixtures/images/shapes.ts";
import type { Drawings } from "../images/image-routes.ts";
import { badge, icon, type PictogramName, pictograms } from "./pictograms.ts";

const blue = "#0a66e4";
const ink = "#232b3d";
const white = "#fff";
const metal = "#cfd6e4";

/**
 * The text goes into the markup unescaped. The slogan relies on this to colour its second half
 * with a tspan, so a plain label must not contain characters such as "<" or "&".
 */
const label = (x: number, y: number, size: number, fill: string, text: string) =>
  `<text x="${x}" y="${y}" font-family="sans-serif" font-size="${size}" font-weight="700" fill="${fill}">${text}</text>`;

/**
 * The gradient's id is fixed, so one drawing can hold one ground; a second would find the first
 * one's colours under the same id.
 */
const ground = (width: number, height: number, from: string, to: string) =>
  `<linearGradient id="g" x2="0.3" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>${box(0, 0, width, height, 0, "url(#g)")}`;

/**
 * Bars that stand for text, one per width and 26 apart from top to top. Widths 76 and 50 from y
 * 174 give bars at 174 and 200.
 */
const textLines = (x: number, y: number, widths: number[], color = metal) =>
  widths.map((width, row) => box(x, y + row * 26, width, 11, 5, color)).join("");

/**
 * The length of this list decides how many consultant images exist. The backgrounds in person are
 * looked up with the same index, so a fifth shirt needs a fifth background too.
 */
const shirts = [blue, "#f0761d", "#0f9d8f", "#7a45d6"];

/** Head and shoulders, 128 wide and high. */
const person = (index: number) =>
  [
    box(0, 0, 128, 128, 0, ["#dce9ff", "#ffe9d6", "#d8f3ee", "#ebe1fb"][index]!),
    index % 2 ? box(36, 26, 56, 66, 26, ink) : oval(64, 46, 25, 24, ink),
    shape("M18 128c0-52 92-52 92 0z", shirts[index]!),
    oval(64, 58, 21, 23, "#f6c9a4"),
    shape("M41 50q26 2 34-12l12 14q0-26-23-26T41 50", ink),
    line("M56 58v1m16-1v1M58 69q6 4 12 0", ink, 3),
  ].join("");

/** Each 300 by 260. */
export const devices = {
  // At scale .625 the person is 80 wide and spans 110 to 190, which leaves a rim of 10 on both
  // sides of the body.
  clock: () =>
    box(100, 36, 100, 188, 18, ink) +
    group("translate(110 66) scale(.625)", person(0)) +
    circle(150, 51, 5, metal) +
    circle(150, 184, 18, "#22b573") +
    line("M142 184l6 6 10-12", white, 4),
  // Two people at scale .766 are about 98 wide each, so they span 50 to 148 and 152 to 250 within
  // a body that reaches from 40 to 260.
  screen: () =>
    line("M110 180l-14 44m94-44l14 44", metal, 9) +
    box(40, 50, 220, 134, 10, ink) +
    box(130, 40, 40, 12, 6, ink) +
    at(
      [
        [50, 68],
        [152, 68],
      ],
      (x, y, index) => group(`translate(${x} ${y}) scale(.766)`, person(index + 1)),
    ),
  router: () =>
    line("M90 160L74 62m76 98V54m60 106l16-98", ink, 9) +
    box(50, 150, 200, 56, 18, metal) +
    at(
      [
        [84, 178],
        [106, 178],
        [128, 178],
      ],
      (x, y) => circle(x, y, 6, blue),
    ),
  // The sheet with the text lines comes after the dark slot, so it seems to hang out of it.
  printer: () =>
    box(100, 48, 100, 70, 4, "#e6ebf4") +
    box(56, 100, 188, 96, 16, metal) +
    box(84, 150, 132, 14, 6, ink) +
    box(96, 157, 108, 66, 3, white, { stroke: metal, "stroke-width": 2 }) +
    textLines(112, 174, [76, 50]) +
    circle(218, 124, 7, blue),
};

/**
 * The devices keep their own 300 by 260 coordinates, and the groups scale and move them. The
 * screen comes before the clock and the router, so these stand in front where they overlap.
 */
const hardware = () =>
  svg(
    576,
    320,
    oval(288, 280, 280, 34, "#e8effc"),
    group("translate(85 -20) scale(1.35)", devices.screen()),
    group("translate(-30 100) scale(.85)", devices.clock()),
    group("translate(380 146) scale(.72)", devices.router()),
  );

const logo = () =>
  svg(
    240,
    60,
    shape("M30 2a28 28 0 1 1 0 56H2V30A28 28 0 0 1 30 2", blue),
    shape("M16 39l3-5v-6a11 11 0 0 1 22 0v6l3 5z", white),
    circle(30, 44, 4, white),
    label(68, 44, 38, ink, "Chimeo"),
  );

const sloganBackground = () =>
  svg(
    750,
    680,
    ground(750, 680, "#dcebff", white),
    circle(720, 40, 190, blue, { opacity: 0.07 }),
    circle(10, 420, 130, blue, { opacity: 0.05 }),
    group("rotate(-12 110 90)", badge("chat", 80, 60, 54)),
    group("rotate(12 660 300)", badge("meeting", 630, 270, 64)),
    group("rotate(-8 90 330)", badge("docs", 62, 300, 52)),
  );

const bannerApps = () => {
  // Six names fill the grid of three columns and two rows. Index 4 lands in column 1 and row 1, at
  // x 320 and y 240. With badges of 110 and steps of 140, a margin of 45 remains on all sides of
  // the white card; a seventh name would start a row below it.
  const apps: PictogramName[] = ["contacts", "approval", "attendance", "docs", "builder", "retail"];
  return svg(
    750,
    450,
    ground(750, 450, "#ffe9c7", "#ffc9a3"),
    box(135, 55, 480, 340, 32, white),
    ...apps.map((name, index) =>
      badge(name, 180 + (index % 3) * 140, 100 + Math.floor(index / 3) * 140, 110),
    ),
  );
};

/**
 * A person at scale 1.17 is about 150 wide, so steps of 158 leave gaps of about 8 between the four
 * pictures and a rim of 16 around them.
 */
const bannerRemote = () =>
  svg(
    750,
    450,
    ground(750, 450, "#cfe3ff", "#8fb8fa"),
    box(205, 45, 340, 340, 22, ink),
    box(160, 385, 430, 20, 10, white),
    at(
      [
        [221, 61],
        [379, 61],
        [221, 219],
        [379, 219],
      ],
      (x, y, index) => group(`translate(${x} ${y}) scale(1.17)`, person(index)),
    ),
  );

const news = () =>
  svg(
    716,
    296,
    ground(716, 296, "#16245c", "#2447c4"),
    circle(660, 150, 190, white, { opacity: 0.06 }),
    group(
      "rotate(6 600 150)",
      box(520, 60, 150, 180, 16, white),
      textLines(542, 96, [70], blue),
      textLines(542, 130, [106, 90, 100, 60]),
    ),
    badge("meeting", 484, 190, 64),
  );

/**
 * Takes just the colour from the pictogram, not its path. The white box below keeps the faint
 * tints from letting the page's background through.
 */
const tile = (name: PictogramName) => {
  const [color] = pictograms[name];
  return svg(
    716,
    180,
    box(0, 0, 716, 180, 0, white),
    box(0, 0, 716, 180, 0, color, { opacity: 0.08 }),
    circle(690, 150, 130, color, { opacity: 0.08 }),
    circle(690, 150, 76, color, { opacity: 0.1 }),
  );
};

const solution = (name: PictogramName) => {
  const [color] = pictograms[name];
  // Subtracting the height from 200 puts all bars on one baseline. The last has x 360, y 110 and
  // opacity 1, while the first starts at 0.4.
  const bars = [40, 64, 52, 90].map((height, index) =>
    box(258 + index * 34, 200 - height, 22, height, 5, color, { opacity: 0.4 + index * 0.2 }),
  );
  return svg(
    460,
    276,
    box(0, 0, 460, 276, 0, white),
    box(0, 0, 460, 276, 0, color, { opacity: 0.14 }),
    box(232, 52, 176, 172, 16, white),
    textLines(258, 74, [80]),
    ...bars,
    badge(name, 56, 68, 140),
  );
};

/**
 * The second shield path closes straight up the middle, so it darkens the right half of the first
 * one.
 */
const security = () =>
  svg(
    520,
    340,
    ...[165, 128].map((r) => circle(260, 170, r, "#3d7bff", { opacity: 0.14 })),
    shape("M260 60l92 34v70q0 84-92 120-92-36-92-120V94z", "#3d7bff"),
    shape("M260 60l92 34v70q0 84-92 120z", blue),
    line("M220 168l30 30 54-60", white, 16),
    badge("docs", 50, 70, 56),
    badge("chat", 418, 110, 56),
    badge("contacts", 84, 230, 48),
  );

/**
 * The badge ends at x 108, and the name starts 16 further right. The name becomes markup through
 * label.
 */
const customer = (name: string, sign: PictogramName) =>
  svg(340, 120, badge(sign, 52, 32, 56), label(124, 73, 36, "#454d5a", name));

/**
 * The position gives the image its number, so "company-1" is the first entry. Inserting or
 * reordering entries changes which picture an existing name shows.
 */
const companies: [string, PictogramName][] = [
  ["恒砺机械", "manufacturing"],
  ["邻里鲜生", "retail"],
  ["安禾医院", "healthcare"],
  ["迅途物流", "logistics"],
  ["筑原建设", "builder"],
  ["明澜传媒", "meeting"],
  ["青简文化", "docs"],
  ["瑞盾安保", "dedicated"],
];
const schools = ["启禾小学", "望川中学", "星芽幼教", "云麓学院", "南汀职校", "知远书院"];

/**
 * Turns a list into named drawings. Names count from 1 while draw gets the index from 0, so
 * "consultant-1" shows person 0. Names must differ within the whole table, as a later entry
 * replaces an earlier one of the same name.
 */
const family = <Item>(
  items: Item[],
  nameOf: (item: Item, number: number) => string,
  draw: (item: Item, index: number) => string,
): Drawings =>
  Object.fromEntries(items.map((item, index) => [nameOf(item, index + 1), () => draw(item, index)]));

/**
 * Object.keys is typed as plain strings, hence the cast. A pictogram added to the table gets its
 * icon, tile and solution images through this list.
 */
const names = Object.keys(pictograms) as PictogramName[];

export const drawings: Drawings = {
  logo,
  slogan: () => svg(544, 112, label(6, 86, 76, ink, `让协作<tspan fill="${blue}">自然发生</tspan>`)),
  "slogan-background": sloganBackground,
  "banner-apps": bannerApps,
  "banner-remote": bannerRemote,
  news,
  hardware,
  security,
  ...family(names, (name) => `icon-${name}`, icon),
  ...family(names, (name) => `tile-${name}`, tile),
  ...family(names, (name) => `solution-${name}`, solution),
  ...family(
    Object.entries(devices),
    ([name]) => `device-${name}`,
    ([, draw]) => svg(300, 260, draw()),
  ),
  ...family(
    shirts,
    (_, number) => `consultant-${number}`,
    (_, index) => svg(128, 128, person(index)),
  ),
  ...family(
    companies,
    (_, number) => `company-${number}`,
    ([name, sign]) => customer(name, sign),
  ),
  ...family(
    schools,
    (_, number) => `school-${number}`,
    (name) => customer(name, "school"),
  ),
};
