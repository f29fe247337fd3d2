/*
 * Matches a table of app rules against one fixed user agent, after checking what is read from it.
 */
import { expect, test } from "vitest";
import { appInformation, isMatchApp } from "./container";

const userAgent = "Mozilla/5.0 (iPad; CPU OS 17) OrvqApp(VNDQ/10.16.10) Breezel/9.1.0";
Object.defineProperty(navigator, "userAgent", { value: userAgent });

// The rule with container version 9.2 fails because the user agent names 9.1.0.
test.each([
  [[], true],
  [["", "VNDQ"], true],
  [["", "QZOV"], false],
  [["Android", "VNDQ", "10.10.10"], false],
  [["iOS", "VNDQ", "10.16.10"], true],
  [["iOS", "", "10.9.1", "9.2"], false],
  [["iOS", "", "10.16.11"], false],
])("the rule %j", (rule, matches) => {
  expect(appInformation()).toEqual(["iOS", "VNDQ", "10.16.10", "9.1.0"]);
  expect(isMatchApp(rule)).toBe(matches);
});
