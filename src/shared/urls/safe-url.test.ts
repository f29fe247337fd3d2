/*
 * Checks `isSafeUrl` on script schemes, including ones disguised by case, blanks or control
 * characters.
 */
import { expect, test } from "vitest";
import { isSafeUrl } from "./safe-url";

// The array must fail although it would turn into a script URL once converted to a string.
test.each([
  ["https://www.vendaro.com/?next=javascript:1", true],
  ["//www.vendaro.com/", true],
  ["../data:1", true],
  ["vendaro://m.vendaro.com/", true],
  ["intent://home#Intent;scheme=vendaro;end", true],
  ["javascript:alert(1)", false],
  ["JaVaScRiPt:alert(1)", false],
  [" \u0001javascript:alert(1)", false],
  ["java\tscr\nipt\r:alert(1)", false],
  ["data:text/html,<script>alert(1)</script>", false],
  [["javascript:alert(1)"], false],
  [undefined, false],
])("%j is safe: %s", (url, safe) => {
  expect(isSafeUrl(url)).toBe(safe);
});
