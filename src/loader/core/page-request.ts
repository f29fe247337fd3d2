import { fetchBatch } from "./batch";
import { getComboUris } from "./combo-addresses";
import { getComboMods } from "./combo-lists";
import { calculate } from "./dependency-walk";
import type { Module } from "./module-record";

export type PageRequest = ReturnType<typeof ComboLoader>;

let count = 0;

/**
 * One request for modules. `callback` goes on when those that `use` fetches have arrived or failed. The other
 * steps change nothing: programs call them that only plan what a page will load.
 */
export function ComboLoader(callback?: () => void) {
  return {
    id: `loader${++count}`,
    callback,
    awaited: [] as Module[],
    calculate,
    getComboMods,
    getComboUris,
    use(modules: Module[]) {
      this.awaited = modules;
      for (const { waits } of modules) waits[this.id] = this;
      fetchBatch(modules);
    },
  };
}
