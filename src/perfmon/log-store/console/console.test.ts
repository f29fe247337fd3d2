/*
 * Checks how the readers of environment, account, language and configuration weigh the console's
 * globals against cookies and the page's address. They are called directly and not through the
 * shared context, which is read once and would carry one test's state into the next.
 */
import { afterEach, expect, test, vi } from "vitest";
import { eraseCookie } from "../../../shared/cookies";
import { readAccount } from "./account";
import { readConsoleConfig } from "./config";
import { cookieDomain, setConsoleCookie } from "./cookies";
import { readEnvironment } from "./environment";
import { readLanguage } from "./language";

/**
 * Here `ONE` is false, so the readers turn to the cookies and the older global.
 */
const noConsole = readConsoleConfig(undefined);

// Cookies and stubbed globals outlive a test, and a leftover site or language would change the
// next result.
afterEach(() => {
  vi.unstubAllGlobals();
  for (const name of ["nimbrel_site", "nimbrel_lang"]) eraseCookie(name);
});

// The cases also fix the precedence: a port gives "dev" even on a public host, and the ".test"
// ending gives "daily" although the name contains "pre-". Plain http alone is enough for "pre".
test.each([
  ["https://www.nimbrel.com:8443", { ENV: "dev", DOMAIN_IS_CONSOLE: false }],
  [
    "https://pre-a.console.nimbrel.test",
    { ENV: "daily", DOMAIN_IS_CONSOLE: true, FECS_HOST: "fecs.console.nimbrel.test" },
  ],
  ["http://www.nimbrel.com", { ENV: "pre", ENV_IS_PRE: true, ENV_IS_PROD: false }],
  [
    "https://a4service.nimbrelcloud.com",
    { ENV: "prod", FECS_URL_BASE: "https://fecs4service.console.nimbrelcloud.com" },
  ],
])("the environment of %s", (url, environment) => {
  expect(readEnvironment(noConsole, new URL(url))).toMatchObject(environment);
});

test("the console's own word goes before the cookies", () => {
  setConsoleCookie("nimbrel_site", "INTL");
  // The site cookie "INTL" maps to the channel "SIN". The newer console below ignores it and keeps
  // its own default.
  expect(readEnvironment(noConsole).CHANNEL).toBe("SIN");
  expect(readEnvironment(readConsoleConfig({ portalType: "one" })).CHANNEL).toBe("OFFICIAL");
  expect(readAccount(noConsole)).toEqual({ ID: "", ID_MAIN: "", TYPE: "sub" });
  // The numeric key 7 is read as "7", and with no main key given it serves for both IDs.
  vi.stubGlobal("NIMBREL_KRIX_CONSOLE_CONFIG", { CURRENT_PK: 7, isRoleAccount: true });
  expect(readAccount(noConsole)).toEqual({ ID: "7", ID_MAIN: "7", TYPE: "sts" });
});

// A language that is not offered falls back to "en", or to "zh" when it was "zh-TW". "constructor"
// is a name that plain objects inherit, so it must not count as supported.
test.each([
  ["ko", ["ja"], "en-US"],
  ["ko", ["ko"], "ko-KR"],
  ["zh-TW", ["ja"], "zh-CN"],
  ["constructor", [], "zh-CN"],
])("the language %s on a page that offers %j", (language, languages, LOCALE) => {
  setConsoleCookie("nimbrel_lang", language, { days: 0 });
  vi.stubGlobal("viewframeSetting", { languages });
  expect(readLanguage(noConsole).LOCALE).toBe(LOCALE);
});

test("the configuration's strings become flags and numbers", () => {
  const config = readConsoleConfig({
    LANG: "en",
    LOCALE: "zh-TW",
    IS_CERTIFIED: true,
    OPEN_STATUS: { disk: { on: "false", quota: "0012", plan: "1a" } },
    STATIC_API: { a: { code: "200", data: 0 }, b: { code: 200, data: 1 } },
    REGIONS: [{ regionId: "r", physicalList: [{ id: "p" }, {}], zoneList: [{ zoneId: "z", name: "Z" }] }],
  });
  expect(config).toMatchObject({
    LANG: "zh-TW",
    ACCOUNT: { CERTIFIED: false },
    OPEN_STATUS: { disk: { on: false, quota: 12, plan: "1a" } },
    REGIONS: [{ id: "r", name: "r", physicalIds: ["p"], zones: [{ id: "z", name: "Z" }] }],
  });
  // `b` is absent because its code is a number. `toMatchObject` would let an extra entry pass,
  // `toEqual` does not.
  expect(config.API_RESULT).toEqual({ a: 0 });
});

test("a cookie is for the whole site", () => {
  expect(["a.b.c.com", "c.com", "10.0.0.1"].map(cookieDomain)).toEqual([".c.com", "c.com", "10.0.0.1"]);
});
