import { afterEach, expect, test, vi } from "vitest";
import { bottomDistance, getAppInfo, storage } from "./page-helpers";

afterEach(() => vi.unstubAllGlobals());

test("forgets stored values when their time is over", () => {
  storage.set("kept", { a: 1 });
  storage.set("over", "old", Date.now() - 1);
  expect(storage.get("kept")).toEqual({ a: 1 });
  expect(storage.getExpires("kept")).toBe(Number.POSITIVE_INFINITY);
  expect(storage.get("over")).toBeUndefined();
  expect(storage.get("over", true)).toBe("old");
  storage.remove("kept");
  expect(storage.get("kept")).toBeUndefined();
});

test("names the group's app by the exact letters of its token", () => {
  expect(getAppInfo("x OrvqApp(VNDQ/10.2.0) y")).toEqual({
    appName: "VNDQ",
    appVersion: "10.2.0",
    isVNDQ: true,
    isLMR: false,
  });
  expect(getAppInfo("orvqapp(vndq/10.2.0)")).toMatchObject({ appVersion: "10.2.0", isVNDQ: false });
  for (const userAgent of ["Safari", "OrvqApp(VNDQ-PD/1.0)"]) {
    expect(getAppInfo(userAgent)).toEqual({ isVNDQ: false, isLMR: false });
  }
});

test("keeps clear of the screen's lower edge outside the container", () => {
  expect(bottomDistance(50)).toBe("calc(20vw + env(safe-area-inset-bottom))");
  vi.stubGlobal("__tavrix_environment__", {});
  expect(bottomDistance(75)).toBe("10vw");
});
