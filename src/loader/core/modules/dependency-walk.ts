import type { ModuleLoader, ModuleRecord } from "../../../platform/contracts/loader";
import { ERROR, INITIALIZING, LOADED } from "./status";

/**
 * Those of the modules and their dependencies that are not loaded: unknown, loading or failed. The walk goes below
 * the modules for which `descend` holds.
 */
export function findUnloaded(
  { Config, Loader }: ModuleLoader,
  modules: ModuleRecord[],
  descend: (module: ModuleRecord) => boolean,
) {
  const unloaded: ModuleRecord[] = [];
  const visited: Record<string, true> = Object.create(null);
  const path: string[] = [];
  const visit = (module: ModuleRecord) => {
    const { id, status } = module;
    if (visited[id]) return;
    if (path.includes(id)) Loader.Utils.warnOnce(`find cyclic dependency between mods: ${path}`);
    else {
      if (status < LOADED && !Config.requireModsPre) unloaded.push(module);
      if (descend(module)) {
        path.push(id);
        module.normalizedRequiredModules.forEach(visit);
        path.pop();
      }
      if (status < LOADED && Config.requireModsPre) unloaded.push(module);
    }
    visited[id] = true;
  };
  modules.forEach(visit);
  return unloaded;
}

/** What a request still lacks. The dependencies of a module whose factory has run are there. */
export function calculate(loader: ModuleLoader, modules: ModuleRecord[]) {
  return findUnloaded(loader, modules, ({ status }) => status !== ERROR && status < INITIALIZING);
}

/** The failed ones among the modules and their dependencies. */
export function collectErrors(loader: ModuleLoader, modules: ModuleRecord[]) {
  return findUnloaded(loader, modules, (module) => !hasFailed(module)).filter(hasFailed);
}

export function hasFailed({ status }: ModuleRecord) {
  return status === ERROR;
}
