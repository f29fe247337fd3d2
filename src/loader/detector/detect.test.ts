/*
 * Checks `detect` on whole user agents and on fragments that each exercise one rule of matching or
 * of reading versions.
 */
import { expect, test } from "vitest";
import { detect } from "./detect";

const iphone =
  "Mozilla/5.0 (iPhone; CPU iPhone OS 13_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/13.1 Mobile/15E148 Safari/604.1";
const android = "Mozilla/5.0 (Linux; Android 10; K) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0.0.0";
const unknown = { name: "NA", version: "" };

test("Safari on an iPhone", () => {
  // The browser's version is the system's 13_4 with a dot for the underscore, not the 13.1 after
  // `Version/` or the 604.1 after `Safari/`.
  expect(detect({ ua: iphone })).toEqual({
    type: { name: "phone" },
    app: unknown,
    browser: { name: "safari", version: "13.4" },
    engine: { name: "webkit", version: "605.1.15" },
    os: { name: "ios", version: "13.4" },
    device: { name: "iphone", type: "phone" },
  });
});

test("no user agent", () => {
  expect(detect({})).toEqual({
    type: { name: "pc", version: "" },
    app: unknown,
    browser: unknown,
    engine: unknown,
    os: unknown,
    device: { name: "NA", type: "pc" },
  });
});

// `OrvqApp(` has no version because a bracket, not a slash, follows the name; `Firefox/7` has none
// because a version needs at least two characters.
test.each([
  [`${android} OrvqApp(LMR/9.1.0)`, { app: { name: "lmr", version: "9.1.0" }, type: { name: "phone" } }],
  [`${android} OrvqApp(LMR-PD/2.0)`, { app: { name: "lmr-pd", version: "2.0" }, type: { name: "tablet" } }],
  [`${android} OrvqApp(OTHER/2.0)`, { app: { name: "orvqapp", version: "" } }],
  [android, { type: { name: "phone" }, os: { name: "android", version: "10" } }],
  ["Chrome/126.0 Safari/537.36", { browser: { name: "chrome", version: "126.0" } }],
  ["Firefox/7", { browser: { name: "ff", version: "" } }],
])("%s", (ua, expected) => {
  expect(detect({ ua })).toMatchObject(expected);
});
