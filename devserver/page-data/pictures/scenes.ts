/*
 * Composes the campaign's wide landscapes as complete SVG pictures. Small builders draw a lantern,
 * house or tree around its own origin, and the scene functions place them, together with food
 * drawings borrowed from the goods, from the far background to the front. Nothing is random, so
 * the shown shapes come out the same at each call. The sizes match those that campaign.ts states
 * for the same names.
 */
import { dishes } from "./dishes.ts";
import { fruit } from "./fruit.ts";
import { at, box, circle, group, line, oval, picture, shape } from "./shapes.ts";

/**
 * Sizes cycle through 2, 3.3 and 4.6 and opacity through 0.55 and 0.85, so the mixture repeats
 * only after six flakes and looks irregular.
 */
const snow = (places: [number, number][]) =>
  at(places, (x, y, index) =>
    circle(x, y, 2 + (index % 3) * 1.3, "#fff", { opacity: 0.55 + (index % 2) * 0.3 }),
  );

/**
 * The cord reaches 200 units up before scaling. To hang from beyond the picture's top, a lantern
 * needs a `y` below 200 times its size: at 92 and 0.9 the cord ends at -88.
 */
const lantern = (x: number, y: number, size: number) =>
  group(
    `translate(${x} ${y}) scale(${size})`,
    line("M0 -200V-34", "#f0c36a", 2.5),
    oval(0, 0, 34, 30, "#e9473a"),
    oval(0, 0, 18, 30, "#f4654f"),
    box(-14, -34, 28, 8, 3, "#f0c36a"),
    box(-14, 26, 28, 8, 3, "#f0c36a"),
    line("M-6 36v18M0 36v24M6 36v18", "#f0c36a", 3),
  );

/**
 * The walls go 16 units below the origin, so that the snow painted later in `village` can cover
 * their foot.
 */
const house = (x: number, y: number, size: number) =>
  group(
    `translate(${x} ${y}) scale(${size})`,
    box(-52, -44, 104, 60, 2, "#6d3a3c"),
    shape("M-74 -38C-46 -52 -24 -74 0 -92C24 -74 46 -52 74 -38C50 -44 -50 -44 -74 -38Z", "#f3f6fb"),
    box(-34, -28, 24, 24, 2, "#ffd27a"),
    box(10, -28, 24, 24, 2, "#ffd27a"),
    line("M-22 -28V-4M-34 -16H-10M22 -28V-4M10 -16H34", "#6d3a3c", 2.5),
  );

const pine = (x: number, y: number, size: number) =>
  group(
    `translate(${x} ${y}) scale(${size})`,
    box(-5, -14, 10, 18, 0, "#3b2a3a"),
    shape("M0 -120L26 -74H14L38 -38H22L46 -8H-46L-22 -38H-38L-14 -74H-26Z", "#2d5664"),
    shape(
      "M0 -120L26 -74L10 -82L0 -76L-10 -82L-26 -74ZM14 -58L38 -38L16 -46L0 -40L-16 -46L-38 -38L-14 -58L0 -52Z",
      "#dfe9f2",
    ),
  );

/**
 * The hills reach a little past 0 and 750 on both sides, so that neighbouring copies in `festival`
 * overlap and no seam shows. The front snow follows the houses and trees to bury their feet.
 */
const village = () =>
  [
    shape("M-1 330C110 270 210 300 300 322C420 250 560 250 751 316V560H-1Z", "#46406e"),
    shape("M-1 372C150 330 300 350 420 360C540 316 660 330 751 356V560H-1Z", "#6b5a86"),
    pine(60, 396, 0.8),
    pine(112, 404, 1),
    house(236, 400, 0.9),
    pine(318, 404, 0.76),
    house(420, 396, 0.72),
    pine(496, 398, 0.9),
    house(640, 398, 1),
    pine(724, 406, 1.05),
    shape("M-3 400C160 376 300 404 430 394C560 384 660 396 753 404V560H-3Z", "#eef2f8"),
    snow([
      [36, 60],
      [96, 210],
      [214, 34],
      [262, 236],
      [352, 52],
      [388, 210],
      [432, 148],
      [520, 44],
      [566, 210],
      [640, 190],
      [690, 250],
      [718, 48],
      [40, 290],
      [180, 282],
      [470, 262],
      [606, 284],
    ]),
  ].join("");

/**
 * The festival's evening: snow, lit houses, a table in front. Its left and upper parts stay dark for words. The
 * village goes on at both sides, mirrored each time, for places that are wider than the picture.
 */
