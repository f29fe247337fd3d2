/*
 * Draws the product logos under the names by which the sprite holds them. Apart from the company
 * logo and the two H5 badges, a logo is a coloured tile with a white line sign on it, and the
 * colour tells its family. The drawings are built anew at each call and handed on as plain data;
 * turning them into markup is left to the sprite code.
 */
import { companyLogo, disc, orange, webBadge, white } from "./common-logos";
import { box, circle, type Drawings, filled, stroked } from "./drawing";

/**
 * `sign` is SVG path data drawn with one stroke, so a sign can join several outlines in a single
 * string. The background stands first because SVG paints later shapes over earlier ones.
 */
const tile = (color: string, sign: string) => [
  filled(box(1, 1, 30, 30, 7), color),
  stroked(sign, white, 1.8),
];

// One colour for each family of products.
const analytics = "#2f54eb";
const quality = "#0f9d8f";
const growth = "#f0761d";
const data = "#7a45d6";
const marketing = "#e0407b";

/**
 * Text that follows a `box` or `circle` starts with an absolute `M`, or its place would depend on
 * where that shape ended. A small `m` counts from the current point: in `M16 6v4m0 12v4` the pen
 * stops at 16,10, jumps to 16,22 and draws on to 16,26, which keeps the middle free for the inner
 * circle.
 */
export const productLogos = (): Drawings => ({
  "stlz-logo": companyLogo(),
  "stlz-logo_H5-yuan": [disc(orange), ...webBadge(white, orange)],
  "stlz-logo_H5-yuan1": [disc("#fdeee8"), ...webBadge(orange, white)],
  "stlz-app-analytics": tile(analytics, `${box(10, 6, 12, 20, 2)}M13 21v-2m3 2v-5m3 5v-8`),
  "stlz-web-analytics": tile(analytics, `${box(6, 8, 20, 16, 2)}M6 12h20M10 20l4-3 3 2 5-4`),
  "stlz-mini-analytics": tile(analytics, `M8 8h6v6H8zM8 18h6v6H8zM18 18h6v6h-6z${circle(21, 11, 3.2)}`),
  "stlz-game-analytics": tile(analytics, `${box(6, 11, 20, 11, 5)}M10 16.5h4m-2-2v4m7-3v.1m3 2v.1`),
  "stlz-push-analytics": tile(analytics, "M8 21l2-3v-4a6 6 0 0 1 12 0v4l2 3zM14 25h4"),
  "stlz-app-monitor": tile(quality, "M6 17h5l3-8 4 14 3-6h5"),
  "stlz-web-monitor": tile(quality, "M8 22a9.5 9.5 0 1 1 16 0zM16 18l4-6"),
  "stlz-verification": tile(quality, "M16 6l8 3v7q0 7-8 10-8-3-8-10V9zM12.5 16l2.5 2.5 4.5-5"),
  "stlz-workbench": tile(quality, `${box(7, 8, 18, 12, 2)}M16 20v4m-5 0h10M13 8v12`),
  "stlz-push": tile(growth, "M6 15l19-8-5 18-5-7zM25 7L15 18"),
  "stlz-deep-link": tile(growth, "M13 19l6-6M15 10l1-1a5 5 0 0 1 7 7l-1 1M17 22l-1 1a5 5 0 0 1-7-7l1-1"),
  "stlz-share": tile(
    growth,
    `${circle(10, 16, 3)}${circle(21, 9.5, 3)}${circle(21, 22.5, 3)}M13 14.5l5-3.5m-5 6.5l5 3.5`,
  ),
  "stlz-recommendation": tile(growth, "M7 15h4v9H7zM11 15l4-8q4 0 2 7h8l-2 10H11"),
  "stlz-text-messages": tile(growth, `${box(7, 9, 18, 14, 2)}M8 11l8 6 8-6`),
  "stlz-customer-data": tile(data, `${circle(16, 12, 4)}M8 25c0-8 16-8 16 0z`),
  "stlz-data-services": tile(data, "M11 23a4.5 4.5 0 0 1-1-9 6 6 0 0 1 12 0 4.5 4.5 0 0 1-1 9z"),
  "stlz-data-bank": tile(data, "M8 10c0-4 16-4 16 0S8 14 8 10v12c0 4 16 4 16 0V10M8 16c0 4 16 4 16 0"),
  "stlz-finance": tile(data, "M11 8l5 7 5-7m-5 7v9m-5-8h10m-10 4h10"),
  "stlz-ad-tracking": tile(marketing, `${circle(16, 16, 7)}${circle(16, 16, 2)}M16 6v4m0 12v4M6 16h4m12 0h4`),
  "stlz-outdoor-media": tile(marketing, "M7 8h18v11H7zM12 19v6m8-6v6M11 12h10m-10 3h5"),
  "stlz-marketing": tile(marketing, "M7 13h5l9-5v15l-9-5H7zM11 18l1 6M25 13v5"),
});
