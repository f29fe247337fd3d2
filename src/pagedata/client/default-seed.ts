import { globalScope } from "../../shared/runtime";
import { assetsHost } from "../../shared/settings/cdn";
import type { ClientBuild } from "./builds";

// The client has to find these on pages whose own seed knows nothing of them. A test holds them to the manifest.
const releases = {
  "@orvq/mui-bat": "5.0.9",
  "@orvq/mui-cookie": "5.0.2",
  "@orvq/mui-country-location": "5.0.12",
  "@orvq/mui-crossimage": "5.0.5",
  "@orvq/mui-fetch": "5.0.4",
  "@orvq/mui-gatx": "2.4.16",
  "@orvq/mui-h2-lazyload": "5.0.3",
  "@orvq/mui-mosaiko-dynamic": "6.0.2",
  "@orvq/mui-mvndq-breezel": "5.0.1",
  "@orvq/pcom-cookie": "1.0.1",
  "@orvq/pcom-fetch": "2.0.6",
  "@orvq/pcom-gatx": "3.0.1",
  "@orvq/pmod-fedata": "5.1.22",
};

/** The loader configuration for the modules that the client loads on demand. */
export function defaultSeed({ slotClientRelease }: ClientBuild) {
  const packages: Record<string, { version: string; [setting: string]: unknown }> = {};
  for (const [name, version] of Object.entries({ ...releases, "@orvq/pcom-dynamic": slotClientRelease })) {
    const path = `//${assetsHost}/${name}/${version}/`;
    packages[name] = { path, version, debug: true, group: "lmr", ignorePackageNameInUri: true };
  }
  const modules = {
    "@orvq/mui-country-location/index": { requires: ["@orvq/mui-fetch/jsonp"] },
    "@orvq/pcom-dynamic/index": { requires: ["@orvq/pcom-gatx/index"] },
    "@orvq/pcom-dynamic/index-es6": { alias: ["@orvq/pcom-dynamic/index"] },
    "@orvq/pcom-dynamic/index-natyx": { alias: ["@orvq/pcom-dynamic/index"] },
    "@orvq/pcom-fetch/index-es6": { alias: ["@orvq/pcom-fetch/index"] },
    "@orvq/pcom-gatx/index-es6": { alias: ["@orvq/pcom-gatx/index"] },
  };
  return { combine: true, crossorigin: true, muiVersion: 5, packages, modules };
}

/** Takes the place of the page's `g_config.seed`; the loader adds it to what it knows. */
export function installSeed(seed: object, useDailyAssets = false) {
  globalScope.g_config ??= {};
  globalScope.g_config.seed = Object.assign(seed, { useDailyAssets });
  globalScope.require?.config(seed);
}