function festival() {
  // Even places are moved, odd ones mirrored, so equal edges meet. For 1, x becomes 1500 - x,
  // which fills 750 to 1500; for -1 it fills -750 to 0. Together the six cover -2250 to 2250, the
  // same span as the sky and table. Negative odd numbers give a remainder of -1, which also counts
  // as true. Inside this callback `at` is the number, not the imported helper.
  const villages = [-3, -2, -1, 0, 1, 2].map((at) =>
    at % 2 ? `translate(${750 * (at + 1)}) scale(-1 1)` : `translate(${750 * at})`,
  );
  // The village is defined once and repeated through `use`, which keeps the text short; `#sky` and
  // `#village` must match the ids in `defs`. The dishes come after the table to stand on it. They
  // are drawn for a square of 400, so the hotpot at .72 takes up 288 units.
  return picture(
    750,
    560,
    `<defs><linearGradient id="sky" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#1d2a52"/><stop offset=".62" stop-color="#54406f"/><stop offset="1" stop-color="#b8585a"/></linearGradient><g id="village">${village()}</g></defs>`,
    box(-2250, 0, 4500, 560, 0, "url(#sky)"),
    circle(618, 108, 46, "#ffeec2"),
    ...villages.map((place) => `<use href="#village" transform="${place}"/>`),
    lantern(470, 92, 0.9),
    lantern(548, 116, 0.7),
    lantern(702, 104, 0.8),
    box(-2250, 470, 4500, 90, 0, "#a9523c"),
    box(-2250, 470, 4500, 14, 0, "#c66a4c"),
    group("translate(236 260) scale(.72)", dishes.hotpot()),
    group("translate(20 330) scale(.48)", fruit.orange()),
    group("translate(528 322) scale(.5)", dishes.dumplings()),
  );
}

function teaHills() {
  // The dashes, 4 long and 13 thick with gaps of 17, read as separate bushes. The line runs from x
  // -20 to 730, so its ends stay outside the 702 units of the picture.
  const rows = (y: number, colour: string) =>
    line(`M-20 ${y}C120 ${y - 54} 300 ${y + 22} 440 ${y - 20}S660 ${y - 40} 730 ${y - 8}`, colour, 13, {
      "stroke-dasharray": "4 17",
    });
  // A row follows the hill it grows on and precedes the next nearer hill, which may cover part of
  // it. The figure comes last, in front of the rows.
  return picture(
    702,
    400,
    box(0, 0, 702, 400, 0, "#fbe7c8"),
    circle(520, 116, 50, "#f7b25c"),
    shape("M0 210C90 120 170 110 250 176C330 96 420 90 520 172C600 130 660 140 702 168V400H0Z", "#c9d8ae"),
    shape("M0 250C140 170 270 210 380 236S600 190 702 222V400H0Z", "#8fb573"),
    rows(262, "#7aa35f"),
    shape("M0 300C140 240 300 312 440 272S660 252 702 276V400H0Z", "#6a9a55"),
    rows(318, "#54843f"),
    rows(350, "#54843f"),
    rows(384, "#54843f"),
    group(
      "translate(188 268)",
      shape("M-30 78C-30 30 -20 12 0 12S30 30 30 78Z", "#3f6fb0"),
      circle(0, -4, 17, "#f3cfa8"),
      shape("M-44 -8C-26 -22 -10 -38 0 -42C10 -38 26 -22 44 -8C20 -2 -20 -2 -44 -8Z", "#d9a94f"),
      shape("M18 34H58L52 74H24Z", "#b98546"),
      oval(38, 34, 20, 7, "#7fb35f"),
    ),
  );
}

function winterLake() {
  // The figure's lower edge lies on the boat's top line, y 0 of their group. The fish is first
  // turned about 200, 200, the middle of its own square, and then shrunk, so the turn leaves its
  // centre at 148, 334.
  return picture(
    702,
    400,
    box(0, 0, 702, 400, 0, "#dceaf3"),
    circle(150, 104, 42, "#fff6dc"),
    shape("M0 196C110 112 200 128 292 184C388 92 500 104 702 190V260H0Z", "#a9c3d6"),
    box(0, 226, 702, 174, 0, "#6fa3c4"),
    line("M40 262H150M220 288H320M470 260H610M90 330H210M520 344H670M300 372H400", "#9cc4dc", 6),
    group(
      "translate(400 286)",
      shape("M-124 0H124C108 40 72 52 0 52S-108 40 -124 0Z", "#8a4f35"),
      shape("M-124 0H124L118 14H-118Z", "#b06c48"),
      shape("M-30 0C-30 -44 -22 -62 0 -62S30 -44 30 0Z", "#c63c33"),
      circle(0, -78, 17, "#f3cfa8"),
      shape("M-42 -82C-26 -96 -10 -110 0 -114C10 -110 26 -96 42 -82C20 -76 -20 -76 -42 -82Z", "#d9a94f"),
      line("M24 -34L150 -96V20", "#5d4a3a", 5),
    ),
    group("translate(76 262) scale(.36) rotate(-12 200 200)", dishes.fish()),
  );
}

export const scenes: Record<string, () => string> = {
  festival,
  "tea-hills": teaHills,
  "winter-lake": winterLake,
};
