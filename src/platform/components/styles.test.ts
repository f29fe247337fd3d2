/*
 * Checks how toCss flattens styles and converts design units, with a table of cases and a test for
 * another page width.
 */
import { afterEach, expect, test } from "vitest";
import { setUnits, toCss } from "./styles";

// The units are shared by the whole module, so a changed width would carry over to later tests.
afterEach(() => setUnits({ viewportWidth: 750 }));

test.each([
  ["numbers are design units", { width: 10, marginTop: -75 }, { width: "1.3333vw", marginTop: "-10vw" }],
  ["truncated after the fifth decimal", { width: 1.00012 }, { width: "0.1333vw" }],
  ["some numbers are only numbers", { opacity: 0.5, zIndex: 3, lineHeight: 1.2, flex: 1, "--n": 2 }, null],
  ["lengths in strings", { padding: "75rpx 10px -150rpx" }, { padding: "10vw 10px -20vw" }],
  [
    "file names are no lengths",
    { background: "url(a-75rpx.png) 75rpx" },
    { background: "url(a-75rpx.png) 10vw" },
  ],
  [
    "later styles win",
    [{ color: "red", width: 75 }, null, [{ color: "blue" }]],
    { color: "blue", width: "10vw" },
  ],
  ["nested styles win", { hover: { color: "blue" }, color: "red" }, { color: "blue" }],
  ["booleans set nothing", { color: true, top: false }, { color: "", top: "" }],
  ["nothing", undefined, {}],
])("%s", (_, style, css) => {
  // A null in the table means that the style comes out as it went in.
  expect(toCss(style as any)).toEqual(css ?? style);
});

test("a page can be laid out for another width", () => {
  expect(toCss({ width: "75rpx" })).toEqual({ width: "10vw" });
  setUnits({ viewportWidth: 375 });
  // 75 of 375 is a fifth. The same string gave 10vw before, so its cached result must be gone.
  expect(toCss({ width: "75rpx", height: 75 })).toEqual({ width: "20vw", height: "20vw" });
});
