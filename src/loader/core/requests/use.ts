import type { ModuleLoader, ModuleRecord, OnFailed, UseCallbacks } from "../../../platform/contracts/loader";
import { collectErrors, hasFailed } from "../modules/dependency-walk";
import { initModules } from "../modules/initialisation";
import { exportsOf, resolveAliases } from "../modules/registry";

/**
 * Hands the exports of modules to the callback, once they and all their dependencies have loaded. Each step fetches
 * what the definitions of the step before have revealed.
 */
export function use(
  loader: ModuleLoader,
  ids: string | string[],
  callbacks?: UseCallbacks,
  onFailed?: OnFailed,
) {
  const { success, error = onFailed } =
    typeof callbacks === "function" ? { success: callbacks } : callbacks || {};
  const requested = ((typeof ids === "string" ? ids.match(/[^,\s]+/g) : ids) || []).map(loader.getModule);
  if (!requested.length) return;
  const modules = resolveAliases(requested);
  const request = new loader.Loader.ComboLoader(step);
  step();

  function step() {
    const unloaded = request.calculate(modules);
    const failed = unloaded.filter(hasFailed);
    if (failed.length) report("load", failed);
    else if (unloaded.length) request.use(unloaded);
    else if (!initModules(loader, modules)) report("init", collectErrors(loader, modules));
    else if (success) success(...exportsOf(requested));
  }

  function report(stage: "load" | "init", failed: ModuleRecord[]) {
    console.error(`rozadere: ${stage} the following modules error`);
    console.error(failed.map(({ id }) => id));
    if (error) error(...failed);
  }
}
