/*
 * Pins the field order and encoding of `stringify`, and the length limit for `reverse1`.
 */
import { expect, test } from "vitest";
import { stringify } from "./senders";

test("a record is written in its order, but for its last field", () => {
  expect(stringify({ a: 1, reverse1: "x y", b: "&=", c: false })).toBe("a=1&b=%26%3D&c=false&reverse1=x%20y");
});

test.each([
  [83, 1],
  [84, 0],
])("after 2000 characters a last pair of %d has room: %d", (length, kept) => {
  // The `a` pair takes 2000 characters, so 83 more just reach the limit of 2083; the joining `&`
  // isn't counted.
  const query = stringify({ reverse1: "x".repeat(length - "reverse1=".length), a: "x".repeat(1998) });
  expect(query.length).toBe(2000 + kept * (length + 1));
});
