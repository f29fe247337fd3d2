import type { ModuleLoader } from "../../platform/contracts/loader";
import { withTimeout } from "../../shared/async/with-timeout";
import type { Foreign } from "../../shared/foreign";

export type Loader = Pick<ModuleLoader, "use" | "retry">;

/** What is still loading by then is requested again file by file, in case its combo hangs. */
export const retryAfterMs = 3000;
/** By then the page goes on without it. */
export const deadlineMs = 6000;

/**
 * Loads modules together, so that they share combos, but lets each succeed, fail or hang alone.
 * `onLate` is called when a module settles that the page had stopped waiting for.
 */
export function createModuleLoading(loader: Loader, onLate: () => void) {
  const exportsById = new Map<string, Foreign>();
  const requests = new Map<string, Promise<void>>();
  const pending = new Set<string>();
  const overdue = new Set<string>();

  /** Resolves to whether the module has loaded. */
  const use = (id: string) =>
    new Promise<boolean>((resolve) => {
      const success = (exports: Foreign) => {
        exportsById.set(id, exports);
        resolve(true);
      };
      loader.use([id], { success, error: () => resolve(false) });
    }).catch(() => false);

  async function track(id: string) {
    pending.add(id);
    const timer = setTimeout(() => loader.retry([id]), retryAfterMs);
    if (!(await use(id))) {
      // On a bad line a file that is lost once often arrives the second time.
      loader.retry([id]);
      await use(id);
    }
    clearTimeout(timer);
    pending.delete(id);
    if (overdue.delete(id)) onLate();
  }

  /** Resolves once each module has loaded or failed, however long that takes. */
  async function whenSettled(ids: string[]) {
    const fresh = ids.filter((id, at) => !requests.has(id) && ids.indexOf(id) === at);
    // This request starts the combos. Those for single modules then join it and fetch nothing.
    if (fresh.length > 1) loader.use(fresh);
    for (const id of fresh) requests.set(id, track(id));
    await Promise.all(ids.map((id) => requests.get(id)));
  }

  return {
    whenSettled,
    /** Like `whenSettled`, but only until the deadline; a module that has missed one is not awaited again. */
    load: (ids: string[]) =>
      withTimeout(whenSettled(ids.filter((id) => !overdue.has(id))), deadlineMs, () => {
        for (const id of ids) if (pending.has(id)) overdue.add(id);
      }),
    /** A module that has failed is not requested with every pass, but it is after this. */
    forgetFailures() {
      for (const id of requests.keys()) if (!pending.has(id) && !exportsById.has(id)) requests.delete(id);
    },
    isAnyOverdue: () => overdue.size > 0,
    exportsOf: (id: string): Foreign => exportsById.get(id),
  };
}

export type ModuleLoading = ReturnType<typeof createModuleLoading>;

/** What a module offers: its default export, or else the module itself. */
export const mainExport = (exports: Foreign): Foreign => exports?.default ?? exports;
