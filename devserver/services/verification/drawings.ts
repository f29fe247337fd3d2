/*
 * Draws pictures as SVG text: site logos, large emblems for notices, small icons and a landscape
 * for the puzzle. A few helpers fix the canvas and the shared parts, and the exported table maps
 * each picture's name to a function that builds it. A picture is drawn when its function is
 * called, and nothing is kept between calls.
 */
import { motifs } from "../../fixtures/images/goods.ts";
import { at, box, circle, group, line, oval, shape, svg } from "../../fixtures/images/shapes.ts";
import type { Drawings } from "../images/image-routes.ts";

const orange = "#ff6a1f";
const red = "#f0483e";

/** A sign on a pale disc with a few sparks, 280 by 200. */
const emblem = (tint: string, ...sign: string[]) =>
  svg(
    280,
    200,
    circle(140, 98, 92, tint),
    oval(140, 178, 62, 7, "#000", { opacity: 0.07 }),
    at(
      [
        [34, 62],
        [246, 44],
        [252, 138],
      ],
      (x, y) => line(`M${x - 6} ${y}h12M${x} ${y - 6}v12`, "#ffc9a8", 3),
    ),
    ...sign,
  );

/**
 * Both sides mirror each other about x = 140, the middle of the emblem's disc, so a sign centred
 * on the disc sits in the middle of the shield too.
 */
const shield = (color: string) =>
  shape("M140 30L196 50V98C196 132 172 154 140 168C108 154 84 132 84 98V50Z", color);
const captcha = () =>
  emblem("#fff3ea", shield(orange), circle(140, 86, 16, "#fff"), line("M140 96V122", "#fff", 13));
const icon = (size: number, ...parts: string[]) => svg(size, size, ...parts);

/**
 * Returns a function, as the table needs. The first letter is centred at x = 16 in a badge 32
 * wide, and the full name starts at 40, clear of it.
 */
const logo = (name: string, color: string) => () =>
  svg(
    170,
    36,
    box(0, 2, 32, 32, 9, color),
    `<g font-family="Verdana,sans-serif" font-weight="700" font-size="21">`,
    `<text x="16" y="26" text-anchor="middle" fill="#fff">${name[0]}</text>`,
    `<text x="40" y="26" fill="${color}">${name}</text></g>`,
  );

const siteColors = {
  Vendaro: "#f25411",
  Lumeria: "#e1251b",
  Nimbrel: "#1668dc",
  Rebatora: "#d6336c",
  Adlume: "#5f3dc4",
  Vidora: "#0c8599",
  Voyalune: "#e08e00",
  Mealvora: "#2b8a3e",
  Orvanta: "#495057",
};

/**
 * "Vendaro" becomes "logo-vendaro". The fallback fits the 280 by 200 emblem into a square of 134:
 * scaled by .67 it is 134 high and about 188 wide, and the shift of -26 brings its middle to about
 * 68.
 */
export const drawings: Drawings = {
  ...Object.fromEntries(
    Object.entries(siteColors).map(([name, color]) => [`logo-${name.toLowerCase()}`, logo(name, color)]),
  ),
  captcha,
  "fallback-134-134": () => icon(134, group("translate(-26 0) scale(.67)", captcha())),
  deny: () => emblem("#fff0ee", shield(red), line("M120 76L160 116M160 76L120 116", "#fff", 11)),
  // The white disc on the orange one leaves a ring 13 wide, the clock's rim.
  busy: () =>
    emblem(
      "#fff3ea",
      circle(140, 98, 62, orange),
      circle(140, 98, 49, "#fff"),
      line("M140 66V98L162 114", orange, 8),
    ),
  upgrade: () =>
    emblem(
      "#fff3ea",
      box(100, 26, 80, 142, 14, "#3d4451"),
      box(106, 36, 68, 120, 7, "#fff"),
      circle(140, 96, 26, orange),
      line("M140 110V83M129 93L140 82L151 93", "#fff", 6),
    ),
  "upgrade-header": () =>
    svg(
      280,
      56,
      line("M20 30H96M184 30H260", "#ffd9c2", 2),
      box(108, 16, 64, 28, 14, orange),
      '<text x="140" y="35" text-anchor="middle" fill="#fff" font-family="Verdana,sans-serif" font-weight="700" font-size="14">NEW</text>',
    ),
  "deny-icon": () => icon(14, circle(7, 7, 7, red), line("M4.5 4.5l5 5M9.5 4.5l-5 5", "#fff", 1.4)),
  "wait-icon": () => icon(14, circle(7, 7, 7, "#fa8c16"), line("M7 3.5V7l2.4 1.6", "#fff", 1.4)),
  back: () => icon(24, line("M15 4L7 12L15 20", "#555", 2)),
  refresh: () => icon(24, line("M19.5 9A8 8 0 1 0 20 13M20 3.5V9H14.5", "#555", 2)),
  puzzle: () =>
    svg(
      320,
      130,
      box(0, 0, 320, 130, 0, "#bfe3f5"),
      circle(276, 28, 16, "#fff3b0"),
      shape("M0 92Q70 40 150 84T320 70V130H0Z", "#8fce8a"),
      shape("M0 112Q110 76 210 108T320 100V130H0Z", "#5fb368"),
      group("translate(0 34) scale(.26)", motifs.orange()),
    ),
};
