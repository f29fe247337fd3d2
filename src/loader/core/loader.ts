import { gecko, ie, ieMode, trident, webkit } from "./browser-flags";
import { getHash } from "./combo-lists";
import { config } from "./configuration";
import { add } from "./definition";
import { collectErrors } from "./dependency-walk";
import { ready } from "./document-ready";
import { initModules } from "./initialisation";
import { Module, valuesOf } from "./module-record";
import { applyScriptSettings } from "./own-script";
import { Package } from "./packages";
import { page } from "./page";
import { normalizePath } from "./page-address";
import { noAMDFlag, noConflict } from "./page-globals";
import { ComboLoader } from "./page-request";
import { addModule, createModule, createModules, forgetModule, mods } from "./registry";
import { docHead, getScript } from "./script-loading";
import { Config } from "./settings";
import { Status } from "./status";
import { isCssLoaded, pollCss } from "./stylesheet-poll";
import { use } from "./use";

/** What pages and other scripts find as `rozadere`. */
export const loader = {
  config,
  version: "5.0.14",
  isRozadere: true,
  __BUILD_TIME: "",
  Env: { host: page, mods },
  Config,
  Loader: {
    Status,
    Package,
    Module,
    ComboLoader,
    Utils: {
      webkit,
      trident,
      gecko,
      ie,
      ieMode,
      normalizePath,
      getHash,
      docHead,
      pollCss,
      isCssLoaded,
      createModule,
      createModules,
      addModule,
      initModules,
      getModulesExports: valuesOf,
      collectErrors,
    },
  },
  getScript,
  ready,
  add,
  use,
  getModule: createModule,
  getPackage: (name: string) => Config.packages[name],
  require: (id: string) => valuesOf([createModule(id)])[0],
  undef: (id: string) => createModule(id).getNormalizedModules().forEach(forgetModule),
  /** Applies the settings that the script element of the named file carries. */
  init: applyScriptSettings,
  noAMDFlag,
  noConflict,
};
