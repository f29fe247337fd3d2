/*
 * Turns the path of a picture into SVG text. Signs and scenes come complete from their functions,
 * while goods are fragments that get a ground and a pale disc here.
 */
import { brands } from "./brands.ts";
import { dishes } from "./dishes.ts";
import { fruit } from "./fruit.ts";
import { packs } from "./packs.ts";
import { scenes } from "./scenes.ts";
import { box, circle, picture } from "./shapes.ts";

const things = { ...fruit, ...packs, ...dishes };

export type Thing = keyof typeof things;

const grounds = ["#fdf0e0", "#fbe9e6", "#eaf3e6", "#e7f0f7", "#f6eedd", "#f3eaf5"];

/** The drawing at a path such as "/goods/orange.svg"; nothing when there is none. */
export function drawPicture(path: string) {
  const [, kind, name = ""] = /^\/(\w+)\/([\w-]+)\.svg$/.exec(path) ?? [];
  if (kind === "brands") return brands[name]?.();
  if (kind === "scenes") return scenes[name]?.();
  const draw = things[name as Thing];
  if (kind !== "goods" || !draw) return undefined;
  // The position in the merged list picks the colour, so it stays the same between requests:
  // `oil`, at index 13, gets colour 13 % 6 = 1.
  const ground = grounds[Object.keys(things).indexOf(name) % grounds.length]!;
  return picture(
    400,
    400,
    box(0, 0, 400, 400, 0, ground),
    circle(200, 200, 160, "#fff", { opacity: 0.5 }),
    draw(),
  );
}
