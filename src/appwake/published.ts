import type { PublishedModule, PublishedScript, PublishedTable } from "../../build/published.ts";
import { downloadPackage } from "./download/module-id.ts";
import { libraryFile, libraryRelease } from "./release.ts";

/** The wake-up host joins these behind a star's configuration. */
const libraryPart = (name: string, entry: string, budget: number): PublishedScript => ({
  id: `callbeam-${name}`,
  release: libraryRelease,
  file: libraryFile(name),
  entry: `entries/${entry}.ts`,
  budget,
});

const ability = (family: string, build: string, more?: Partial<PublishedModule>): PublishedModule => ({
  id: `@orvq/tubes-${family}-ability-wake-client/plugin/index`,
  release: "1.0.0",
  entry: `entries/${build}-ability.ts`,
  budget: 1.3,
  ...more,
});

const download = (name: string, entry: string, budget: number, bare?: true): PublishedModule => ({
  id: `${downloadPackage}/${name}`,
  release: "4.0.0",
  entry: `download/${entry}.ts`,
  budget,
  bare,
});

export const published: PublishedTable = {
  scripts: [
    libraryPart("plugin-evoke-ui", "evoke-ui", 3.6),
    libraryPart("plugin-autofail-pop", "auto-fail-popup", 3.2),
    libraryPart("plugin-evoke-login", "evoke-login", 1.7),
    libraryPart("plugin-core", "core", 13.8),
    {
      id: "callbeam",
      release: libraryRelease,
      file: "app/callbeam/core/index.js",
      entry: "entries/whole-library.ts",
      budget: 15.6,
    },
    { id: "mall-smartbanner", release: "1.0.0", entry: "entries/mall-smart-banner.ts", budget: 0.6 },
  ],
  modules: [
    ability("vndq", "marketplace"),
    ability("lmg", "cross-border"),
    ability("vndq", "older", { release: "0.8.0", page: "older-pipeline" }),
    { id: "@orvq/pcom-smartbanner/index", release: "1.0.0", entry: "entries/smart-banner.ts", budget: 4.8 },
    download("index", "index", 2.7, true),
    download("mods/env", "mods/env", 1.4, true),
    download("mods/ui", "mods/ui", 2.4),
    download("mods/tip", "mods/tip", 1, true),
    download("mods/invokeApp", "mods/invoke-app", 3.3),
    download("mods/appAlertDetector", "mods/alert-detector", 0.6, true),
  ],
};
