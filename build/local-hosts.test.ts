import { readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { toLocalSettings } from "./local-hosts.ts";
import { root } from "./paths.ts";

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
