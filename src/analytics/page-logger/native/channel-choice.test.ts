/*
 * Checks that the user agent leads to the right sending mode, native channel and event id, and
 * that versions compare correctly with thresholds. The user agents are passed in as text, so no
 * case depends on the browser's own.
 */
import { expect, test } from "vitest";
import { adoptGlobal } from "../core/state";
import { webviewIsBelow, webviewIsEqual } from "./app-versions";
import { functype, isSingleSendLog, isSingleUaVersion, isToGVLQ2 } from "./channel-choice";

const ios = "Mozilla/5.0 (iPhone; CPU iPhone OS 15_0 like Mac OS X)";
const android = "Mozilla/5.0 (Linux; Android 12)";

// isToGVLQ2 reads tallyx too, so this runs before the cases.
adoptGlobal();

// Version parts compare as numbers: LMR 5.9.9 is below 5.24.1 because 9 is less than 24. "5_11_7"
// counts as 0.0.0. VNDQ is looked for before LMR, wherever it stands in the text, and Windows has
// no threshold, so even 9.0.0 fails.
test.each([
  // user agent, single-send mode, second channel
  [`${ios} OrvqApp(VNDQ/5.11.7)`, true, false],
  [`${ios} OrvqApp(VNDQ/5.11.6)`, false, false],
  [`${ios} OrvqApp(VNDQ/5_11_7)`, false, false],
  [`${ios} OrvqApp(VNDQ/6.6.0)`, true, true],
  [`${android} OrvqApp(VNDQ/6.6.1)`, true, false],
  [`${android} OrvqApp(LMR/5.24.1)`, true, false],
  [`${android} OrvqApp(LMR/5.32.0)`, true, true],
  [`${android} OrvqApp(LMR/5.9.9)`, false, false],
  [`${ios} OrvqApp(LMR/5.0.0) OrvqApp(VNDQ/6.6.0)`, true, true],
  [`${ios} OrvqApp(Chimeo/1.0.0)`, true, true],
  [`${ios} S2G/x`, true, true],
  [`${android} NativeLog/1.0`, true, true],
  ["Mozilla/5.0 (Windows NT 10.0) OrvqApp(VNDQ/9.0.0)", false, false],
  [ios, false, false],
])("%s", (userAgent, isSingle, isSecond) => {
  expect(isSingleUaVersion(userAgent)).toBe(isSingle);
  expect(isToGVLQ2(userAgent)).toBe(isSecond);
});

test("one record always goes over the network", () => {
  expect(isSingleSendLog("/fsp.1.1", `${ios} S2G/x`)).toBe(false);
  expect(isSingleSendLog("/fsp.1.2", `${ios} S2G/x`)).toBe(true);
});

test.each([
  ["exp", "2201"],
  ["CLK", "2101"],
  ["SLD", "19999"],
  ["", "19999"],
])("the app's event id for %s", (gmkey, id) => {
  // The lower-case "exp" matches because functype capitalizes the key first.
  expect(functype(gmkey, true)).toBe(id);
  expect(functype(gmkey, false)).toBe("2101");
});

test("apps with thresholds of their own", () => {
  const thresholds = { version_ios_prlq: "2.0.0", version_android_chmq: "1.2.3" };
  expect(webviewIsBelow(thresholds, `${ios} OrvqApp(PRLQ/1.9.9)`)).toBe(true);
  expect(webviewIsBelow(thresholds, `${ios} OrvqApp(PRLQ/2.0.0)`)).toBe(false);
  // webviewIsBelow looks for PRLQ alone, so VNDQ gives false although 1.0.0 is less than 2.0.0.
  expect(webviewIsBelow(thresholds, `${ios} OrvqApp(VNDQ/1.0.0)`)).toBe(false);
  expect(webviewIsEqual(thresholds, `${ios} OrvqApp(PRLQ/2.0.0)`)).toBe(true);
  expect(webviewIsEqual(thresholds, `${android} OrvqApp(Chimeo/1.2.3)`)).toBe(true);
});
