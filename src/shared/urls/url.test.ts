/*
 * Fixes how `Url` writes back what it parsed, which is not always the same text: port 80, empty
 * values and anything after a second "=" are lost.
 */
import { expect, test } from "vitest";
import Url from "./url";

// In "?a=1?b=2#f" the second "?" makes all the rest query, so the value of a ends at the next "="
// as "1?b".
test.each([
  [
    "https://u:p@www.vendaro.com:8080/a/b?x=1&y=%20#top",
    "https://u:p@www.vendaro.com:8080/a/b?x=1&y=%20#top",
  ],
  ["//h/p?a=1", "//h/p?a=1"],
  ["http://h:80", "http://h/"],
  ["https://h/p?a=1&b=&c", "https://h/p?a=1&b&c"],
  ["https://h/p?x=a=b", "https://h/p?x=a"],
  ["https://h/p?a=1?b=2#f", "https://h/p?a=1%3Fb"],
  ["https://h/p?a=100%", "https://h/p?a=100%25"],
  ["https://h/p#a#b", "https://h/p#a#b"],
  ["https://h/p?a=1#b?c#d", "https://h/p?a=1#b?c#d"],
])("%s is written back as %s", (address, expected) => {
  expect(new Url().parse(address).toString()).toBe(expected);
});

test("parameters can be changed, and a URL without a host is refused", () => {
  const url = new Url().parse("https://h/p?a=1&b=2");
  url.params.a = false;
  delete url.params.b;
  url.params.c = "商";
  url.hash = "x";
  expect(url.toString()).toBe("https://h/p?a&c=%E5%95%86#x");
  expect(() => url.parse("/p?a=1")).toThrow("parse url error");
});
