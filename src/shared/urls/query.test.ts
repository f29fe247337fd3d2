/*
 * Covers where `appendQuery` inserts a pair and how `parseQuery` treats odd pairs.
 */
import { expect, test } from "vitest";
import { appendQuery, parseQuery } from "./query";

test.each([
  ["/p", "/p?a=1"],
  ["/p?b=2", "/p?b=2&a=1"],
  ["/p#top", "/p?a=1#top"],
  ["/p?b=2#/route?c=3", "/p?b=2&a=1#/route?c=3"],
])("a parameter added to %s gives %s", (address, expected) => {
  expect(appendQuery(address, "a=1")).toBe(expected);
});

test("a query is read without ever throwing", () => {
  // "=3" has no name and is dropped, while "100%" survives because its broken escape is returned
  // undecoded.
  expect(parseQuery("?a=1&a=2&b=x=y&c&=3&d=100%&e=%E5%95%86")).toEqual({
    a: "2",
    b: "x=y",
    c: "",
    d: "100%",
    e: "商",
  });
});
