/*
 * Draws the line icons of the blocks and the navigation as inline SVG, from a table of path data
 * that also defines the permitted names.
 */
import { h } from "../../../platform/components";

/**
 * Coordinates belong to the 24 by 24 `viewBox` in `Icon`.
 */
const paths = {
  arrowDown: "M6 9l6 6 6-6",
  arrowUp: "M6 15l6-6 6 6",
  arrowRight: "M9 6l6 6-6 6",
  unfold: "M12 5v14M5 12h14",
  globe: "M3 12a9 9 0 1 0 18 0 9 9 0 1 0-18 0h18M12 3c-5 5-5 13 0 18 5-5 5-13 0-18",
  certified: "M12 3l8 3v6q0 6-8 9-8-3-8-9V6zM8.5 12l2.5 2.5 4.5-5",
  emblem: "M6 9a6 6 0 1 0 12 0A6 6 0 1 0 6 9M9 14l-1 7 4-2 4 2-1-7",
};

/**
 * Hidden from screen readers, so a button or link needs a text of its own beside the icon.
 */
export const Icon = ({ name }: { name: keyof typeof paths }) => (
  <svg className={`icon icon-${name}`} viewBox="0 0 24 24" aria-hidden="true">
    <path d={paths[name]} />
  </svg>
);
