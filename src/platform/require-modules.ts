import { withTimeout } from "../shared/async/with-timeout";
import { globalScope } from "../shared/runtime";

const timeoutMs = 10_000;

/**
 * The exports of a module, loaded through the page's loader; the caller vouches for their type. Rejects when it
 * fails or hangs, or the page has no loader. Modules `alongside` come in the same request, and may fail or hang.
 */
export function requireModule<Exports>(id: string, alongside: string[] = []): Promise<Exports> {
  const load = (ids: string[]) =>
    new Promise<Exports>((resolve, reject) => {
      const error = () => reject(new Error(`module not loaded: ${id}`));
      if (globalScope.require) globalScope.require(ids, { success: resolve, error, retry: "once" });
      else error();
    });
  // This starts the common request, which the one for the module alone then joins.
  if (alongside.length) load([id, ...alongside]).catch(() => {});
  return withTimeout(load([id]), timeoutMs, () => Promise.reject(new Error(`module timed out: ${id}`)));
}

/** The same for a module's default export; a module without one is its own. */
export async function requireDefault<Value extends object>(id: string, alongside?: string[]) {
  const exports = await requireModule<Value & { default?: Value }>(id, alongside);
  return exports.default ?? exports;
}
