import { Module, type ModuleSettings } from "./module-record";
import { completeAddress } from "./page-address";
import { LOADED, UNLOADED } from "./status";

/** All modules by id, from their first mention on. */
export const mods: Record<string, Module> = { __proto__: null } as any;

/** The form of an id under which its module is registered, whatever way it was asked for. */
function normalizeId(id: string) {
  return completeAddress(`${id}`).replace(/\/$/, "/index").replace(/\.js$/, "");
}

/** The module of an id; settings are merged into what is known of it. */
export function createModule(id: string, settings?: ModuleSettings) {
  const key = mods[id] ? id : normalizeId(id);
  mods[key] = mods[key] || new Module({ id: key });
  return Object.assign(mods[key], settings);
}

export function createModules(ids: string[]) {
  return ids.map((id) => createModule(id));
}

/** Registers a definition; the first one of an id stands. */
export function addModule(id: string, factory: unknown, settings?: ModuleSettings) {
  const module = createModule(id);
  if (module.factory === undefined) Object.assign(module, settings, { status: LOADED, factory });
  else console.warn(`${module.id} is defined more than once`);
}

/** Lets the module be defined and fetched anew. */
export function forgetModule(module: Module) {
  module.status = UNLOADED;
  module.error = module.factory = module.exports = module.stopped = undefined;
}
