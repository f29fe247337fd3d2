/*
 * Supplies a loader's default settings and carries out each read or change of them. configure
 * splits an object into single entries and gives each to the handler of that name in settings.fns,
 * or else reads or stores it as a plain value. The handlers act on the loader's packages and
 * module records, so fns must be in place before configure is first called.
 */
import type { LoaderSettings, ModuleLoader, ModuleSettings } from "../../../platform/contracts/loader";
import { addPackage } from "../../../platform/modules/packages";
import { assetsHost, dailyAssetsHost } from "../../../shared/settings/cdn";
import { asRecord, isObject } from "../../../shared/values/objects";

/**
 * Each call builds a new object, so loaders can change their settings independently. The registry
 * has no prototype, so a package name such as "constructor" finds nothing inherited.
 */
export function defaultSettings(): Omit<LoaderSettings, "fns" | "loadModsFn" | "resolveModFn"> {
  return {
    debug: "",
    packages: Object.create(null),
    useDailyAssets: false,
    assetsHost,
    dailyAssetsHost,
    crossorigin: false,
    comboPrefix: "??",
    comboSep: ",",
    comboMaxUriLength: 2000,
    comboMaxFileNum: 40,
    charset: "utf-8",
    filter: "",
  };
}

/**
 * An undefined value means a read, so undefined can't be stored, whereas null, false and "" can. A
 * null key counts as an object without entries and changes nothing.
 */
export function configure(settings: LoaderSettings, key: string | object, value?: unknown) {
  if (typeof key === "object") {
    // Packages first: the other entries have to find them.
    for (const [name, value] of Object.entries(Object.assign({ packages: undefined }, key)))
      configure(settings, name, value);
    return;
  }
  const handler = settings.fns[key];
  if (handler) return handler(value);
  const stored = asRecord(settings);
  if (value === undefined) return stored[key];
  stored[key] = value;
}

/** The keys whose value is acted on instead of being stored. */
export function createHandlers(loader: ModuleLoader): LoaderSettings["fns"] {
  const forModules = (toSettings: (value: unknown) => ModuleSettings) => (entries: unknown) => {
    for (const [id, value] of Object.entries(readObject(entries))) {
      // Utils is looked up only when a setting is applied, because the handlers are created before
      // loader.Loader exists.
      loader.Loader.Utils.createModule(id, toSettings(value));
    }
  };
  return Object.assign(Object.create(null), {
    packages(entries: unknown) {
      const { packages } = loader.Config;
      if (entries === undefined) return packages;
      // Only a falsy value such as null removes packages; an object leaves those it doesn't name
      // alone.
      if (!entries) for (const name in packages) if (name !== "core") delete packages[name];
      for (const [key, value] of Object.entries(readObject(entries))) {
        addPackage(loader.Config, key, readObject(value));
      }
    },
    modules: forModules(readObject),
    requires: forModules((requires) => ({ requires })),
    alias: forModules((alias) => ({ alias })),
    base(base: unknown) {
      // An empty base also reads, so "" can't clear it.
      if (!base) return loader.Config.packages.core.getBase();
      addPackage(loader.Config, "core", { base });
    },
  });
}

/** Seeds arrive with page data: where an object belongs, anything else counts as an empty one. */
export function readObject(value: unknown) {
  if (value && !isObject(value)) console.warn("rozadere: unusable", value);
  return asRecord(value);
}
