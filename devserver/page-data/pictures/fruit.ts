/*
 * Draws fruit, vegetables and nuts as fragments of SVG text, laid out for a square of 400. A
 * fragment has no `svg` element around it, so `drawPicture` can set it on a coloured ground and
 * scenes.ts can shrink it into a landscape. Pieces are joined from back to front, since SVG paints
 * later elements over earlier ones. Repeated items are drawn around their own origin and then
 * moved into place.
 */
import { around, at, box, circle, group, leaf, line, oval, shadow, shape, steam } from "./shapes.ts";

/** A cut citrus fruit: rind, pith and segments. */
function slice(cx: number, cy: number, r: number, rind: string, flesh: string) {
  // For a radius of 74 the segments run from about 9 to 56 units from the centre, inside the
  // pith's 66.6.
  const [inner, outer] = [r * 0.12, r * 0.76];
  // One segment, pointing straight up. Its curved end peaks exactly at `outer`, midway between
  // 0.88 and 1.12 of it. Its sides spread about 21 degrees each way, just under the 22.5 that an
  // eighth of a circle allows, so neighbours stay apart near the centre line of the pith.
  const segment = shape(
    `M${cx} ${cy - inner}L${cx - outer * 0.34} ${cy - outer * 0.88}Q${cx} ${cy - outer * 1.12} ${cx + outer * 0.34} ${cy - outer * 0.88}Z`,
    flesh,
    { stroke: flesh, "stroke-width": 4, "stroke-linejoin": "round" },
  );
  // The order matters: the pith covers the rind up to nine tenths of the radius, which leaves a
  // thin ring, and the segments go on top.
  return circle(cx, cy, r, rind) + circle(cx, cy, r * 0.9, "#fff4dc") + around(cx, cy, 8, segment);
}

/**
 * Takes the colours now and gives back the drawing function, so that orange and pomelo share one
 * design. The cut half comes last because it overlaps the whole fruit.
 */
const citrus = (rind: string, dark: string, flesh: string) => () =>
  [
    shadow(205, 316, 130),
    circle(160, 212, 98, rind),
    shape("M70 250A98 98 0 0 0 252 246A110 110 0 0 1 70 250Z", dark, { opacity: 0.5 }),
    oval(124, 162, 22, 13, "#fff", { opacity: 0.45, transform: "rotate(-38 124 162)" }),
    leaf(160, 118, -18, 1),
    circle(160, 118, 6, "#6b7f3a"),
    slice(268, 242, 74, rind, flesh),
  ].join("");

/**
 * The darker second shape repeats part of the right side of the first outline, so a change to that
 * curve has to be made in both.
 */
const apple = () =>
  [
    shadow(),
    shape(
      "M200 142C160 104 84 126 86 208C88 276 146 330 200 308C254 330 312 276 314 208C316 126 240 104 200 142Z",
      "#e5483f",
    ),
    shape(
      "M200 308C254 330 312 276 314 208C315 170 300 146 278 134C296 214 254 284 170 312Q186 313 200 308Z",
      "#c93830",
    ),
    oval(126, 188, 15, 30, "#fff", { opacity: 0.4, transform: "rotate(18 126 188)" }),
    line("M200 146C198 122 206 104 220 92", "#7a4a2b", 9),
    leaf(208, 116, -12, 1.05),
  ].join("");

const strawberry = () => {
  // Drawn around 0, 0 with the tip at 0, 86. The transform works from right to left: scale, turn,
  // then move, so `x` and `y` place the berry's origin whatever its size. At size 1.12 the tip
  // lies about 96 units from there.
  const berry = (x: number, y: number, size: number, turn: number) =>
    group(
      `translate(${x} ${y}) rotate(${turn}) scale(${size})`,
      shape(
        "M0 86C-44 62 -74 14 -62 -24C-52 -54 -18 -50 0 -42C18 -50 52 -54 62 -24C74 14 44 62 0 86Z",
        "#ee4356",
      ),
      shape("M0 86C44 62 74 14 62 -24C58 -38 48 -44 36 -46C50 6 26 56 -12 78Q-6 83 0 86Z", "#d52f47"),
      at(
        [
          [-34, -10],
          [-8, -16],
          [20, -10],
          [42, -14],
          [-24, 16],
          [4, 12],
          [30, 16],
          [-8, 40],
          [16, 42],
          [2, 64],
        ],
        (left, top) => oval(left, top, 3.2, 5, "#ffd9a0"),
      ),
      around(0, -42, 5, shape("M0 -42C-14 -56 -10 -74 0 -84C10 -74 14 -56 0 -42Z", "#58a84c"), 0),
      line("M0 -44C0 -60 6 -72 14 -80", "#3f8738", 6),
    );
  return shadow(205, 316, 126) + berry(150, 206, 1.12, -12) + berry(266, 238, 0.86, 16);
};

