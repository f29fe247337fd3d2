import { guarded, throwLater } from "../../shared/guarded";
import { type Module, type ModuleError, valuesOf } from "./module-record";
import { Config } from "./settings";
import { ERROR, INITIALIZED, INITIALIZING } from "./status";

/** Runs the factories of modules that have not run; true when all of them have their values. */
export function initModules(modules: Module[]) {
  return !modules.map(initialize).includes(false);
}

function initialize(module: Module): boolean {
  if (module.status === ERROR || module.stopped) return false;
  // A module that is being initialised is in a cycle: the others see as much of it as there is.
  if (module.status >= INITIALIZING) return true;
  module.status = INITIALIZING;
  // A CommonJS factory initialises its dependencies itself, by calling require.
  const isDone = (!!module.cjs || module.normalizedRequiredModules.every(initialize)) && runFactory(module);
  module.stopped = !isDone;
  return isDone;
}

function runFactory(module: Module) {
  const { factory } = module;
  const { debug, onModuleError, afterModuleInit } = Config;
  module.exports = factory;
  if (typeof factory === "function") {
    module.exports = {};
    try {
      const value = module.cjs
        ? factory.call(module, module._require, module.exports, module)
        : factory.apply(module, valuesOf(module.requiredModules));
      if (module.normalizedRequiredModules.some(hasFailed)) return false;
      if (value !== undefined) module.exports = value;
    } catch (exception) {
      if (debug) throw exception;
      if (!module.onError && !onModuleError) throwLater(exception);
      fail(module, "init", exception);
      return false;
    }
  }
  module.status = INITIALIZED;
  guarded(module.afterInit, module, module);
  guarded(afterModuleInit, module, module);
  return true;
}

/** Marks a module as failed for good and tells those who want to know. */
export function fail(module: Module, type: ModuleError["type"], exception: unknown) {
  const error = { type, exception, module };
  Object.assign(module, { status: ERROR, error });
  guarded(module.onError, module, error);
  guarded(Config.onModuleError, module, error);
}

export function hasFailed({ status }: Module) {
  return status === ERROR;
}
