/*
 * Makes a class of requests bound to one loader. A request enters itself in the `waits` of the
 * modules it needs, and starts batches for those that nobody has asked for yet. The batches flush
 * the modules when their files end.
 */
import type { ModuleLoader, ModuleRecord, ModuleRequest } from "../../../platform/contracts/loader";
import { getComboMods } from "../../../platform/modules/combo-lists";
import { getComboUris } from "../../../platform/modules/combo-urls";
import { calculate } from "../modules/dependency-walk";
import { LOADING, UNLOADED } from "../modules/status";
import { fetchBatch } from "./batch";

/** The class of a loader's requests; the members are described at `ModuleRequest`. */
export function createRequestClass(loader: ModuleLoader): ModuleLoader["Loader"]["ComboLoader"] {
  let count = 0;
  return class ComboLoader implements ModuleRequest {
    declare id: string;
    declare awaited: ModuleRecord[];

    constructor(public callback?: () => void) {
      this.id = `loader${++count}`;
      this.awaited = [];
    }

    calculate(modules: ModuleRecord[]) {
      return calculate(loader, modules);
    }
    getComboMods(modules: ModuleRecord[]) {
      return getComboMods(modules, loader.Config);
    }
    getComboUris(modules: ModuleRecord[]) {
      return getComboUris(modules, loader.Config);
    }

    use(modules: ModuleRecord[]) {
      // `watch` in `use` compares this array by identity to see whether the request has moved on,
      // so it must not be a copy.
      this.awaited = modules;
      for (const { waits } of modules) waits[this.id] = this;
      const unrequested = modules.filter(({ status }) => status === UNLOADED);
      // Set before the first fetch, so that no other request fetches these modules too.
      for (const module of unrequested) module.status = LOADING;
      for (const files of Object.values(this.getComboUris(unrequested))) fetchBatch(loader, files);
    }
  };
}
