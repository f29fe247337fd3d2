/*
 * Runs user agents through `readPlatform` and checks the title-bar decision and the status-bar
 * rules that follow from it.
 */
import { expect, test } from "vitest";
import { keepsTitleBar, offsetRules, readPlatform } from "./title-bar-rules";

const iphone = (major: number) => `(iPhone; CPU iPhone OS ${major}_0)`;
const inApp = (system: string, app: string) =>
  readPlatform(`Mozilla/5.0 ${system} OrvqApp(${app}) Breezel/8.5.0`);

// The pairs sit on either side of a first version. "6.10.0" shows that parts compare as numbers,
// and a bare "VNDQ" that an unknown version keeps the bar.
test.each([
  [iphone(17), "CVQ/10.0.0", true],
  [iphone(17), "LMR/5.31.0", true],
  [iphone(17), "LMR/5.31.1", false],
  [iphone(17), "VNDQ/6.2", true],
  [iphone(17), "VNDQ/6.10.0", false],
  [iphone(17), "VNDQ", true],
  ["(iPad; CPU OS 9_0)", "LMR/1.0.0", false],
  ["(Linux; Android 14)", "VNDQ/6.4.9", true],
  ["(Linux; Android 14)", "LMR/5.30.1", false],
  ["(Windows Phone 10.0; Android 6)", "LMR/9.0.0", true],
])("%s in %s keeps the title bar: %s", (system, app, isKept) => {
  expect(keepsTitleBar(inApp(system, app))).toBe(isKept);
});

// "(iPhone)" names no system version, which reads as 0 and gets the rules for iOS 9 and below.
test.each([
  ["(iPhone)", "VNDQ/9.0.0", ["padding-top:20px"]],
  [iphone(10), "VNDQ/9.0.0", ["inset-top:20px"]],
  [iphone(11), "LMR/7.1.2", ["inset-top:20px"]],
  [iphone(11), "VNDQ/7.1.0", []],
])("%s in %s makes room for the status bar with %j", (system, app, rules) => {
  // `match` gives null, not an empty list, when neither rule is there.
  expect(offsetRules(inApp(system, app), false).match(/padding-top:20px|inset-top:20px/g) ?? []).toEqual(
    rules,
  );
});
