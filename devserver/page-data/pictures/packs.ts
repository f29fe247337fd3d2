/*
 * Draws packaged goods as fragments of SVG text for a square of 400. Functions such as `bottle`
 * and `jar` hold one design each: they take colours, and sometimes an extra, and return a function
 * without parameters that joins the parts when called. Parts run from back to front, so shading
 * and labels follow the body they lie on.
 */
import { at, box, circle, group, line, oval, shadow, shape, steam } from "./shapes.ts";

/**
 * `dark` is the shaded side of `body`, or the rim of a gift box, and `accent` colours the lid or
 * ribbon and the label's picture. They are separate values; none is derived from another, so a new
 * body colour needs a matching `dark`.
 */
interface Colours {
  body: string;
  dark: string;
  accent: string;
}

/** A label with a small picture in the middle. */
const label = (x: number, y: number, width: number, height: number, accent: string) =>
  [
    box(x, y, width, height, 8, "#fffaf0"),
    circle(x + width / 2, y + height * 0.4, Math.min(width, height) * 0.24, accent),
    box(x + width * 0.22, y + height * 0.74, width * 0.56, 6, 3, accent, { opacity: 0.55 }),
  ].join("");

/**
 * `glass` is the colour of the drink in a wine glass beside the bottle. Without it the glass is
 * left out and an empty string takes its place, which adds nothing when the parts are joined.
 */
const bottle =
  ({ body, dark, accent }: Colours, glass?: string) =>
  () =>
    [
      shadow(200, 320, 84),
      box(176, 62, 48, 34, 8, accent),
      shape(
        "M180 92H220V128C220 146 258 156 258 196V296C258 312 248 320 234 320H166C152 320 142 312 142 296V196C142 156 180 146 180 128Z",
        body,
      ),
      shape(
        "M220 128C220 146 258 156 258 196V296C258 312 248 320 234 320H216C232 316 234 304 234 290V200C234 166 204 152 204 128Z",
        dark,
      ),
      label(142, 204, 116, 78, accent),
      line("M160 186C162 176 168 170 174 164", "#fff", 7, { opacity: 0.5 }),
      glass
        ? shape("M280 232H340L330 282C326 296 294 296 290 282Z", glass) +
          line("M310 292V314M290 318H330", "#d9c9b4", 6)
        : "",
    ].join("");

/**
 * `extra` is finished SVG text, not a colour, and is painted last, in front of the jar. The lid
 * overlaps the top of the body by 6 units, from y 132 to 138, so no gap shows.
 */
const jar =
  ({ body, dark, accent }: Colours, extra = "") =>
  () =>
    [
      shadow(200, 320, 104),
      box(120, 132, 160, 188, 30, body),
      shape(
        "M250 132H252C268 132 280 146 280 162V290C280 308 268 320 250 320H228C246 318 254 306 254 290V160C254 146 252 138 250 132Z",
        dark,
      ),
      box(116, 92, 168, 46, 12, accent),
      box(116, 120, 168, 10, 3, "#000", { opacity: 0.12 }),
      label(120, 182, 160, 88, accent),
      line("M138 170V158", "#fff", 8, { opacity: 0.6 }),
      extra,
    ].join("");

/**
 * `grain` colours the heap in the bowl. The heap's flat side lies on the bowl's rim at y 270. The
 * specks turn about their own centres, which is why `rotate` repeats `x` and `y`; with the angle
 * alone they would swing around the picture's corner.
 */
const bag =
  ({ body, dark, accent }: Colours, grain: string) =>
  () =>
    [
      shadow(200, 320, 132),
      shape(
        "M104 112C120 98 236 98 252 112L266 296C266 312 254 320 240 320H116C102 320 90 312 90 296Z",
        body,
      ),
      shape(
        "M252 112L266 296C266 312 254 320 240 320H212C232 318 238 304 236 288L224 104C238 105 248 108 252 112Z",
        dark,
      ),
      box(98, 92, 160, 24, 10, accent),
      label(116, 170, 108, 96, accent),
      shape("M246 270H344C344 302 324 320 295 320C266 320 246 302 246 270Z", "#fff"),
      shape("M246 270H344C343 282 340 291 335 299H255C250 291 247 282 246 270Z", "#3f6fb0", {
        opacity: 0.85,
      }),
      shape("M252 270C256 238 334 238 338 270Z", grain),
      at(
        [
          [276, 258],
          [292, 250],
          [308, 258],
          [322, 264],
          [264, 265],
          [296, 264],
        ],
        (x, y) => oval(x, y, 5, 2.4, "#000", { opacity: 0.1, transform: `rotate(-24 ${x} ${y})` }),
      ),
    ].join("");

/**
 * `drink` fills the cup next to the tin. Its oval is 8 units narrower on each side than the one
 * under it, and the difference shows as the rim.
 */
const tin =
  ({ body, dark, accent }: Colours, drink: string) =>
  () =>
    [
      shadow(204, 320, 136),
      shape("M98 132H238V296C238 314 98 314 98 296Z", body),
      shape("M206 132H238V296C238 304 226 308 206 309Z", dark),
      oval(168, 132, 70, 16, accent),
      shape("M104 96H232V130C232 146 104 146 104 130Z", accent),
      oval(168, 96, 64, 15, "#fff", { opacity: 0.35 }),
      label(124, 178, 88, 84, accent),
      shape("M244 246H334C334 288 316 318 289 318C262 318 244 288 244 246Z", "#fff"),
      line("M332 262C358 256 356 294 324 292", "#fff", 9),
      oval(289, 246, 45, 12, "#efe7da"),
      oval(289, 247, 37, 8, drink),
      steam(289, 222, "#c9b79c"),
    ].join("");

