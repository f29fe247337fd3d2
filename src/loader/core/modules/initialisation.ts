import type { ModuleError, ModuleLoader, ModuleRecord } from "../../../platform/contracts/loader";
import { guarded, throwLater } from "../../../shared/guarded";
import { exportsOf } from "./registry";
import { ERROR, INITIALIZED, INITIALIZING } from "./status";

/** Runs the factories that have not run, also after one has failed; true when all modules have their exports. */
export function initModules(loader: ModuleLoader, modules: ModuleRecord[]) {
  return !modules.map((module) => initRecursive(loader, module)).includes(false);
}

function initRecursive(loader: ModuleLoader, module: ModuleRecord): boolean {
  if (isBroken(module)) return false;
  // A module that is being initialised is in a cycle: the others see as much of its exports as there is.
  if (module.status >= INITIALIZING) return true;
  module.status = INITIALIZING;
  // A CommonJS factory initialises its dependencies itself, by calling require.
  const canRun =
    module.cjs || module.normalizedRequiredModules.every((other) => initRecursive(loader, other));
  module.initFailed = !(canRun && initSelf(loader, module));
  return !module.initFailed;
}

/** It has failed, or has been left half built by a failure anywhere below it. */
function isBroken(module: ModuleRecord) {
  return module.status === ERROR || module.initFailed;
}

/** Runs the factory; false when it throws or a dependency is broken. */
function initSelf(loader: ModuleLoader, module: ModuleRecord) {
  const { factory } = module;
  const { debug, onModuleError, afterModuleInit } = loader.Config;
  module.exports = factory;
  if (typeof factory === "function") {
    module.exports = {};
    try {
      const args = module.cjs ? [module._require, module.exports, module] : exportsOf(module.requiredModules);
      const result: unknown = factory.apply(module, args);
      if (module.normalizedRequiredModules.some(isBroken)) return false;
      if (result !== undefined) module.exports = result;
    } catch (exception) {
      if (debug) throw exception;
      if (!module.onError && !onModuleError) throwLater(exception);
      fail(loader, module, "init", exception);
      return false;
    }
  }
  module.status = INITIALIZED;
  guarded(module.afterInit, module, module);
  guarded(afterModuleInit, module, module);
  return true;
}

/** Marks a module as failed and calls the error hooks. */
export function fail(
  loader: ModuleLoader,
  module: ModuleRecord,
  type: ModuleError["type"],
  exception: unknown,
) {
  const error = { type, exception, module };
  module.status = ERROR;
  module.error = error;
  guarded(module.onError, module, error);
  guarded(loader.Config.onModuleError, module, error);
}
