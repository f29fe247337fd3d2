/*
 * Lets code written for `require` and `define` run on the page's framework. The globals are thin
 * wrappers that translate their arguments into the framework's `use`, `config` and `add`. Each one
 * is installed only where the page has none, so an existing one stays in charge. Without a
 * framework, no global is set.
 */
import type { OnFailed, UseCallbacks } from "../../platform/contracts/loader";
import { oldBrowserAliases } from "../../platform/modules/aliases";
import { findFramework, type Tessel } from "../../platform/tessel/page-framework";
import { READY_TO_ATTACH } from "../../platform/tessel/status";
import { flatten } from "../../shared/values/arrays";
import { asRecord } from "../../shared/values/objects";

/** Gives a page on the framework those of `require`, `define` and `rozadere` that it lacks. */
export function installAmdShim() {
  const framework = findFramework();
  if (framework) {
    if (!window.require) Object.assign(window, { require: createRequire(framework) });
    if (!window.define) Object.assign(window, { define: createDefine(framework) });
    if (!window.rozadere) installLoaderShim(framework);
  }
  // So that modules which require the shim find it loaded.
  window.TESSEL?.add("mui/tessel-polyfill/", () => {});
}

function createRequire(framework: Tessel) {
  function require(ids: string | string[], callbacks?: UseCallbacks, onError?: OnFailed) {
    const { success, error = onError } =
      typeof callbacks === "function" ? { success: callbacks } : callbacks || {};
    // The first argument of the framework's callback is dropped, so that `success` receives the
    // modules' values alone.
    framework.use(ids, (_, ...exports) => typeof success === "function" && success(...exports), error);
  }
  return Object.assign(require, { config: framework.config });
}

function createDefine(framework: Tessel) {
  function define(name?: string | string[], dependencies?: unknown, lastArgument?: unknown) {
    // Of an array of names the first counts; a definition without a name registers nothing.
    const [id] = flatten([name]);
    if (!id) return;
    // Serves both `define(name, factory)` and `define(name, dependencies, factory)`.
    const factory = typeof dependencies === "function" ? dependencies : lastArgument;
    if (Array.isArray(dependencies) && dependencies.length)
      framework.config({ modules: { [id]: { requires: dependencies } } });

    framework.add(id, (_, requireNow: (id: string) => unknown, exports, module) => {
      // A list of ids goes to whatever `window.require` is at the time of the call, with
      // callbacks; a single id is answered at once with its value.
      const localRequire = (ids: string | string[], success?: UseCallbacks, error?: OnFailed) =>
        Array.isArray(ids) ? window.require?.(ids, success, error) : requireNow(ids);
      return typeof factory === "function" ? factory(localRequire, exports, module) : undefined;
    });
  }
  // Libraries that support several module systems look for `define.amd` before they call `define`.
  return Object.assign(define, { amd: {} });
}

function installLoaderShim(framework: Tessel) {
  // `define` names a module's dependencies while its file is loading, which is too late for the framework's handler.
  framework.Config.fns.modules = (entries) => {
    for (const [id, entry] of Object.entries(asRecord(entries))) {
      const module = framework.getModule(id);
      // An entry is merged only while the module is below READY_TO_ATTACH; a later one changes
      // nothing.
      if (module.status < READY_TO_ATTACH) Object.assign(module, entry);
    }
  };
  const { ie } = framework.UA;
  if (ie && ie < 10) {
    for (const [id, alias] of Object.entries(oldBrowserAliases()))
      framework.config({ modules: { [id]: { alias } } });
  }
  Object.assign(window, { rozadere: framework });
}