/**
 * The front spans x 112 to 228 and the side 228 to 288, so the edge at 228 is shared by several
 * shapes and has to move in all of them. The glass and the milk have the same lower corners, and
 * the milk starts 20 units below the brim.
 */
const carton =
  ({ body, dark, accent }: Colours) =>
  () =>
    [
      shadow(200, 320, 120),
      shape("M112 150L138 104H238L258 150V320H112Z", "#fff"),
      shape("M228 150L238 104L288 150V306L228 320Z", "#dfe8ef"),
      box(138, 82, 102, 26, 5, dark),
      box(112, 210, 116, 110, 0, body),
      shape("M112 224C140 196 172 238 228 204V222H112Z", "#fff"),
      shape("M228 210L288 202V306L228 320Z", dark),
      circle(170, 180, 20, accent),
      shape("M296 236H350L342 312C341 318 305 318 304 312Z", "#eef4f8"),
      shape("M299 256H347L342 312C341 318 305 318 304 312Z", "#fff"),
    ].join("");

/**
 * `content` comes before the box, whose front then hides whatever lies below y 208. Fruit from
 * `inBox` reaches down to y 220 or 234 and so seems to sit inside.
 */
const giftBox =
  ({ body, dark, accent }: Colours, ...content: string[]) =>
  () =>
    [
      shadow(200, 322, 142),
      ...content,
      shape("M70 208H330L318 306C317 316 310 322 300 322H100C90 322 83 316 82 306Z", body),
      shape("M70 208H330L327 232H73Z", dark),
      box(182, 208, 36, 114, 0, accent),
      shape(
        "M200 214C170 186 132 190 136 212C140 230 176 226 200 214C224 226 260 230 264 212C268 190 230 186 200 214Z",
        accent,
      ),
      circle(200, 213, 12, "#fff", { opacity: 0.5 }),
    ].join("");

/**
 * Colours repeat when there are fewer than four: with three, the last fruit takes the first colour
 * again. The list must not be empty, as the remainder would then be no valid index. The middle two
 * stand 14 units higher, which makes a heap.
 */
const inBox = (colours: string[]) =>
  at(
    [
      [116, 196],
      [172, 182],
      [228, 182],
      [284, 196],
    ],
    (x, y, index) =>
      circle(x, y, 38, colours[index % colours.length]!) +
      oval(x - 13, y - 16, 9, 5, "#fff", { opacity: 0.5, transform: `rotate(-35 ${x - 13} ${y - 16})` }),
  );

/**
 * Placed at the right foot of the jar. It has to be defined before `packs`, which reads it while
 * being built.
 */
const nuts = group(
  "translate(298 296)",
  oval(0, 8, 24, 15, "#d39a55", { transform: "rotate(-24)" }),
  oval(34, 14, 20, 13, "#b87a3c", { transform: "rotate(18 34 14)" }),
);

/**
 * The design functions run here once, at load, and the values kept are the drawing functions they
 * return. Names must differ from those in `fruit` and `dishes`, since index.ts spreads the three
 * into one object, where a later entry replaces an earlier one of the same name.
 */
export const packs = {
  oil: bottle({ body: "#f6c143", dark: "#e2a421", accent: "#3d8b45" }),
  "soy-sauce": bottle({ body: "#6a3423", dark: "#4f2317", accent: "#d8432f" }),
  "plum-wine": bottle({ body: "#7fae6a", dark: "#649250", accent: "#a5294a" }, "#f0b44c"),
  "rice-wine": bottle({ body: "#c9573f", dark: "#a8412c", accent: "#3b3130" }, "#f7e2b4"),
  honey: jar({ body: "#f6ae2d", dark: "#df8f13", accent: "#8a5a2b" }),
  "chilli-sauce": jar({ body: "#d9382a", dark: "#b52519", accent: "#f0b13c" }),
  "nut-jar": jar({ body: "#d9a566", dark: "#bd8443", accent: "#4a6a8a" }, nuts),
  rice: bag({ body: "#4c8fc9", dark: "#3877ad", accent: "#f2b544" }, "#fffdf6"),
  millet: bag({ body: "#d97c3f", dark: "#bd622a", accent: "#5b7d3a" }, "#f8d566"),
  coffee: bag({ body: "#5a4034", dark: "#432d23", accent: "#e0a15a" }, "#7a4f36"),
  "green-tea": tin({ body: "#5d9b6b", dark: "#447f52", accent: "#e9d9a6" }, "#b8c455"),
  "black-tea": tin({ body: "#b5432f", dark: "#933020", accent: "#f0cf8b" }, "#b5542a"),
  "egg-rolls": tin({ body: "#f0b04a", dark: "#d89430", accent: "#c2452f" }, "#f6e3bd"),
  milk: carton({ body: "#57a6dc", dark: "#3b86bd", accent: "#57a6dc" }),
  "oat-milk": carton({ body: "#e0b16b", dark: "#c2914a", accent: "#8a5a2b" }),
  "fruit-box": giftBox(
    { body: "#c93a34", dark: "#a82b27", accent: "#f5c65a" },
    inBox(["#ff9a2e", "#e5483f", "#b5da5c"]),
  ),
  "pastry-box": giftBox(
    { body: "#e6a84a", dark: "#c98b30", accent: "#b5332d" },
    inBox(["#f3d49a", "#e9b872"]),
  ),
};
