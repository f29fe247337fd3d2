/*
 * Runs `jumpUrl` on variations of one visit. Each row names the fields it changes and says whether
 * the visitor has to jump.
 */
import { expect, test } from "vitest";
import { jumpUrl } from "./jump-url";

const safari = (version: string) =>
  `Mozilla/5.0 (iPhone; CPU iPhone OS ${version} like Mac OS X) AppleWebKit/605 Version/13 Safari/604.1`;

/**
 * As it stands this visit jumps, so a row that stays shows the effect of its own change.
 */
const visit = {
  userAgent: safari("13_4"),
  cookie: "a=1",
  cookieEnabled: true,
  hostname: "pages.lumeria.com",
  search: "",
  href: "https://pages.lumeria.com/x?a=1&b=商",
};

// The rows around 13.4 check that the minor version counts for 13 alone: 14.0 jumps, 13.3 doesn't.
// Forcing makes up only for a browser that isn't plain Safari; the app still stays, and so does a
// desktop, which names no iOS version.
test.each([
  ["Safari on iOS 13.4", {}, true],
  ["Safari on iOS 13.3", { userAgent: safari("13_3") }, false],
  ["Safari on iOS 14.0", { userAgent: safari("14_0") }, true],
  ["a Chrome on iOS 15", { userAgent: `${safari("15_0")} Chrome/90` }, false],
  ["the same, forced", { userAgent: `${safari("15_0")} Chrome/90`, search: "?zvh_adlume=true" }, true],
  [
    "the group's app",
    { userAgent: `${safari("15_0")} OrvqApp(VNDQ/10.0.0)`, search: "?zvh_adlume=true" },
    false,
  ],
  ["a visitor with the token", { cookie: "a=1; _vndq_token_=x" }, false],
  ["a visitor with the token under a longer name", { cookie: "a=1; old_vndq_token_=x" }, false],
  [
    "the same, forced by a URL within the query",
    { userAgent: `${safari("15_0")} Chrome/90`, search: "?from=/a?ios_skip_vndqpass=true1" },
    true,
  ],
  ["a browser without cookies", { cookieEnabled: false }, false],
  ["the marketplace itself", { hostname: "www.vendaro.com" }, false],
  ["a desktop, forced", { userAgent: "Safari", search: "?ios_skip_vndqpass=true" }, false],
])("%s", (_, change, jumps) => {
  const url = jumpUrl({ ...visit, ...change });
  // The page's own `?` and `&` are encoded, so its whole query stays within `target`.
  expect(url).toBe(
    jumps
      ? "https://jump.vendaro.com/jump?target=https%3A%2F%2Fpages.lumeria.com%2Fx%3Fa%3D1%26b%3D%E5%95%86"
      : undefined,
  );
});
