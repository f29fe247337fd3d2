/*
 * Checks the way from the deployment's hosts to names on this machine and back, first on single
 * texts, then on a line of settings, and last on the real settings files.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { fromLocalHost, toLocalHosts, toLocalSettings } from "./local-hosts.ts";
import { root } from "./paths.ts";

test.each([
  ["//g.orvqcdn.com/a.js", "//g.orvqcdn.localhost:8000/a.js"],
  ["Domain=vendaro.com", "Domain=vendaro.localhost"],
  ["https://m.vendaro.com/download", "http://m.vendaro.localhost:8000/download"],
  ["https://cdn.shop.de/a.js", "http://cdn.shop--de.localhost:8000/a.js"],
  ["https://www.shop.com.cn/", "http://www.shop--com-cn.localhost:8000/"],
  ["https://example.org/", "https://example.org/"],
])("%s is %s on this machine", (text, local) => {
  // These stand in for the domains found in the settings; example.org is in neither list and stays
  // as it is.
  const domains = ["shop.de", "shop.com.cn"];
  expect(toLocalHosts(text, 8000, domains)).toBe(local);
});

test.each(["www.vendaro.com", "cdn.shop.de", "www.shop.com.cn", "www.xn--fiqs8s.com"])(
  "%s is found again by its local name",
  (host) => {
    const settings = `export const file = "./images.ts", spm = "a1.quality", host = "${host}";`;
    const [, local = ""] = /host = "(.*)"/.exec(toLocalSettings(settings, 8000)) ?? [];
    expect(local).toMatch(/\.localhost:8000$/);
    expect(fromLocalHost(local)).toBe(host);
    // A file name and a position code look like hosts but must survive.
    expect(toLocalSettings(settings, 8000)).toContain('"./images.ts", spm = "a1.quality"');
  },
);

test("the settings that URLs are composed of get local values", () => {
  const code = ["url-parts", "sites", "cdn"]
    .map((name) => readFileSync(join(root, `src/shared/settings/${name}.ts`), "utf8"))
    .join("");
  const local = toLocalSettings(code, 8000);
  // The replacements match exact declarations and change nothing when one is reworded, so this
  // list notices that.
  for (const setting of [
    'secureScheme: string = "http:"',
    'portSuffix: string = ":8000"',
    'topLevelDomain: string = ".localhost"',
    'marketplaceDomain = "vendaro.localhost"',
    'assetsHost = "g.orvqcdn.localhost:8000"',
  ]) {
    expect(local).toContain(setting);
  }
});
