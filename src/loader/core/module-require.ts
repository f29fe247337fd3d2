import { initModules } from "./initialisation";
import { type Module, valuesOf } from "./module-record";
import { normalizePath } from "./page-address";
import { createModule } from "./registry";
import { getScript } from "./script-loading";
import { use } from "./use";

/** The `require` that a module's factory gets; ids in it may be relative to the module. */
export function moduleRequire(module: Module) {
  const resolve = (id: string) => normalizePath(module.id, id);
  function require(ids: string | string[], ...callbacks: any[]) {
    if (Array.isArray(ids)) return use(ids.map(resolve), ...callbacks);
    const wanted = createModule(resolve(ids));
    initModules(wanted.getNormalizedModules());
    return valuesOf([wanted])[0];
  }
  /** The address of something that lies beside the module's file. */
  require.toUrl = (path: string) => normalizePath(module.getUri(), path.replace(/^[^.]/, "./$&"));
  require.load = getScript;
  return require;
}
