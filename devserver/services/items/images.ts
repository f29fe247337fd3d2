/*
 * Draws the pictures of the item page as SVG, by name. A motif, from the goods or the devices, is
 * markup that each of the `views` places in a scene; `drawings` then offers every motif in every
 * view, beside the devices' main pictures and some fixed ones. `viewUrl` makes the addresses that
 * lead back to these names, so both must build them in the same way. The entries are functions, so
 * a picture is drawn only when its entry is called.
 */
import type { Goods } from "../../../pages/shared/module-data.ts";
import {
  defaultAvatar,
  defaultShopLogo,
  floatingCartImage,
  healthCreditImage,
  noItemImage,
} from "../../../src/shared/settings/item-detail.ts";
import { motifs } from "../../fixtures/images/goods.ts";
import { imageUrl } from "../../fixtures/images/image-url.ts";
import { at, box, circle, group, line, shape, svg } from "../../fixtures/images/shapes.ts";
import { devices } from "../chimeo/drawings.ts";
import type { Drawings } from "../images/image-routes.ts";

/**
 * Strips everything up to the last slash, and from the first dot after it: "/a/b/orange.svg" gives
 * "orange".
 */
const nameOf = (url: string) => url.replace(/^.*\/|\..*$/g, "");

/** Further shots of each motif. */
const views = {
  // Enlarges the motif around its middle: the point (200, 200) lands on (200, 190), while x from
  // about 79 to 321 fills the width of 400.
  close: (motif: string) => [
    box(0, 0, 400, 400, 0, "#f7ead8"),
    group("translate(-130 -140) scale(1.65)", motif),
  ],
  // Shapes are listed from back to front, as SVG paints later ones over earlier ones: wall,
  // window, table, motif. The window's bars have the wall's colour and cross at its centre, (304,
  // 106).
  table: (motif: string) => [
    box(0, 0, 400, 400, 0, "#e4eee6"),
    box(252, 44, 104, 124, 6, "#fdfbf3"),
    line("M304 44V168M252 106H356", "#e4eee6", 5),
    box(0, 268, 400, 132, 0, "#dcb98a"),
    line("M0 312H400M0 358H400", "#cda673", 2),
    group("translate(26 62) scale(.85)", motif),
  ],
  // The motif has to stand between the open flap and the front of the box. The front starts at y
  // 216 and so hides what lies below about (216 - 22) / .72 = 269 in the motif, which makes it
  // look packed.
  parcel: (motif: string) => [
    box(0, 0, 400, 400, 0, "#e9eef6"),
    shape("M84 216L48 176H352L316 216Z", "#b9844b"),
    group("translate(56 22) scale(.72)", motif),
    box(84, 216, 232, 132, 6, "#d9a566"),
    box(184, 216, 32, 132, 0, "#f0d3a4"),
    box(238, 292, 60, 38, 4, "#fffaf0"),
    line("M248 305H288M248 317H274", "#b9844b", 4),
  ],
};

/**
 * The image's name must be that of a motif known to `drawings`. For a device with the image
 * `device-clock`, the view "table" gives `device-clock-table`.
 */
export const viewUrl = ({ image }: Goods, view: keyof typeof views) =>
  imageUrl("item", `${nameOf(image)}-${view}`);

const star = (x: number, y: number) =>
  group(
    `translate(${x} ${y}) scale(1.15)`,
    shape("M12 2l3 6.5 7 1-5 5 1.2 7-6.2-3.4-6.2 3.4L7 14.5l-5-5 7-1z", "#f0a020"),
  );

/**
 * Five stars, 28 apart, start at 0 to 112. Each is drawn about 23 wide after scaling, so the last
 * one ends within the width of 141.
 */
const stars = () =>
  svg(
    141,
    28,
    at(
      [0, 1, 2, 3, 4].map((index) => [index * 28, 0]),
      star,
    ),
  );

/**
 * The prefix keeps devices apart from goods' motifs, and `deviceOffers` writes the same prefix
 * into its image names.
 */
const deviceMotifs = Object.entries(devices).map(
  ([name, draw]) => [`device-${name}`, () => group("translate(5 31) scale(1.3)", draw())] as const,
);

export const drawings: Drawings = {
  ...Object.fromEntries(
    deviceMotifs.map(([name, draw]) => [
      name,
      () => svg(400, 400, box(0, 0, 400, 400, 0, "#f3f6fb"), draw()),
    ]),
  ),
  ...Object.fromEntries(
    [...Object.entries(motifs), ...deviceMotifs].flatMap(([name, draw]) =>
      Object.entries(views).map(([view, stage]) => [
        `${name}-${view}`,
        () => svg(400, 400, ...stage(draw())),
      ]),
    ),
  ),
  stars,
  // The star's own centre is near (12, 12), which the scale of 1.15 turns into about 14. Placed at
  // (300, 194), it sits in the middle of the seal around (314, 208).
  licence: () =>
    svg(
      400,
      280,
      box(0, 0, 400, 280, 8, "#fdf8ea"),
      line("M16 16H384V264H16Z", "#d9b56a", 3),
      box(130, 44, 140, 18, 4, "#b5332d"),
      line("M56 104H300M56 134H344M56 164H260M56 194H210", "#d8cfb8", 8),
      circle(314, 208, 32, "none", { stroke: "#d8432f", "stroke-width": 4 }),
      star(300, 194),
    ),
  [nameOf(healthCreditImage)]: stars,
  // This name and those of the other default pictures are taken from the settings' URLs, so a
  // changed setting keeps its drawing as long as the URL still leads to this image route.
  [nameOf(noItemImage)]: () =>
    svg(80, 80, box(0, 0, 80, 80, 0, "#ececef"), shape("M28 48l8-12 6 8 4-4 6 8z", "#c9c9d0")),
  [nameOf(defaultShopLogo)]: () =>
    svg(80, 80, box(0, 0, 80, 80, 0, "#ececef"), shape("M22 36l5-12h26l5 12h-4v20H26V36z", "#c9c9d0")),
  // The second circle is centred on the lower edge, so only its upper half shows, as shoulders
  // below the head.
  [nameOf(defaultAvatar)]: () =>
    svg(
      60,
      60,
      box(0, 0, 60, 60, 0, "#fde3d3"),
      circle(30, 24, 11, "#f0a273"),
      circle(30, 60, 21, "#f0a273"),
    ),
  [nameOf(floatingCartImage)]: () =>
    svg(
      180,
      180,
      circle(90, 90, 88, "#d8102c"),
      line("M42 56h14l12 56h56l12-40H60M76 132v1M116 132v1", "#fff", 10),
    ),
};
