import { circle, filled, stroked } from "./drawing";

export const white = "#fff";
export const orange = "#e8552b";

/** A lynx's head with a bar chart for a face. */
export const companyLogo = () => [
  filled("M4 2l8 6h8l8-6v16c0 7-6 12-12 12S4 25 4 18z", "#2f54eb"),
  stroked("M11 22v-3M16 22v-6", white, 3),
  stroked("M21 22v-9", "#ffc53d", 3),
];

export const disc = (color: string) => filled(circle(16, 16, 15), color);

/** A shield with a 5, of a size that fits on a disc. */
export const webBadge = (shield: string, digit: string) => [
  filled("M8 7h16l-1.5 17L16 26l-6.5-2z", shield),
  stroked("M19.5 11h-7l.4 4.5h6.3l-.4 5-2.8 1-3-1", digit, 1.8),
];
