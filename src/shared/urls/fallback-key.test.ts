/*
 * Pins which values `pathValue` leaves unchanged and which it encodes whole, because a different
 * result would name another fallback file.
 */
import { expect, test } from "vitest";
import { pathValue } from "./fallback-key";

test.each([
  ["CN", "CN"],
  ["a/b;c=d.e", "a/b;c=d.e"],
  ["v1..2", "v1..2"],
  ["../../x.jsonp?", "..%2F..%2Fx.jsonp%3F"],
  ["..", "%252E%252E"],
  [".\t.", ".%09."],
  ["a/%2E%2e/b", "a%2F%252E%252e%2Fb"],
  ["a\\b", "a%5Cb"],
  ["#", "%23"],
])("the value %s stands in a path as %s", (value, expected) => {
  expect(pathValue(value)).toBe(expected);
});
