/*
 * Builds the package table that goes with the mall's modules. Each interface package has its own
 * release, and so its own path, made from the host, a folder and the version. `mui` itself gets
 * only a base.
 */
import {
  frameworkBase,
  frameworkRelease,
  globalModuleRelease,
  promptRelease,
} from "../../platform/tessel/release";
import { assetsHost } from "../../shared/settings/cdn";

/** Packages of one group share combos. */
const group = "lmr";

/**
 * A package without `group` is left out of the shared combos. `folder` is needed only where the
 * files don't lie under `mui/` and the package's name.
 */
const interfacePackages: Record<string, { version: string; group?: string; folder?: string }> = {
  mallbar: { version: "3.2.13" },
  button: { version: "3.0.3", group },
  msg: { version: "3.0.5", group },
  zeroclipboard: { version: "3.0.0", group },
  hybrid: { version: "3.0.15", group, folder: "hybrid/api" },
  share: { version: "3.0.12", group },
  wishlist: { version: "3.0.2" },
  vndquser: { version: "3.0.2" },
  brandbar: { version: "3.0.6" },
  bottombar: { version: "3.0.3" },
  searchbar: { version: "3.3.28", group },
  minilogin: { version: "3.1.1", group },
  storage: { version: "3.0.5", group },
  minicart: { version: "3.0.13" },
  "code-tracker": { version: "3.1.2" },
  "app-guide": { version: "3.0.0" },
  "view-port-listen": { version: "3.0.1" },
  overlay: { version: "3.0.10", group },
  chongzhi: { version: "3.1.0", group },
  "global-nav": { version: "3.0.3" },
  tabs: { version: "3.1.9", group },
  cover: { version: "3.0.3" },
  "city-selector": { version: "3.1.0" },
  lib: { version: "3.0.29", group },
  prompt: { version: promptRelease },
  "nav-tab": { version: "3.2.14", group },
  smartbanner: { version: "3.0.29" },
  pushwindow: { version: "3.0.11", group },
  backtop: { version: "3.0.10" },
  globalmodule: { version: globalModuleRelease, group },
};

/** Where the mall's interface packages lie. */
export function mallPackages() {
  const root = `//${assetsHost}/`;
  const packages: Record<string, object> = {
    tessel: { version: frameworkRelease, path: frameworkBase },
    mui: { base: root, combine: true, charset: "utf-8" },
  };
  // `folder` is taken out here so that the spread below passes on just the version and, where
  // there is one, the group.
  for (const [name, { folder = `mui/${name}`, ...settings }] of Object.entries(interfacePackages)) {
    // `button` gets a path ending in `/mui/button/3.0.3/`, and `hybrid`, by its folder, one ending
    // in `/hybrid/api/3.0.15/`.
    packages[`mui/${name}`] = {
      ...settings,
      path: `${root}${folder}/${settings.version}/`,
      debug: true,
      ignorePackageNameInUri: true,
    };
  }
  return packages;
}
