// The few shapes that all drawings are made of; a drawing is a piece of SVG text.

type Extra = Record<string, string | number>;

/**
 * Shapes below all pass through here. Values and content go in unescaped, so callers must pass
 * text that is already valid inside SVG.
 */
const tag = (name: string, attributes: Extra, content = "") => {
  const text = Object.entries(attributes).map(([key, value]) => ` ${key}="${value}"`);
  // Without content the element closes itself, so a group with no parts still gives well-formed
  // SVG.
  return `<${name}${text.join("")}${content ? `>${content}</${name}>` : "/>"}`;
};

/**
 * The extras are spread last, so one that repeats a name, such as fill, replaces the argument.
 */
export const circle = (cx: number, cy: number, r: number, fill: string, extra: Extra = {}) =>
  tag("circle", { cx, cy, r, fill, ...extra });

export const oval = (cx: number, cy: number, rx: number, ry: number, fill: string, extra: Extra = {}) =>
  tag("ellipse", { cx, cy, rx, ry, fill, ...extra });

export const box = (
  x: number,
  y: number,
  width: number,
  height: number,
  rx: number,
  fill: string,
  extra: Extra = {},
) => tag("rect", { x, y, width, height, rx, fill, ...extra });

export const shape = (d: string, fill: string, extra: Extra = {}) => tag("path", { d, fill, ...extra });

/**
 * The fill must be "none", since SVG otherwise fills the area that an open path encloses with
 * black.
 */
export const line = (d: string, stroke: string, width = 6, extra: Extra = {}) =>
  shape(d, "none", {
    stroke,
    "stroke-width": width,
    "stroke-linecap": "round",
    "stroke-linejoin": "round",
    ...extra,
  });

/** Parts moved, turned (degrees) and scaled together. */
export const group = (transform: string, ...parts: string[]) => tag("g", { transform }, parts.join(""));

/** One part at each of the places. */
export const at = (places: [number, number][], draw: (x: number, y: number, index: number) => string) =>
  places.map(([x, y], index) => draw(x, y, index)).join("");

/** `count` copies of a part, turned around a centre. */
export const around = (cx: number, cy: number, count: number, part: string, from = 0) =>
  Array.from({ length: count }, (_, at) =>
    group(`rotate(${from + (360 / count) * at} ${cx} ${cy})`, part),
  ).join("");

/**
 * Transforms apply from right to left: the leaf is scaled and turned about its stem end at 0,0,
 * then moved, so x,y is where it is attached.
 */
export const leaf = (x: number, y: number, turn: number, size = 1, fill = "#4f9d4a") =>
  group(
    `translate(${x} ${y}) rotate(${turn}) scale(${size})`,
    shape("M0 0C14 -26 52 -30 76 -8C58 18 20 22 0 0Z", fill),
    line("M6 -1C28 -8 48 -10 66 -8", "#fff", 2.5, { opacity: 0.45 }),
  );

/**
 * The middle wisp sits 14 higher. With y = 100 it rises from 92 to 52, the outer ones from 106 to
 * 66.
 */
export const steam = (x: number, y: number, colour = "#fff") =>
  at(
    [
      [x - 34, y + 6],
      [x, y - 8],
      [x + 34, y + 6],
    ],
    (left, top) => line(`M${left} ${top}c-12 -14 12 -24 0 -40`, colour, 7, { opacity: 0.75 }),
  );

export const shadow = (cx = 200, cy = 318, rx = 120) => oval(cx, cy, rx, 15, "#000", { opacity: 0.1 });

/**
 * SVG paints in order, so later parts cover earlier ones; a shadow goes first.
 */
export const picture = (width: number, height: number, ...parts: string[]) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${parts.join("")}</svg>`;
