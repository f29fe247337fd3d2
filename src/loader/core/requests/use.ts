import type {
  ModuleLoader,
  ModuleRecord,
  OnFailed,
  UseCallbacks,
  UseOptions,
} from "../../../platform/contracts/loader";
import { whenLate } from "../../../platform/modules/late-files";
import { whenLineMayBeBack } from "../../../shared/async/line-return";
import { collectErrors, hasFailed } from "../modules/dependency-walk";
import { initModules } from "../modules/initialisation";
import { exportsOf, isDefined, resolveAliases } from "../modules/registry";
import { fetchLate, fetchLost } from "./batch";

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
  const options: UseOptions = typeof callbacks === "function" ? { success: callbacks } : callbacks || {};
  const { success, error = onFailed, retry } = options;
  const requested = ((typeof ids === "string" ? ids.match(/[^,\s]+/g) : ids) || []).map(loader.getModule);
  if (!requested.length) return;
  const modules = resolveAliases(requested);
  const request = new loader.Loader.ComboLoader(step);
  let losses = 0;
  step();

  function step() {
    const unloaded = request.calculate(modules);
    const failed = unloaded.filter(hasFailed);
    if (failed.length) lose(failed);
    else if (unloaded.length) {
      request.use(unloaded);
      if (retry) whenLate(() => fetchLate(loader, unloaded));
    } else if (!initModules(loader, modules)) report("init", collectErrors(loader, modules));
    else if (success) success(...exportsOf(requested));
  }

  function lose(failed: ModuleRecord[]) {
    const canCome = retry && !failed.some(isDefined);
    const tryAgain = () => {
      fetchLost(loader, modules);
      step();
    };
    losses++;
    // On a bad line, a file that is lost once often arrives the second time. It may also have been lost long ago.
    // Others that wait for it still have to hear of that.
    if (canCome && losses === 1) return void Promise.resolve().then(tryAgain);
    report("load", failed);
    if (!canCome || retry === "once") return;
    // The first requests after a tunnel often fail: the next pause is a short one.
    whenLineMayBeBack(losses - 1, () => (losses = 1)).then(tryAgain);
  }

  function report(stage: "load" | "init", failed: ModuleRecord[]) {
    console.error(`rozadere: ${stage} the following modules error`);
    console.error(failed.map(({ id }) => id));
    if (error) error(...failed);
  }
}
