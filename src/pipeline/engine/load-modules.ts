import type { ModuleLoader } from "../../platform/contracts/loader";
import { delay, withTimeout } from "../../shared/async/with-timeout";
import type { Foreign } from "../../shared/foreign";

export type Loader = Pick<ModuleLoader, "use">;

/** By then the page goes on without it. */
export const deadlineMs = 6000;
/** Once the page has enough code to go on, what belongs with it gets this long to come too. */
export const gatherMs = 400;

export interface Wait {
  limitMs?: number;
  /** Is it worth going on with the modules that are there? By default all have to settle. */
  isEnough?(loadedIds: string[]): boolean;
  /** Ends the wait while none of the modules has loaded. They are still counted on. */
  interruption?: Promise<unknown>;
  /**
   * What became of a module that the wait has ended without: called when the page gives it up, again when it has
   * loaded or failed after all, and when one that had failed has come.
   */
  onLate?(id: string): void;
}

/**
 * Loads modules together, so that they share combos, but lets each succeed, fail or hang alone. `onFound` hears of those
 * that have come after all.
 */
export function createModuleLoading(loader: Loader, onFound: (id: string) => void) {
  const exportsById = new Map<string, Foreign>();
  const requests = new Map<string, Promise<void>>();
  const pending = new Set<string>();
  /** Pending modules that a wait has ended without, and whom that concerns. No further wait includes them. */
  const missed = new Map<string, Set<NonNullable<Wait["onLate"]>>>();
  /** Pending modules that the page no longer counts on. */
  const overdue = new Set<string>();
  /** The loader asks for these until they are there, and whom that concerns. */
  const lost = new Map<string, Set<NonNullable<Wait["onLate"]>>>();

  /** Resolves once the module has loaded or failed. */
  const use = (id: string) =>
    new Promise<void>((resolve) => {
      const success = (exports: Foreign) => {
        exportsById.set(id, exports);
        resolve();
        const concerned = lost.get(id);
        if (!lost.delete(id)) return;
        onFound(id);
        for (const onLate of concerned ?? []) if (!missed.get(id)?.has(onLate)) onLate(id);
      };
      const error = () => {
        lost.set(id, new Set([...(lost.get(id) ?? []), ...(missed.get(id) ?? [])]));
        resolve();
      };
      loader.use([id], { success, error, retry: lost.has(id) ? "once" : "until there" });
    }).catch(() => {});

  async function track(id: string) {
    pending.add(id);
    const deadlineTimer = setTimeout(() => {
      overdue.add(id);
      for (const onLate of missed.get(id) ?? []) onLate(id);
    }, deadlineMs);
    await use(id);
    clearTimeout(deadlineTimer);
    pending.delete(id);
    overdue.delete(id);
    const concerned = missed.get(id) ?? [];
    missed.delete(id);
    for (const onLate of concerned) onLate(id);
  }

  /** Resolves once each module has loaded or failed, however long that takes. */
  async function whenSettled(ids: string[]) {
    const fresh = ids.filter((id, at) => !requests.has(id) && ids.indexOf(id) === at);
    // This request starts the combos. Those for single modules then join it and fetch nothing.
    if (fresh.length > 1) loader.use(fresh);
    for (const id of fresh) requests.set(id, track(id));
    await Promise.all(ids.map((id) => requests.get(id)));
  }

  /** Like `whenSettled`, but only for as long as the page can afford. */
  async function load(ids: string[], { limitMs = deadlineMs, isEnough, interruption, onLate }: Wait = {}) {
    const awaited = ids.filter((id) => !missed.has(id));
    const settled = whenSettled(awaited);
    const enough = new Promise<void>((resolve) => {
      const check = () => isEnough?.(ids.filter((id) => exportsById.has(id))) && resolve();
      check();
      for (const id of awaited) requests.get(id)?.then(check);
    });
    let isInterrupted = false;
    const interrupted = new Promise<void>((resolve) => {
      interruption?.then(() => {
        isInterrupted = !ids.some((id) => exportsById.has(id));
        if (isInterrupted) resolve();
      });
    });
    await withTimeout(
      Promise.race([settled, enough.then(() => delay(gatherMs)), interrupted]),
      limitMs,
      () => {},
    );
    if (isInterrupted) return;
    for (const id of ids) {
      if (pending.has(id) && !missed.has(id)) missed.set(id, new Set());
      if (onLate) (missed.get(id) ?? lost.get(id))?.add(onLate);
    }
  }

  return {
    whenSettled,
    load,
    /** A module that has failed is not requested with every pass, but it is after this. */
    forgetFailures() {
      for (const id of lost.keys()) if (!pending.has(id)) requests.delete(id);
    },
    /** May the module still come in time? */
    isUnderWay: (id: string) => pending.has(id) && !overdue.has(id),
    /** Has the page gone on without code that may still arrive? */
    isAnyMissed: () => Array.from(missed.values()).some(({ size }) => size),
    exportsOf: (id: string): Foreign => exportsById.get(id),
  };
}

export type ModuleLoading = ReturnType<typeof createModuleLoading>;

/** What a module offers: its default export, or else the module itself. */
export const mainExport = (exports: Foreign): Foreign => exports?.default ?? exports;
