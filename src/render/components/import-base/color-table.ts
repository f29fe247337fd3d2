/*
 * Maps a colour to a CSS variable with the original as its fallback. lookUpColor first brings the
 * colour to the spelling of the table's keys, then looks it up under its kind, and hands back what
 * it was given when nothing is found. A kind matters because the same white is another variable as
 * text than as background.
 */
import { asString, valueAt } from "../../../shared/values/objects";

export type ColorKind = "text" | "bg" | "line";

/** By kind, what stands in for a colour; the keys have six lower-case digits. */
export type ColorTable = Partial<Record<ColorKind, Record<string, string>>>;

/**
 * Spread into all three kinds, so a brand colour converts alike wherever it is used.
 */
const brandColors = {
  "#7c48db": "var(--color-brand-1, #7c48db)",
  "#eb4242": "var(--color-brand-2, #eb4242)",
};

export const builtInColors: ColorTable = {
  text: {
    "#333333": "var(--color-text-0, #333)",
    "#111111": "var(--color-text-1, #111)",
    "#666666": "var(--color-text-2, #666)",
    "#999999": "var(--color-text-3, #999)",
    "#dddddd": "var(--color-text-4, #ddd)",
    "#dcdcdc": "var(--color-text-5, #dcdcdc)",
    "#ffffff": "var(--color-text-6, #fff)",
    ...brandColors,
    "#fa0025": "var(--color-brand-2, #fa0025)",
  },
  bg: {
    "#f0f0f0": "var(--color-bg-1, #f0f0f0)",
    "#ffffff": "var(--color-bg-2, #ffffff)",
    "#fafafa": "var(--color-bg-3, #fafafa)",
    ...brandColors,
  },
  line: {
    "#eeeeee": "var(--color-line-1, #eee)",
    "#f8f8f8": "var(--color-line-2, #f8f8f8)",
    "#d8d8d8": "var(--color-line-3, #d8d8d8)",
    ...brandColors,
  },
};

/**
 * A miss returns the colour as passed, not its six-digit form: "#abc" stays "#abc".
 */
export const lookUpColor = (table: ColorTable, color: string, kind: ColorKind) =>
  asString(valueAt(table, kind, toSixDigits(String(color)))) || color;

/** Transparent colours give more digits, and so are in no table. */
function toSixDigits(color: string) {
  // Letter case is kept, so "#FFF" becomes "#FFFFFF" and misses the lower-case keys.
  if (/^#[\da-f]{3}$/i.test(color)) return color.replace(/\w/g, "$&$&");
  if (!/^(rgb|RGB)/.test(color)) return color;
  const channels = color.replace(/[()a-z]/gi, "").split(",");
  // "rgb(124, 72, 219)" gives 7c, 48 and db; padding keeps a channel such as 5 two digits wide,
  // "05".
  const hex = `#${channels.map((channel) => Number(channel).toString(16).padStart(2, "0")).join("")}`;
  return hex.length === "#rrggbb".length ? hex : color;
}
