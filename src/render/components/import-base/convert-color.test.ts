/*
 * Pins down which spellings find a variable: short hex and rgb() do, while upper-case hex, a
 * fourth channel or a colour foreign to the kind comes back unchanged.
 */
import { expect, test } from "vitest";
import { convertColor } from "./convert-color";

test.each([
  ["rgb(255,255,255)", "text", "var(--color-text-6, #fff)"],
  ["RGB(124, 72, 219)", "line", "var(--color-brand-1, #7c48db)"],
  ["#fff", "bg", "var(--color-bg-2, #ffffff)"],
  ["#fff", "line", "#fff"],
  ["#FFFFFF", "text", "#FFFFFF"],
  ["rgba(255,255,255,1)", "text", "rgba(255,255,255,1)"],
] as const)("%s as %s is %s", (color, kind, expected) => {
  expect(convertColor(color, kind)).toBe(expected);
});
