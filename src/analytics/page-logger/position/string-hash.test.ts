/*
 * Pins known results of `stringHash`; from seed 0, "a" gives 0 ^ 97, which is hexadecimal 61.
 */
import { expect, test } from "vitest";
import { stringHash } from "./string-hash";

test.each([
  ["", undefined, "4e67c6a7"],
  ["abc", undefined, "4a9b0f37"],
  ["http://www.vendaro.com/", undefined, "3a6f80de"],
  ["a", 0, "61"],
])("the hash of %o from %s on is %s", (text, seed, hash) => {
  expect(stringHash(text, seed)).toBe(hash);
});
