import { readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { toLocalHosts, toLocalSettings } from "./local-hosts.ts";
import { root } from "./paths.ts";

test.each([
  ["//g.orvqcdn.com/a.js", "//g.orvqcdn.localhost:8000/a.js"],
  ["Domain=vendaro.com", "Domain=vendaro.localhost"],
  ["https://m.vendaro.com/download", "http://m.vendaro.localhost:8000/download"],
  ["https://example.org/", "https://example.org/"],
])("%s is %s on this machine", (text, local) => {
  expect(toLocalHosts(text, 8000)).toBe(local);
});

test("the settings that URLs are composed of get local values", () => {
  const code = ["url-parts", "sites", "cdn"]
    .map((name) => readFileSync(join(root, `src/shared/settings/${name}.ts`), "utf8"))
    .join("");
  const local = toLocalSettings(code, 8000);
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
