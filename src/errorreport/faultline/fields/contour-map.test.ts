/*
 * Compares the text from uiContourMap with maps worked out for pages of known layout, under a
 * clock that moves only when a test moves it.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { uiContourMap } from "./contour-map";

let time = 0;

beforeEach(async () => {
  // The module keeps its map between tests, so each one starts well past the 50 ms cache lifetime.
  time += 1000;
  vi.spyOn(performance, "now").mockImplementation(() => time);
  await page.viewport(375, 690);
  document.body.innerHTML = "";
  document.body.style.cssText = "margin: 0; height: 100vh";
});

const add = (css: string) => {
  const layer = document.createElement("div");
  layer.style.cssText = css;
  document.body.append(layer);
};

// A fixed layer counts as depth 31, so a block gives 4 × 31 × 25 = 3100, hexadecimal c1c.
test.each([
  ["an empty page", "", "000"],
  ["a page under a layer", "position: fixed; inset: 0", "c1c"],
])("%s", (_, css, row) => {
  add(css);
  expect(uiContourMap()).toBe(`0,0;37;10,18;${Array(10).fill(row).join()}`);
});

test("content on the left, and the same map for records that come together", () => {
  add("width: 74px; height: 74px");
  const map = uiContourMap();
  expect(map).toBe(`0,0;37;10,18;064000000000000,${Array(9).fill("000").join()}`);
  add("position: fixed; inset: 0");
  time += 49;
  expect(uiContourMap()).toBe(map);
  time += 1;
  expect(uiContourMap()).not.toBe(map);
});
