/*
 * Holds the pictograms as pairs of colour and path, and turns them into badges. A badge is a
 * fragment to place inside a larger drawing, while an icon is a complete SVG around one badge.
 */
import { box, group, line, svg } from "../../fixtures/images/shapes.ts";

/** A colour, and a line drawing on a grid of 24. */
export const pictograms = {
  contacts: ["#0a66e4", "M8.5 8a3.5 3.5 0 1 0 7 0 3.5 3.5 0 1 0-7 0M5 20c0-7 14-7 14 0z"],
  chat: ["#12a5c9", "M4 5h16v11h-8l-4 4v-4H4zM8 9h8m-8 3h5"],
  meeting: ["#3d5afe", "M3 7h12v10H3zM15 11l6-3v8l-6-3"],
  docs: ["#0f9d8f", "M6 3h8l4 4v14H6zM9 11h6m-6 4h6"],
  approval: ["#f0761d", "M5 21h14M5 17v-4h5l-1-6a3 3 0 1 1 6 0l-1 6h5v4z"],
  attendance: ["#7a45d6", "M3 12a9 9 0 1 0 18 0 9 9 0 1 0-18 0M12 7v5l3 2"],
  professional: ["#e09a10", "M4 18L3 7l5 4 4-6 4 6 5-4-1 11z"],
  dedicated: ["#0a66e4", "M12 3l8 3v6q0 6-8 9-8-3-8-9V6zM8.5 12l2.5 2.5 4.5-5"],
  builder: ["#7a45d6", "M4 4h6v6H4zM4 14h6v6H4zM14 14h6v6h-6zM17 4v6m-3-3h6"],
  manufacturing: ["#3d5afe", "M3 20V10l5 3v-3l5 3v-3l4 2V4h4v16zM7 17h1m4 0h1"],
  retail: ["#f0761d", "M3 10l2-6h14l2 6q-3 3-6 0-3 3-6 0-3 3-6 0M5 12v8h14v-8M10 20v-5h4v5"],
  healthcare: ["#0f9d8f", "M9 4h6v5h5v6h-5v5H9v-5H4V9h5z"],
  logistics: ["#7a45d6", "M2 6h12v10H2zM14 9h4l4 4v3h-8M5 18a2 2 0 1 0 4 0M15 18a2 2 0 1 0 4 0"],
  school: ["#0a66e4", "M2 9l10-5 10 5-10 5zM6 11v6q6 4 12 0v-6"],
} satisfies Record<string, [string, string]>;

/**
 * Follows from the table's keys, so a new entry becomes a valid name by itself; "satisfies" checks
 * the pairs without widening those keys to string.
 */
export type PictogramName = keyof typeof pictograms;

/** The pictogram on a rounded square of its colour. */
export function badge(name: PictogramName, x: number, y: number, size: number) {
  const [color, path] = pictograms[name];
  // The badge is laid out on 40 units: the 24 of the path plus 8 on both sides. Size 110 gives a
  // scale of 2.75, which also widens the line from 2 to 5.5.
  return group(
    `translate(${x} ${y}) scale(${size / 40})`,
    box(0, 0, 40, 40, 11, color),
    group("translate(8 8)", line(path, "#fff", 2)),
  );
}

/**
 * Size 96 at the origin makes the badge fill the whole image, at a scale of 2.4.
 */
export const icon = (name: PictogramName) => svg(96, 96, badge(name, 0, 0, 96));
