/*
 * Draws the shop signs as SVG text, each an emblem on a round ground. `sign` receives the finished
 * emblem parts at load and returns a function that joins them into a picture when called. Parts
 * are painted in argument order, so later ones cover earlier ones.
 */
import { around, at, circle, group, leaf, line, oval, picture, shape } from "./shapes.ts";

/** A shop's sign: one emblem on one colour. */
const sign =
  (ground: string, ...emblem: string[]) =>
  () =>
    picture(200, 200, circle(100, 100, 100, ground), ...emblem);

const white = "#fffaf0";

/**
 * Keys are the file names under /brands/ and the `sign` values in campaign.ts. The type accepts
 * any string, so a lookup can still give undefined, which `drawPicture` handles. Coordinates lie
 * in a square of 200 with the ground's centre at 100, 100, and emblems have to stay within that
 * circle to keep the round outline.
 */
export const brands: Record<string, () => string> = {
  "green-hill": sign(
    "#4c8a57",
    shape("M30 140L78 66L104 104L124 78L170 140Z", white),
    circle(132, 56, 13, "#f5c65a"),
  ),
  "north-field": sign(
    "#d59a2f",
    line("M100 162V60", white, 7),
    at(
      [
        [0, 70],
        [0, 92],
        [0, 114],
      ],
      (_, y) =>
        oval(82, y, 8, 16, white, { transform: `rotate(-34 82 ${y})` }) +
        oval(118, y, 8, 16, white, { transform: `rotate(34 118 ${y})` }),
    ),
    oval(100, 50, 8, 15, white),
  ),
  "old-wharf": sign(
    "#2f6f95",
    shape("M46 116H154C148 142 128 150 100 150S52 142 46 116Z", white),
    shape("M96 44V108H58C62 82 76 58 96 44ZM106 58C126 70 136 88 140 108H106Z", "#f3d9a0"),
  ),
  "spring-tea": sign(
    "#7d9a4a",
    leaf(98, 142, -112, 1.05, white),
    leaf(100, 142, -44, 0.98, "#e4edc8"),
    line("M99 150V118", white, 6),
  ),
  "red-kitchen": sign(
    "#c63c33",
    shape("M48 96H152C152 134 130 152 100 152S48 134 48 96Z", white),
    line("M80 82c-8 -10 8 -16 0 -28M100 80c-8 -10 8 -16 0 -28M120 82c-8 -10 8 -16 0 -28", "#f5c65a", 6),
  ),
  "morning-milk": sign(
    "#5aa3d8",
    shape("M100 42C128 78 142 98 142 120A42 42 0 0 1 58 120C58 98 72 78 100 42Z", white),
    line("M78 122a22 22 0 0 0 20 22", "#bfe0f4", 7),
  ),
  "nut-house": sign(
    "#8a5a3a",
    shape("M100 158C66 144 52 116 56 92H144C148 116 134 144 100 158Z", "#e9b872"),
    shape("M46 94C46 70 72 56 100 56S154 70 154 94Z", white),
    line("M100 56V40", white, 7),
  ),
  "fruit-boat": sign(
    "#ef8a33",
    circle(100, 104, 46, white),
    around(100, 104, 8, group("translate(100 104)", shape("M0 -6L-11 -34Q0 -42 11 -34Z", "#ffb04a"))),
    leaf(102, 56, -24, 0.6, "#5f9a3f"),
  ),
};
