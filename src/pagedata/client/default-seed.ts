import codeTracker from "release:@orvq/mui-bat/index";
import pageCookie from "release:@orvq/mui-cookie/index";
import region from "release:@orvq/mui-country-location/index";
import imageFitting from "release:@orvq/mui-crossimage/index";
import fetch from "release:@orvq/mui-fetch/fetch";
import gateway from "release:@orvq/mui-gatx/index";
import lazyImages from "release:@orvq/mui-h2-lazyload/index";
import joinedSlots from "release:@orvq/mui-mosaiko-dynamic/channel";
import bridge from "release:@orvq/mui-mvndq-breezel/index";
import componentCookie from "release:@orvq/pcom-cookie/index";
import componentFetch from "release:@orvq/pcom-fetch/index";
import componentGateway from "release:@orvq/pcom-gatx/index";
import pageBase from "release:@orvq/pmod-base/utils";
import pageData from "release:@orvq/pmod-fedata/index-bundle?page=component";
import { globalScope } from "../../shared/runtime";
import { assetsHost } from "../../shared/settings/cdn";
import { asRecord, valueAt } from "../../shared/values/objects";
import type { ClientBuild } from "./builds";

// The client has to find these on pages whose own seed knows nothing of them. A test holds them to the manifest.
const releases = {
  "@orvq/mui-bat": codeTracker,
  "@orvq/mui-cookie": pageCookie,
  "@orvq/mui-country-location": region,
  "@orvq/mui-crossimage": imageFitting,
  "@orvq/mui-fetch": fetch,
  "@orvq/mui-gatx": gateway,
  "@orvq/mui-h2-lazyload": lazyImages,
  "@orvq/mui-mosaiko-dynamic": joinedSlots,
  "@orvq/mui-mvndq-breezel": bridge,
  "@orvq/pcom-cookie": componentCookie,
  "@orvq/pcom-fetch": componentFetch,
  "@orvq/pcom-gatx": componentGateway,
  "@orvq/pmod-base": pageBase,
  "@orvq/pmod-fedata": pageData,
};

/**
 * The loader configuration for the modules that the client loads on demand. A package of the page's own seed stays
 * where it is: after a deployment, the folder of its release holds files that may not fit those on the page.
 */
export function defaultSeed({ slotClientRelease }: ClientBuild) {
  const packages: Record<string, { version: string; [setting: string]: unknown }> = {};
  for (const [name, version] of Object.entries({ ...releases, "@orvq/pcom-dynamic": slotClientRelease })) {
    const known = asRecord(valueAt(globalScope.g_config?.seed, "packages", name));
    const path = (known.version === version && known.path) || `//${assetsHost}/${name}/${version}/`;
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
