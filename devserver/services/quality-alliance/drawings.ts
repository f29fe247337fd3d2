/*
 * Draws the quality alliance's images as SVG text, from shared shapes and one palette. Small
 * factories take a motif, a title or an index and return a function, so an image is drawn only
 * when its function is called. The exported table gives each function the name under which the
 * page data asks for it. Names with numbers count from 1, while the lists behind them count from
 * 0.
 */
import { renderSVG } from "uqr";
import { around, box, circle, line, place, shape, svg } from "../../fixtures/images/shapes.ts";
import {
  gradient,
  label,
  type MotifName,
  type Palette,
  rings,
  tradeMotifs,
} from "../../fixtures/images/trade.ts";
import type { Drawings } from "../images/image-routes.ts";
import { members } from "./members.ts";

const palette: Palette = {
  dark: "#0b1428",
  mid: "#17407a",
  main: "#2f7fe0",
  light: "#a9d0fa",
  accent: "#3fd6c6",
};
const { dark, mid, main, light, accent } = palette;
/**
 * The motifs are built once with this palette; the factories below only place and scale them.
 */
const motifs = tradeMotifs(palette);
const white = "#fff";

const icon = (motif: MotifName) => () => svg(200, 200, place(100, 100, 1, motifs[motif]));

/**
 * The first motif is the large one at the right of the middle. The other two stand at its lower
 * left and upper right, at less than a third of its scale.
 */
const banner = (motif: MotifName, left: MotifName, right: MotifName) => () =>
  svg(
    1920,
    717,
    gradient(1920, 717, "#0e1d3d", mid),
    rings(1440, 360, 130, light),
    place(1440, 360, 2.3, motifs[motif]),
    place(1150, 560, 0.7, motifs[left]),
    place(1720, 170, 0.7, motifs[right]),
  );

const motifImage = (motif: MotifName) => () =>
  svg(
    480,
    360,
    gradient(480, 360, "#132a55", "#1b4f92"),
    rings(240, 180, 70, light),
    place(240, 180, 1, motifs[motif]),
  );

const cover = (motif: MotifName, title: string) => () =>
  svg(
    640,
    400,
    gradient(640, 400, "#132a55", "#1b4f92"),
    rings(500, 150, 70, light),
    place(500, 150, 0.95, motifs[motif]),
    label(48, 346, 34, white, title, "start"),
  );

const emblemColors = [main, "#12a594", "#5b5bd6", "#d9822b"];

/**
 * The index varies the emblem: the number given to `around` runs from 3 to 7, the bar's width is
 * 16, 21 or 26, and there are four colours. Index 7 gives 5, 21 and "#d9822b". The combination
 * repeats only after 60 members.
 */
const memberLogo = (index: number, shortName: string) => () =>
  svg(
    300,
    300,
    circle(150, 150, 150, white),
    around(
      150,
      124,
      3 + (index % 5),
      box(142, 74, 16 + (index % 3) * 5, 40, 8, emblemColors[index % 4] ?? main),
    ),
    label(150, 214, 27, dark, shortName),
  );

function organisationChart() {
  // The box is centred on x and y. Units, 212 wide, get the smaller text; the wider branches and
  // the root get the larger.
  const node = (x: number, y: number, width: number, name: string, fill: string) =>
    box(x - width / 2, y - 48, width, 96, 12, fill) + label(x, y + 10, width > 300 ? 36 : 25, white, name);
  // `x` is the middle of the branch's own box, and `first` the middle of its leftmost unit. Units
  // follow every 224, which leaves 12 between their boxes: the first branch has them at 118, 342,
  // 566 and 790.
  const branches = [
    { x: 460, first: 118, name: "联盟秘书处", units: ["标准管理委员会", "运营中心", "产品中心", "品牌中心"] },
    {
      x: 1590,
      first: 1030,
      name: "技术委员会",
      units: [
        "专家团",
        "正品心智推进组",
        "食品安全推进组",
        "商品质量推进组",
        "供应链质量推进组",
        "仓储质量推进组",
      ],
    },
  ];
  // SVG paints in order, so each line comes before the boxes at its ends, which then cover them.
  // The branch's box therefore follows all of its units.
  const parts = branches.flatMap(({ x, first, name, units }) => [
    line(`M1136 130V230H${x}V380`, accent, 3),
    ...units.flatMap((unit, index) => [
      line(`M${x} 380V530H${first + index * 224}V680`, accent, 3),
      node(first + index * 224, 680, 212, unit, "#1d3563"),
    ]),
    node(x, 380, 380, name, mid),
  ]);
  // The root comes last for the same reason: its box reaches down to 138 and hides the start of
  // the lines at 130.
  return svg(2272, 782, ...parts, node(1136, 90, 420, "品质联盟", "#2468bd"));
}

/**
 * A name that `page-data.ts` uses needs an entry here. The spreads at the end add an image for
 * each motif, a logo for each member and three QR codes; a later entry replaces an earlier one of
 * the same name.
 */
export const allianceDrawings: Drawings = {
  logo: () =>
    svg(
      250,
      40,
      place(17, 20, 0.2, motifs.shield),
      label(42, 27, 17, white, "Lumeria Global 品质联盟", "start"),
    ),
  section: () => svg(1920, 560, gradient(1920, 560, "#0e1a35", "#11264b"), rings(120, 560, 120, light, 0.08)),
  screen: () =>
    svg(
      1920,
      1080,
      gradient(1920, 1080, "#12264d", dark),
      rings(1620, 160, 150, light, 0.09),
      rings(120, 1080, 110, accent, 0.08),
    ),
  "banner-button": () => svg(240, 68, box(0, 0, 240, 68, 34, accent), label(120, 43, 26, dark, "了解更多")),
  // The triangle sits right of the middle on purpose of balance: its centroid is at about 25.3,
  // close to the circle's centre at 25.
  play: () => svg(50, 50, circle(25, 25, 25, white), shape("M20 15L36 25L20 35Z", mid)),
  close: () => svg(30, 30, circle(15, 15, 15, white), line("M10 10L20 20M20 10L10 20", dark, 2)),
  "arrow-left": () => svg(14, 26, line("M12 2L2 13L12 24", white, 2.5)),
  "arrow-right": () => svg(14, 26, line("M2 2L12 13L2 24", white, 2.5)),
  "tile-standards": icon("form"),
  "tile-services": icon("flask"),
  "tile-upgrade": icon("chart"),
  "tile-ecosystem": icon("globe"),
  organisation: organisationChart,
  case: motifImage("parcel"),
  "banner-1": banner("shield", "flask", "form"),
  "banner-2": banner("globe", "ship", "parcel"),
  "banner-3": banner("lens", "tag", "chart"),
  "cover-1": cover("flask", "走进联盟实验室"),
  "cover-2": cover("ship", "一罐奶粉的溯源之旅"),
  "cover-3": cover("lens", "海外工厂实地审验"),
  ...Object.fromEntries((Object.keys(motifs) as MotifName[]).map((motif) => [motif, motifImage(motif)])),
  ...Object.fromEntries(
    members.map(([, shortName], index) => [`partner-${index + 1}`, memberLogo(index, shortName)]),
  ),
  ...Object.fromEntries(
    [1, 2, 3].map((number) => [`code-${number}`, () => renderSVG(`品质联盟 ${number}`, { border: 2 })]),
  ),
};
