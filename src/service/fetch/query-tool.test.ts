/*
 * Tests how query strings are read into objects and written from them, and how cookies are
 * decoded.
 */
import { expect, test } from "vitest";
import { decode, getCookie, param, unparam } from "./query-tool";

// Repeated keys become an array, while a single "b[]" loses its brackets and stays a string.
// Malformed escapes are kept, and "toString" must not be mistaken for an inherited property.
test.each<[unknown, unknown]>([
  ["a=1&a=2&b[]=3&c", { a: ["1", "2"], b: "3", c: undefined }],
  ["a=1&a=2&a=3", { a: ["1", "2", "3"] }],
  ["q=a+b%20c&u=x=y", { q: "a b c", u: "x=y" }],
  ["a%=1%&toString=x", { "a%": "1%", toString: "x" }],
  ["", {}],
  [undefined, {}],
])("%j is read as %j", (query, values) => {
  expect(unparam(query)).toEqual(values);
});

test("other separators", () => {
  expect(unparam("a:1;b:2", ";", ":")).toEqual({ a: "1", b: "2" });
  // The last argument leaves out the "[]" that array keys otherwise get.
  expect(param({ a: [1, 2], b: 3 }, ";", ":", false)).toBe("a:1;a:2;b:3");
});

// Objects are written as JSON, but not inside arrays. Functions, dates, empty arrays and nested
// arrays are left out.
test.each<[Record<string, unknown>, string]>([
  [{ a: [1, 2], b: { c: 1 }, d: undefined }, "a%5B%5D=1&a%5B%5D=2&b=%7B%22c%22%3A1%7D&d"],
  [{ a: null, b: false, c: "ä&" }, "a=null&b=false&c=%C3%A4%26"],
  [{ a: [undefined, null, { b: 1 }, [2]] }, "a%5B%5D&a%5B%5D=null&a%5B%5D=%5Bobject%20Object%5D"],
  [{ a: [], b: () => 1, c: new Date(), d: 0 }, "d=0"],
])("%j is written as %s", (values, query) => {
  expect(param(values)).toBe(query);
});

test("a cookie in an old encoding comes undecoded", () => {
  document.cookie = "nick=%C4%E3+x";
  document.cookie = "other=a+b";
  document.cookie = "empty=";
  expect(["nick", "other", "empty", "missing"].map(getCookie)).toEqual(["%C4%E3+x", "a b", "", undefined]);
  // `decode` itself throws on a malformed escape, while `getCookie` falls back to the stored text.
  expect(() => decode("%")).toThrow();
});
