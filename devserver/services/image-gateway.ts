/*
 * Answers image requests with SVG drawings. The path is cut down to a name, which is looked up
 * first among a few pictures defined here and then through `drawPicture`. If neither has it, the
 * request is left unanswered.
 */
import {
  floorTitleIcon,
  imageGatewayHost,
  placeholderImage,
  webpProbeImage,
} from "../../src/shared/settings/images.ts";
import { drawPicture } from "../page-data/pictures/index.ts";
import { box, circle, line, picture } from "../page-data/pictures/shapes.ts";
import type { Service } from "../service.ts";

const floorTitleSign = picture(
  120,
  48,
  line("M4 24H58", "#fff", 3, { opacity: 0.45 }),
  line("M70 24L82 12L94 24L82 36Z", "#fff", 3),
  circle(82, 24, 4, "#fff"),
  circle(108, 24, 4, "#fff", { opacity: 0.7 }),
);

const own = new Map([
  [floorTitleIcon, floorTitleSign],
  [placeholderImage, picture(2, 2, box(0, 0, 2, 2, 0, "#eee8df"))],
  [webpProbeImage, picture(1, 1)],
]);

/** Pictures behind the image gateway. They are drawings, so each size and quality gets the same one. */
export const service: Service = {
  hosts: [imageGatewayHost],
  handle({ url: { pathname } }) {
    // Cuts at the first dot, so "/goods/orange.jpg_110x10000Q75.jpg" gives "/goods/orange". The
    // pattern also matches an empty string, so the result is never null.
    const [name] = /^[^.]*/.exec(pathname)!;
    // The added dot makes the name match to its end: "/a/icon" doesn't find "/a/icon2.png".
    const drawing =
      [...own].find(([address]) => address.includes(`${name}.`))?.[1] ?? drawPicture(`${name}.svg`);
    return drawing ? { type: "svg", body: drawing, asIs: true, keep: true } : undefined;
  },
};
