import type {
  ModuleLoader,
  ModuleRecord,
  OnFailed,
  UseCallbacks,
  UseOptions,
} from "../../../platform/contracts/loader";
import { whenLate } from "../../../platform/modules/late-files";
import { whenLineMayBeBack } from "../../../shared/async/line-return";
import { collectErrors, findUnloaded, hasFailed } from "../modules/dependency-walk";
import { initModules } from "../modules/initialisation";
import { exportsOf, isDefined, resolveAliases } from "../modules/registry";
import { LOADING } from "../modules/status";
import { fetchAgain } from "./batch";

/**
 * What is late twice has to wait like what has failed so many times: where everything is slow, a third file would only
 * be in the way.
 */
const triesIfLate = 3;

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
  let losses = 0;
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

  /** Asks again for what is late: one file of a combo may hang, and holds up the others. The next one may hang, too. */
  function watch(awaited: ModuleRecord[], tries = triesIfLate) {
    const batches = awaited.map(({ batch }) => batch);
    whenLate(() => {
      if (request.awaited !== awaited) return;
      // Another request may have asked for it meanwhile.
      fetchAgain(
        loader,
        awaited.filter(({ status, batch }, index) => status === LOADING && batch === batches[index]),
      );
      // Some other script may have defined what this request still expects from a hanging file.
      for (const module of awaited) module.flush();
      if (retry === "until there")
        whenLineMayBeBack(tries++, () => (tries = triesIfLate)).then(() => watch(awaited, tries));
    });
  }

  function findLost() {
    const unloaded = findUnloaded(loader, modules, () => true);
    return unloaded.filter((module) => hasFailed(module) && !isDefined(module));
  }

  function lose(failed: ModuleRecord[]) {
    const canCome = retry && !failed.some(isDefined);
    const isFirstLoss = !failed.some((module) => retried.has(module));
    for (const module of findLost()) retried.add(module);
    const tryAgain = () => {
      fetchAgain(loader, findLost());
      step();
    };
    // On a bad line, a file that is lost once often arrives the second time. It may also have been lost long ago.
    // Others that wait for it still have to hear of that.
    if (canCome && isFirstLoss) return void Promise.resolve().then(tryAgain);
    report("load", failed);
    if (!canCome || retry === "once") return;
    // The first requests after a tunnel often fail: the next pause is a short one.
    whenLineMayBeBack(++losses, () => (losses = 0)).then(tryAgain);
  }

  function report(stage: "load" | "init", failed: ModuleRecord[]) {
    console.error(`rozadere: ${stage} the following modules error`);
    console.error(failed.map(({ id }) => id));
    if (error) error(...failed);
  }
}
