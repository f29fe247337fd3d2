import { flatten } from "../../shared/values/arrays";
import { type ComboFile, getComboUris, singleFile } from "../modules/combo-urls";
import type { GetScript } from "../modules/get-script";
import { typeOf } from "../modules/ids";
import { whenLate } from "../modules/late-files";
import type { FrameworkModule, Registry } from "./module-record";
import { ERROR, LOADED, LOADING } from "./status";

export type Definition = Pick<FrameworkModule, "factory" | "requires" | "cjs">;

/** The first definition of a module stands: several scripts of a page may carry the same one. */
export function define(module: FrameworkModule, { factory, cjs, requires = module.requires }: Definition) {
  if (module.factory === undefined) Object.assign(module, { factory, cjs, requires, status: LOADED });
}

export function createFetcher({ settings }: Registry, getScript: GetScript) {
  const waiting: (() => void)[] = [];
  let anonymous: Definition | undefined;

  function fetchFile({ uri, charset, mods }: ComboFile<FrameworkModule>) {
    for (const module of mods) module.pendingFiles++;
    const finish = (hasLoaded: boolean) => {
      for (const module of mods) {
        if (hasLoaded && typeOf(module.id) === "css") define(module, { factory: null });
        if (hasLoaded && anonymous && mods.length === 1) define(module, anonymous);
        if (!--module.pendingFiles && module.status === LOADING) module.status = ERROR;
      }
      anonymous = undefined;
      for (const resume of waiting.splice(0)) resume();
    };
    getScript(uri, { charset, success: () => finish(true), error: () => finish(false) });
  }

  return {
    fetch(modules: FrameworkModule[]) {
      for (const module of modules) module.status = LOADING;
      flatten(Object.values(getComboUris(modules, settings))).forEach(fetchFile);
      // One file of a combo may hang, and holds up the others.
      const fetchLate = () => {
        for (const module of modules) if (module.status === LOADING) fetchFile(singleFile(module, settings));
      };
      if (modules.length) whenLate(fetchLate);
    },
    /** Calls back when the next file has loaded or failed. */
    afterNextFile: (callback: () => void) => waiting.push(callback),
    /** A definition without an id belongs to the file whose load event follows. */
    defineAnonymous(definition: Definition) {
      anonymous = definition;
    },
  };
}
