import { afterEach, expect, test, vi } from "vitest";
import { normalizePageUrl, pageFallbackFile } from "./page-fallback";

afterEach(() => vi.unstubAllGlobals());

test.each([
  ["http://h.com/act/x/?b=2&zvh_pid=7&zvh_sid=a%20b#top", {}, "https://h.com/act/x?zvh_pid=7&zvh_sid=a%20b"],
  ["https://h.com:8080/?b=2", {}, "https://h.com:8080"],
  ["https://h.com/?zvh_ttid=1&zvh_pid=", {}, "https://h.com/?zvh_ttid=1"],
  ["https://h.com/a?c=3&b=2&zvh_pid=7", { pageUrlBottomQueryKeys: "c,b" }, "https://h.com/a?b=2&c=3"],
  ["/unreadable?zvh_pid=7", {}, "https://"],
  [
    "https://h.com/a?b=2&c=3&zvh_pid=x-456",
    {
      pageUrlBottomQueryKeys: "zvh_pid",
      pageUrlBottomQueryKeysByPage: [
        { pid: "123,456", bottomQueryKeys: "b" },
        { pid: "456", bottomQueryKeys: "c" },
        { pid: "789", bottomQueryKeys: "zvh_pid" },
      ],
    },
    "https://h.com/a?c=3",
  ],
])("%s with %j is known as %s", (url, options, expected) => {
  expect(normalizePageUrl(url, options)).toBe(expected);
});

test("the fallback file of a screen is found by page and parameters", () => {
  const key = btoa("https://h.com/a~~~");
  expect(key, "is used as it is").toContain("+");
  const params = Object.entries({ device: "phone", excludes: "m1;m2" });
  const file = (options = {}) => pageFallbackFile("https://h.com/a~~~", params, options);
  expect(file()).toEqual({
    url: `//jumbrel.orvqcdn.com/bottom/${key}/device=phone/excludes=m1;m2/data.jsonp`,
    callbackName: `callback_${key}_device_phone_excludes_m1;m2`,
  });
  const prefixes = { bottomUrlPrefix: "//own", bottomUrlPrefixPreEnv: "//own-pre" };
  expect(file(prefixes).url).toMatch(/^\/\/own\//);
  vi.stubGlobal("lib", { gatx: { config: { subDomain: "wapa" } } });
  expect(file(prefixes).url).toMatch(/^\/\/own-pre\//);
  expect(file({ bottomUrlPrefix: "//own" }).url).toMatch(/^\/\/own\//);
});
