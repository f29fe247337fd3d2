/*
 * Checks the pure helpers that shape a record's fields: user agent parsing, query cleaning and
 * flattening.
 */
import { expect, test } from "vitest";
import { cleanSearch } from "./base-fields";
import { flattenObject } from "./flatten-object";
import { parseUserAgent } from "./user-agent";

// The names are joined in the order of the parser's keys: system, its version, browser, its
// version. Reordering those keys breaks every case.
test.each([
  ["(Windows NT 10.0; Win64) Chrome/120.0 Safari/537.36 Edg/121.1", "Windows|10|Edge|121.1"],
  ["(Windows NT 11.0; Trident/7.0; rv:11.0)", "Windows|NT 11.0|IE|11"],
  ["(Macintosh; Intel Mac OS X 10_15_7) Version/17.1 Safari/605.1", "MacOS|10.15.7|Safari|17.1"],
  ["(iPhone; CPU iPhone OS 16_1 like Mac OS X) Version/16.1 Mobile/15E Safari/604.1", "iOS|16.1|OTHER|"],
  ["(Linux; Android 14; P8) Chrome/126.0 OPR/80.1", "Android|14|Opera|80.1"],
  ["(Android 14; Mobile) Firefox/120.0", "OTHER||Firefox|120.0"],
  ["Opera/9.80 (X11; Linux; Ubuntu) Version/12.16", "Ubuntu||Opera|12.16"],
  ["(X11; CrOS x86_64) Chrome/120.0", "ChromeOS||Chrome|120.0"],
])("the agent %s", (userAgent, names) => {
  expect(Object.values(parseUserAgent(userAgent)).join("|")).toBe(names);
});

// Names match in lower case and as a whole, so "SPM" and "xspm" stay. A parameter without a value
// stays too.
test.each([
  ["?spm=a.b&id=1&scm=2", "id=1"],
  ["?accounttraceid=1", ""],
  ["?SPM=1&xspm=2&spm=", "SPM=1&xspm=2&spm="],
])("the query %s", (search, clean) => {
  expect(cleanSearch(search)).toBe(clean);
});

test("objects are flattened as deep as asked, and a cycle ends", () => {
  const value: any = { a: { b: { c: { d: 1 } } }, list: [1] };
  // Depth counts the keys a, b and c but not the prefix, so `{ d: 1 }` stays whole.
  expect(flattenObject(value, "x")).toEqual({ "x.a.b.c": { d: 1 }, "x.list": [1] });
  value.a.up = value;
  expect(flattenObject(value, "", 0)).toEqual({ "a.b.c.d": 1, "a.up": value, list: [1] });
});