/**
 * Both stems meet at 236, 88, where the leaf starts. The cherries come after the stems to hide
 * their lower ends.
 */
const cherry = () =>
  [
    shadow(),
    line("M146 224C152 160 196 112 236 88", "#7c9a45", 8),
    line("M262 238C262 176 250 122 236 88", "#7c9a45", 8),
    leaf(236, 92, 16, 1.2),
    circle(140, 254, 62, "#b81f3c"),
    circle(264, 262, 56, "#d02c4a"),
    oval(118, 230, 16, 10, "#fff", { opacity: 0.5, transform: "rotate(-40 118 230)" }),
    oval(244, 240, 14, 9, "#fff", { opacity: 0.5, transform: "rotate(-40 244 240)" }),
  ].join("");

/**
 * The seed is drawn once, 37 units above the centre of the cut face, and repeated 18 times around
 * it. That distance puts the seeds between the pale core, 20 by 17, and the edge of the light ring
 * at 52.
 */
const kiwi = () =>
  [
    shadow(205, 314, 130),
    oval(150, 214, 92, 78, "#9b7446", { transform: "rotate(-20 150 214)" }),
    oval(122, 180, 26, 12, "#fff", { opacity: 0.2, transform: "rotate(-30 122 180)" }),
    circle(258, 240, 76, "#8a6538"),
    circle(258, 240, 69, "#9ccb3f"),
    circle(258, 240, 52, "#b5da5c"),
    around(258, 240, 18, oval(258, 203, 2.8, 6, "#2e3b1c")),
    oval(258, 240, 20, 17, "#f3f7d4"),
  ].join("");

const grapes = () => {
  // Rows of four, three, two and one, from top to bottom, so that lower grapes are painted over
  // upper ones.
  const berries: [number, number][] = [
    [140, 170],
    [184, 160],
    [228, 162],
    [270, 174],
    [160, 208],
    [206, 202],
    [250, 210],
    [182, 246],
    [228, 248],
    [204, 284],
  ];
  // Highlights get a second pass after all the grapes; in the first pass a later grape could cover
  // the highlight of its neighbour. Grapes 0, 3, 6 and 9 take the lighter colour.
  return [
    shadow(204, 322, 90),
    line("M204 142C204 116 212 100 226 88", "#7a5a35", 9),
    leaf(206, 124, -160, 1.15),
    leaf(214, 116, -8, 1),
    at(berries, (x, y, index) => circle(x, y, 29, index % 3 ? "#7d4fb0" : "#9163c4")),
    at(berries, (x, y) => circle(x - 9, y - 10, 6, "#fff", { opacity: 0.45 })),
  ].join("");
};

const persimmon = () => {
  const one = (x: number, y: number, size: number) =>
    group(
      `translate(${x} ${y}) scale(${size})`,
      oval(0, 0, 86, 68, "#f47b2a"),
      shape("M-78 26A86 68 0 0 0 82 20A100 70 0 0 1 -78 26Z", "#d9601a", { opacity: 0.6 }),
      around(0, -46, 4, shape("M0 -46C16 -66 16 -76 0 -88C-16 -76 -16 -66 0 -46Z", "#5f8f3c"), 45),
      circle(0, -46, 8, "#7a5a35"),
      oval(-46, -14, 16, 9, "#fff", { opacity: 0.45, transform: "rotate(-35 -46 -14)" }),
    );
  // The smaller one is painted first and so stands behind.
  return shadow(205, 316, 130) + one(252, 200, 0.84) + one(152, 244, 1);
};

/**
 * Skin, flesh and bright middle are three outlines, one inside the other, which show only in this
 * order.
 */
const sweetPotato = () =>
  [
    shadow(200, 312, 136),
    shape(
      "M62 226C92 160 176 150 234 166C300 184 340 214 346 236C300 292 170 306 112 280C82 268 66 250 62 226Z",
      "#8d3f55",
    ),
    shape("M118 220C158 178 238 184 300 222C252 262 166 264 118 220Z", "#f6a13a"),
    shape("M146 220C180 196 234 200 272 222C236 244 180 244 146 220Z", "#ffc263"),
    line("M92 252l16 8M150 282l18 4M296 252l14 -8", "#743045", 5),
    steam(208, 156, "#d99a5b"),
  ].join("");

const dates = () => {
  const one = (x: number, y: number, turn: number) =>
    group(
      `translate(${x} ${y}) rotate(${turn})`,
      oval(0, 0, 46, 32, "#a62a26"),
      line("M-26 -6C-12 -14 4 -14 18 -8M-18 10C-4 4 12 6 26 8", "#7f1b1a", 4),
      oval(-14, -15, 12, 4.5, "#fff", { opacity: 0.35 }),
    );
  // Listed from the upper row to the lower, so that nearer dates overlap those behind.
  return [
    shadow(200, 316, 132),
    one(142, 196, -20),
    one(236, 182, 14),
    one(110, 258, 10),
    one(196, 246, -8),
    one(284, 250, 24),
    one(156, 294, 4),
    one(242, 296, -10),
  ].join("");
};

