/*
 * Checks that encodeText percent-encodes whole characters and turns lone surrogate halves into
 * U+FFFD, where encodeURIComponent alone would throw.
 */
import { expect, test } from "vitest";
import { encodeText } from "./text-encoding";

test.each([
  ["a b&c", "a%20b%26c"],
  ["ok😀", "ok%F0%9F%98%80"],
  ["cut😀".slice(0, 4), "cut%EF%BF%BD"],
  ["😀cut".slice(1), "%EF%BF%BDcut"],
  [undefined, "undefined"],
])("%j is written as %s", (text, expected) => {
  expect(encodeText(text)).toBe(expected);
});
