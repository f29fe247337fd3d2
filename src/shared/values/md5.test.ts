import { expect, test } from "vitest";
import { md5 } from "./md5";

test.each([
  ["", "d41d8cd98f00b204e9800998ecf8427e"],
  ["abc", "900150983cd24fb0d6963f7d28e17f72"],
  // The longest string of one block, and the shortest of two.
  ["x".repeat(55), "04364420e25c512fd958a70738aa8f72"],
  ["x".repeat(56), "668a72d5ba17f08e62dabcafad6db14b"],
  ["商品😀", "75767858612045c7bc4dbec14f121fce"],
])("%s", (text, digest) => {
  expect(md5(text)).toBe(digest);
});
