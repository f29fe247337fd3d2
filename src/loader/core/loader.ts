/*
 * Assembles a loader from its parts: settings, helpers, the package and module classes, the script
 * fetcher and the operations that pages call. The constructor runs the init methods in a fixed
 * order, as later ones take what earlier ones return. Many parts receive the loader itself and
 * read its Config or Loader only when they are called, which lets them be created before those
 * fields are set.
 */
import type {
  LoaderSettings,
  ModuleLoader,
  ModuleRecord,
  ModuleSettings,
  Use,
} from "../../platform/contracts/loader";
import { type BrowserFlags, readBrowserFlags } from "../../platform/modules/browser-flags";
import { getHash } from "../../platform/modules/combo-lists";
import {
  createGetScript,
  docHead,
  type GetScript,
  type ScriptSettings,
} from "../../platform/modules/get-script";
import { normalizePath } from "../../platform/modules/ids";
import { moduleUrl } from "../../platform/modules/module-url";
import { Package, type PackageRegistry } from "../../platform/modules/packages";
import { type CssPoller, createCssPoller } from "../../platform/modules/stylesheet-poll";
import type { Foreign } from "../../shared/foreign";
import { globalScope } from "../../shared/runtime";
import { applyScriptConfig } from "./config/script-config";
import { configure, createHandlers, defaultSettings } from "./config/settings";
import { define } from "./modules/definition";
import { collectErrors } from "./modules/dependency-walk";
import { initModules } from "./modules/initialisation";
import { createModuleClass } from "./modules/module";
import { addModule, createModule, exportsOf, resetModule } from "./modules/registry";
import { Status } from "./modules/status";
import { createRequestClass } from "./requests/combo-loader";
import { use } from "./requests/use";

/**
 * A module loader. Instances share no state, and need a document only to fetch. The operations are bound, since
 * pages pass them around and copy them to other objects.
 */
export class Loader implements ModuleLoader {
  /**
   * These are types only and emit no fields; the constructor and the init methods it calls assign
   * the values.
   */
  declare isRozadere: boolean;
  declare __BUILD_TIME: string;
  declare Env: ModuleLoader["Env"];
  declare Config: LoaderSettings;
  declare Loader: ModuleLoader["Loader"];
  declare getScript: GetScript;
  declare getModule: ModuleLoader["getModule"];
  declare getPackage: ModuleLoader["getPackage"];
  declare add: (...args: unknown[]) => void;
  declare use: Use;
  declare require: ModuleLoader["require"];
  declare undef: ModuleLoader["undef"];

  constructor(readonly version = "") {
    this.isRozadere = true;
    this.__BUILD_TIME = "";
    this.Env = { host: globalScope, mods: Object.create(null) };
    // Package and getScript keep a reference to this very object. Object.assign later completes it
    // in place as this.Config, so they see every later change; replacing it with a copy would cut
    // them off.
    const settings = defaultSettings();
    const helpers = this.initUtils();
    const { Package, Module } = this.initDataStructure(settings);
    // The poller's members are added to helpers itself, so Utils and helpers are one object.
    const Utils = Object.assign(helpers, this.initCssOnLoad(helpers));
    this.getScript = this.initGetScript(settings, Utils);
    this.Config = Object.assign(settings, this.initConfig());
    this.Loader = { Status, Utils, Package, Module, ComboLoader: this.initComboLoader() };
    // Needs Config with its handlers, because it registers the core package through config.
    this.initLoader();
    this.init();
  }

  /** Reads a setting, changes one, or applies a whole object. Pages also store keys of their own. */
  config(key: string | object, value?: unknown): Foreign {
    return configure(this.Config, key, value);
  }

  initUtils() {
    const warned: string[] = [];
    return Object.assign(readBrowserFlags(), {
      normalizePath,
      getHash,
      docHead,
      // Dependencies are walked again with each batch that arrives; a fault in them is reported once.
      warnOnce(message: string) {
        // Messages are compared by their full text and remembered as long as the loader lives, so
        // the same fault in another module is still reported.
        if (warned.includes(message)) return;
        warned.push(message);
        console.warn(message);
      },
      createModule: (id: string, settings?: ModuleSettings) => createModule(this, id, settings),
      // getModule is read at call time, since initLoader assigns it later. map also passes an
      // index, which is harmless only while getModule takes nothing but the id.
      createModules: (ids: string[]) => ids.map(this.getModule),
      addModule: (id: string, factory: unknown, settings?: ModuleSettings) =>
        addModule(this, id, factory, settings),
      initModules: (modules: ModuleRecord[]) => initModules(this, modules),
      getModulesExports: exportsOf,
      collectErrors: (modules: ModuleRecord[]) => collectErrors(this, modules),
    });
  }

  /**
   * Binding the settings as first argument lets callers construct a Package without naming the
   * registry; new ignores the bound null.
   */
  initDataStructure(settings: PackageRegistry) {
    return {
      Package: Package.bind(null, settings),
      Module: createModuleClass(this),
    };
  }

  initCssOnLoad(flags: BrowserFlags) {
    return createCssPoller(flags);
  }

  initGetScript(settings: ScriptSettings, utils: BrowserFlags & CssPoller) {
    return createGetScript(settings, utils);
  }

  /**
   * Returns the three members that defaultSettings leaves out.
   */
  initConfig(): Pick<LoaderSettings, "fns" | "loadModsFn" | "resolveModFn"> {
    this.config = this.config.bind(this);
    return {
      fns: createHandlers(this),
      // Looks up getScript at each fetch, so a replacement put on the loader later takes effect.
      loadModsFn: ({ uri }, options) => this.getScript(uri, options),
      resolveModFn: moduleUrl,
    };
  }

  initComboLoader() {
    return createRequestClass(this);
  }

  initLoader() {
    this.getModule = (id) => createModule(this, id);
    this.getPackage = (name) => this.Config.packages[name];
    this.add = (...args: unknown[]) => define(this, args);
    this.use = (...args) => use(this, ...args);
    this.require = (id) => exportsOf([this.getModule(id)])[0];
    this.undef = (id) => this.getModule(id).getNormalizedModules().forEach(resetModule);
    this.init = this.init.bind(this);
    // The base setting reads and writes this package, so config("base") has nothing to ask before
    // this line has run.
    this.config("packages", { core: { base: ".", filter: "" } });
  }

  /** As the last step of construction it has no options, and nothing to do. */
  init(options?: { name: string }) {
    // The name comes without its extension: "seed" finds the last script whose address contains
    // seed.js or seed-debug.js, and if there is none, the settings stay as they are.
    if (options) applyScriptConfig(this, options.name);
  }
}
