/*
 * Checks the helpers against real local storage, sample user agents and a stubbed container
 * global.
 */
import { afterEach, expect, test, vi } from "vitest";
import { bottomDistance, getAppInfo, storage } from "./page-helpers";

afterEach(() => vi.unstubAllGlobals());

test("stored values expire", () => {
  storage.set("lasting", { a: 1 });
  // One millisecond in the past is enough, as a value counts only while now is before its expiry.
  storage.set("expired", "old", Date.now() - 1);
  expect(storage.get("lasting")).toEqual({ a: 1 });
  expect(storage.getExpires("lasting")).toBe(Number.POSITIVE_INFINITY);
  expect(storage.get("expired")).toBeUndefined();
  expect(storage.get("expired", true)).toBe("old");
  storage.remove("lasting");
  expect(storage.get("lasting")).toBeUndefined();
});

test("names the group's app by its token, case-sensitively", () => {
  expect(getAppInfo("x OrvqApp(VNDQ/10.2.0) y")).toEqual({
    appName: "VNDQ",
    appVersion: "10.2.0",
    isVNDQ: true,
    isLMR: false,
  });
  // The token is found in any case, but the name has to match exactly to set a flag.
  expect(getAppInfo("orvqapp(vndq/10.2.0)")).toMatchObject({ appVersion: "10.2.0", isVNDQ: false });
  for (const userAgent of ["Safari", "OrvqApp(VNDQ-PD/1.0)"]) {
    expect(getAppInfo(userAgent)).toEqual({ isVNDQ: false, isLMR: false });
  }
});

test("keeps clear of the screen's lower edge outside the container", () => {
  // (50 + 100 for the bar) / 750 is 20vw; inside the container 75 / 750 is 10vw, without bar or
  // inset.
  expect(bottomDistance(50)).toBe("calc(20vw + env(safe-area-inset-bottom))");
  vi.stubGlobal("__tavrix_environment__", {});
  expect(bottomDistance(75)).toBe("10vw");
});
