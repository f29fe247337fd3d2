/*
 * Checks how a user agent is split into app info and how rules match it. Both functions take their
 * input as arguments, so no global is stubbed.
 */
import { expect, test } from "vitest";
import { type AppInfo, isMatchApp, parseAppInfo } from "./app-info";

const tablet = "Mozilla/5.0 (iPad; CPU OS 17_5) OrvqApp(VNDQ/10.16.10) Breezel/9.1.0";

test.each([
  [tablet, ["iOS", "VNDQ", "10.16.10", "9.1.0"]],
  ["Android 14 Breezel/9.1.0", ["Android"]],
  ["Windows OrvqApp(VNDQ/10.16.10)", ["Other"]],
])("%s is %j", (userAgent, info) => {
  expect(parseAppInfo(userAgent)).toEqual(info);
});

test.each<[AppInfo, string, boolean]>([
  [["Android", "VNDQ", "10.10.10"], tablet, false],
  [["iOS", "VNDQ", "10.16.10.5"], tablet, true],
  [["", "VNDQ"], tablet, true],
  [["", "QZOV"], tablet, false],
  [["", "", "10.9.99"], tablet, true],
  [["", "", "", "10.0.0"], tablet, false],
  [["Android", "", "1.0.0"], "Android 14", false],
])("the rule %j on %s: %s", (rule, userAgent, matches) => {
  expect(isMatchApp(rule, parseAppInfo(userAgent))).toBe(matches);
});
