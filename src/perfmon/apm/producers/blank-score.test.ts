import { afterEach, expect, test } from "vitest";
import { blankScore } from "./blank-score";

const root = document.createElement("div");
afterEach(() => root.remove());

test.each([
  ["nothing", "<script></script><style></style>", 0],
  ["a child with two children", "<div><p>a</p><p>b</p></div>", 2],
  ["five levels, of which four count", "<div><div><div><div><div>a", 1.875],
  ["children of an element without height", '<div style="height:0"><p>a</p></div>', 0.5],
  ["all below the viewport", '<p style="margin-top:200vh">a</p><p>b</p>', 0],
  ["more than the cap", "<p>a</p>".repeat(10), 6],
  ["from the last child, and past the cap", `${"<p>a</p>".repeat(5)}<p><b>b</b></p>`, 6.5],
])("%s", (_, markup, score) => {
  root.innerHTML = markup;
  document.body.prepend(root);
  expect(blankScore(root, 6)).toBe(score);
});
