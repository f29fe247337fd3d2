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
import { fetchLate, fetchLost, findLost } from "./batch";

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
  /** What this request has found lost, and had asked for again. */
  const retried = new Set<ModuleRecord>();
  let pauses = 0;
  step();

  function step() {
    const unloaded = request.calculate(modules);
    const failed = unloaded.filter(hasFailed);
    if (failed.length) lose(failed);
    else if (unloaded.length) {
      request.use(unloaded);
      if (retry) watch(unloaded);
    } else if (!initModules(loader, modules)) report("init", collectErrors(loader, modules));
    else if (success) success(...exportsOf(requested));
  }

  /** Asks again for what is late. "Until there" goes on with that, since the second file may hang, too. */
  function watch(awaited: ModuleRecord[]) {
    const tries = awaited.map(({ retries }) => retries);
    whenLate(() => {
      // Another request may have asked for it meanwhile.
      const late = awaited.filter((module, index) => module.retries === tries[index]);
      fetchLate(loader, retry === "once" ? late.filter((module) => !retried.has(module)) : late);
      // Some other script may have defined what a request still expects from a hanging file.
      for (const module of awaited) module.flush();
      if (retry === "once" || request.awaited !== awaited) return;
      // The time after which a file is late was the first pause.
      pauses ||= 1;
      pause().then(() => request.awaited === awaited && watch(awaited));
    });
  }

  function lose(failed: ModuleRecord[]) {
    if (!retry || failed.some(isDefined)) return report("load", failed);
    const isSecondLoss = failed.some((module) => retried.has(module));
    for (const module of findLost(loader, modules)) retried.add(module);
    const tryAgain = () => {
      fetchLost(loader, modules);
      step();
    };
    // On a bad line, a file that is lost once often arrives the second time. It may also have been lost long ago.
    // Others that wait for it still have to hear of that.
    if (!isSecondLoss) return void Promise.resolve().then(tryAgain);
    report("load", failed);
    if (retry === "until there") pause().then(tryAgain);
  }

  /** Each is longer than the one before, until the line is back: the first requests after a tunnel often fail. */
  function pause() {
    return whenLineMayBeBack(++pauses, () => (pauses = 0));
  }

  function report(stage: "load" | "init", failed: ModuleRecord[]) {
    console.error(`rozadere: ${stage} the following modules error`);
    console.error(failed.map(({ id }) => id));
    if (error) error(...failed);
  }
}
