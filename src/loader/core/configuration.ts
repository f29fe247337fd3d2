import { defaultAddress } from "./module-address";
import type { ModuleSettings } from "./module-record";
import { addPackages } from "./packages";
import { createModule } from "./registry";
import { getScript } from "./script-loading";
import { Config } from "./settings";

/** Reads a setting, changes one, or applies a whole object such as a page's seed. */
export function config(key: any, value?: unknown): unknown {
  if (key === Object(key)) {
    // Packages first: the other entries have to find them.
    const settings = Object.assign({ packages: undefined }, key);
    for (const name in settings) config(name, settings[name]);
  } else {
    if (Config.fns[key]) return Config.fns[key](value);
    if (value === undefined) return Config[key];
    Config[key] = value;
  }
}

const changeModules = (settingsOf: (value: any) => ModuleSettings) => (entries: unknown) => {
  const map = readObject(entries);
  for (const id in map) createModule(id, settingsOf(map[id]));
};

Config.loadModsFn = ({ uri }, options) => getScript(uri, options);
Config.resolveModFn = defaultAddress;

/** The settings that do something, in place of being stored. */
Config.fns = {
  packages(entries: unknown) {
    if (entries === undefined) return Config.packages;
    if (!entries) Config.packages = { __proto__: null, core: Config.packages.core } as any;
    addPackages(readObject(entries));
  },
  modules: changeModules(readObject),
  requires: changeModules((requires) => ({ requires })),
  alias: changeModules((alias) => ({ alias })),
  base: (base?: string) => (base ? config("packages", { core: { base } }) : Config.packages.core!.getBase()),
};

/** Seeds arrive with page data: what is no map in them counts as an empty one. */
export function readObject(value: any) {
  if (value === Object(value)) return value;
  if (value) console.warn("rozadere: unusable", value);
  return {};
}