const walnuts = () => {
  // Only the positions follow `r`, not the wrinkles' own size or the line widths. The seam stops 6
  // units short of the edge: for `y` 206 and `r` 80 it runs from 132 to 280.
  const whole = (x: number, y: number, r: number) =>
    [
      circle(x, y, r, "#c58f56"),
      line(`M${x} ${y - r + 6}C${x - 8} ${y - 10} ${x + 8} ${y + 10} ${x} ${y + r - 6}`, "#8f6032", 5),
      line(
        `M${x - r * 0.62} ${y - r * 0.3}q14 10 4 26M${x + r * 0.58} ${y - r * 0.36}q-14 12 -2 28M${x - r * 0.4} ${y + r * 0.4}q10 -6 16 4`,
        "#a3713f",
        4.5,
      ),
    ].join("");
  // The two kernel halves mirror each other about x = 0 and leave a gap of 12 units between their
  // straight sides.
  const half = group(
    "translate(262 246)",
    circle(0, 0, 66, "#a3713f"),
    circle(0, 0, 56, "#f1d9b0"),
    shape("M-6 -44C-40 -44 -50 -10 -40 10C-46 34 -22 48 -6 42Z", "#d6a765"),
    shape("M6 -44C40 -44 50 -10 40 10C46 34 22 48 6 42Z", "#d6a765"),
    line("M-26 -22q10 8 0 20M-24 14q10 -4 12 10M26 -22q-10 8 0 20M24 14q-10 -4 -12 10", "#b98546", 4),
  );
  return shadow(205, 316, 130) + whole(150, 206, 80) + half;
};

const mushrooms = () => {
  // The stem goes first so that the cap hides its top. The underside begins with the same curve
  // that closes the cap, so both must change together or a gap opens.
  const one = (x: number, y: number, size: number) =>
    group(
      `translate(${x} ${y}) scale(${size})`,
      shape("M-24 0C-20 40 -28 66 -30 82C-10 94 12 94 30 82C26 62 20 40 24 0Z", "#f3e3c8"),
      shape("M-92 6C-88 -58 -40 -86 0 -86C40 -86 88 -58 92 6C50 20 -50 20 -92 6Z", "#8a5a3a"),
      shape("M-92 6C-50 20 50 20 92 6C66 30 -66 30 -92 6Z", "#d9b88c"),
      line("M-40 -48l18 14M-22 -34l-14 18M30 -58l-10 20M20 -38l20 12M-4 -72l4 18", "#e9cfa6", 6),
    );
  return shadow(205, 316, 130) + one(258, 214, 0.8) + one(150, 222, 1);
};

/**
 * Leaves go in pairs from the outside in, and the tallest, upright one comes last, in front. They
 * share one pivot at 200, 300, and the red band from y 286 to 304 is painted at the end to cover
 * their joined feet.
 */
const greens = () =>
  [
    shadow(200, 318, 110),
    at(
      [
        [-46, 0.94],
        [46, 0.94],
        [-22, 1.04],
        [22, 1.04],
        [0, 1.1],
      ],
      (turn, size, index) =>
        group(
          `translate(200 300) rotate(${turn}) scale(${size})`,
          shape("M-14 0C-18 -60 -12 -90 0 -110C12 -90 18 -60 14 0Z", "#eef4dc"),
          shape(
            "M0 -196C52 -184 60 -116 20 -74C8 -62 -8 -62 -20 -74C-60 -116 -52 -184 0 -196Z",
            index % 2 ? "#4c9a4a" : "#61b058",
          ),
          line("M0 -70V-172M0 -100L22 -128M0 -100L-22 -128M0 -128L16 -152M0 -128L-16 -152", "#dff0c8", 4, {
            opacity: 0.8,
          }),
        ),
    ),
    box(150, 286, 100, 18, 9, "#e5483f"),
  ].join("");

/**
 * The keys become part of `Thing` and of the paths under /goods/. Their order counts as well: a
 * key inserted in the middle changes the ground colour of the drawings after it.
 */
export const fruit = {
  orange: citrus("#ff9a2e", "#e97a10", "#ffab3d"),
  pomelo: citrus("#e9d05a", "#cbae35", "#ff8f7a"),
  apple,
  strawberry,
  cherry,
  kiwi,
  grapes,
  persimmon,
  "sweet-potato": sweetPotato,
  dates,
  walnuts,
  mushrooms,
  greens,
};
