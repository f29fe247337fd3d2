/*
 * Drives a request for modules in rounds. `use` turns ids into module records and starts `round`,
 * which `ComboLoader` is given to run again after a fetch. A round ends by fetching what is
 * absent, by handing over the values, or by reporting failures.
 */
import { calculate, collectErrors } from "./dependency-walk";
import { hasFailed, initModules } from "./initialisation";
import { type Module, standIns, valuesOf } from "./module-record";
import { ComboLoader } from "./page-request";
import { createModules } from "./registry";

type Success = (...values: any[]) => void;
type Failure = (...modules: Module[]) => void;
interface Callbacks {
  success?: Success;
  error?: Failure;
}

/**
 * Hands the values of modules to `success`, once they and all that they depend on are there. Each round fetches
 * what the definitions of the round before have revealed.
 */
export function use(ids: string | string[], callbacks?: Success | Callbacks, failure?: Failure) {
  const { success, error = failure }: Callbacks =
    typeof callbacks === "function" ? { success: callbacks } : Object(callbacks);
  const wanted = (typeof ids === "string" ? ids.match(/[^,\s]+/g) : ids) || [];
  // With no ids, neither callback is called.
  if (!wanted.length) return;
  const modules = createModules(wanted);
  const carriers = standIns(modules);
  const request = ComboLoader(round);
  round();

  function round() {
    const absent = calculate(carriers);
    // One failed module ends the request before anything else is fetched; absent modules that
    // haven't failed are left for a later request.
    let failed = absent.filter(hasFailed);
    let stage = "load";
    if (!failed.length) {
      if (absent.length) return request.use(absent);
      if (initModules(carriers)) {
        if (success) success(...valuesOf(modules));
        return;
      }
      failed = collectErrors(carriers);
      stage = "init";
    }
    console.error(`rozadere: ${stage} the following modules error`);
    console.error(failed.map(({ id }) => id));
    if (error) error(...failed);
  }
}
