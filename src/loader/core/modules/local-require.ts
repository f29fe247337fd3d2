import type { LocalRequire, ModuleLoader, ModuleRecord } from "../../../platform/contracts/loader";
import { normalizePath, resolveRelative } from "../../../platform/modules/ids";
import { initModules } from "./initialisation";

export function createLocalRequire(loader: ModuleLoader, module: ModuleRecord) {
  const resolve = (id: string) => normalizePath(module.id, id);
  const require: LocalRequire = (ids, ...callbacks) => {
    if (Array.isArray(ids)) return loader.use(ids.map(resolve), ...callbacks);
    const id = resolve(ids);
    initModules(loader, loader.getModule(id).getNormalizedModules());
    return loader.require(id);
  };
  require.toUrl = (path) => resolveRelative(module.getUri(), path);
  require.load = loader.getScript;
  return require;
}
