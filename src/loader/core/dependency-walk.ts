import { hasFailed } from "./initialisation";
import type { Module } from "./module-record";
import { Config } from "./settings";
import { ERROR, INITIALIZING, LOADED } from "./status";
import { warnOnce } from "./warn-once";

/**
 * Walks modules and all that they depend on, and gives those that aren't there: unknown, on their way or failed.
 * What lies below an initialised module is there, unless `behind` asks to look again.
 */
export function calculate(modules: Module[], behind?: boolean) {
  const absent: Module[] = [];
  const visited: Record<string, true> = { __proto__: null } as any;
  const path: string[] = [];
  const walk = (module: Module) => {
    const { id, status } = module;
    if (visited[id]) return;
    if (path.includes(id)) warnOnce(`find cyclic dependency between mods: ${path}`);
    else {
      if (status < LOADED) absent[Config.requireModsPre ? "unshift" : "push"](module);
      if (status !== ERROR && (behind || status < INITIALIZING)) {
        path.push(id);
        module.normalizedRequiredModules.forEach(walk);
        path.pop();
      }
    }
    visited[id] = true;
  };
  modules.forEach(walk);
  return absent;
}

/** The failed modules among the given ones and all that they depend on. */
export function collectErrors(modules: Module[]) {
  return calculate(modules, true).filter(hasFailed);
}
