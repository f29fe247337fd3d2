import type { ModuleLoader, ModuleRecord, ModuleSettings } from "../../../platform/contracts/loader";
import { normalizeId } from "../../../platform/modules/ids";
import { flatten } from "../../../shared/values/arrays";
import { asRecord } from "../../../shared/values/objects";
import { LOADED, UNLOADED } from "./status";

/** The record of an id, created at its first mention; `settings` are merged into it. */
export function createModule({ Env: { mods }, Loader }: ModuleLoader, id: string, settings?: ModuleSettings) {
  const key = mods[id] ? id : normalizeId(`${id}`);
  const module: ModuleRecord = (mods[key] ||= new Loader.Module({ id: key }));
  return Object.assign(module, settings);
}

/** Registers a definition; the first one of an id stands. */
export function addModule(loader: ModuleLoader, id: string, factory: unknown, settings?: ModuleSettings) {
  const module = createModule(loader, id);
  if (isDefined(module)) console.warn(`${module.id} is defined more than once`);
  else Object.assign(module, settings, { status: LOADED, factory, error: undefined });
}

export function isDefined(module: ModuleRecord) {
  return module.factory !== undefined;
}

/** Lets a module be defined and fetched again. */
export function resetModule(module: ModuleRecord) {
  module.status = UNLOADED;
  module.error = module.factory = module.exports = module.initFailed = undefined;
}

/** The modules, with each alias replaced by those that it resolves to. */
export function resolveAliases(modules: ModuleRecord[]) {
  return flatten(modules.map((module) => module.getNormalizedModules()));
}

/** An alias has the exports of the first module that it resolves to. */
export function exportsOf(modules: ModuleRecord[]) {
  return modules.map((module) => asRecord(module.getNormalizedModules()[0]).exports);
}
