/*
 * Defines built-ins on the globals of the page that is passed in, which may be an iframe's and not
 * those of the realm this module runs in. Each group goes through `provide`, which skips names
 * that are already there; both array methods rest on the recursive `flat`.
 */
import { SmallSet } from "./set";

/** Adds the built-ins that a page's browser lacks; those that it has stay as they are. */
export function installPolyfills(page: Pick<typeof globalThis, "Object" | "Array" | "Promise">) {
  provide(page, { Set: SmallSet, globalThis: page });

  provide(page.Object, {
    fromEntries(entries: Iterable<[string, unknown]>) {
      const object: Record<string, unknown> = {};
      for (const [key, value] of entries) object[key] = value;
      return object;
    },
  });

  provide(page.Array.prototype, {
    flat(this: unknown[], depth = 1) {
      return flat(this, depth);
    },
    flatMap(
      this: unknown[],
      callback: (item: unknown, index: number, array: unknown[]) => unknown,
      self?: unknown,
    ) {
      return flat(this.map(callback, self), 1);
    },
  });

  provide(page.Promise.prototype, {
    // The callback is awaited before the outcome passes on, and its result is dropped. If it
    // throws or rejects, that error replaces the outcome.
    finally(this: Promise<unknown>, callback: () => unknown) {
      return this.then(
        async (value) => {
          await callback();
          return value;
        },
        async (reason) => {
          await callback();
          throw reason;
        },
      );
    },
  });

  provide(page.Promise, {
    allSettled: (promises: Iterable<unknown>) =>
      Promise.all(
        [...promises].map((promise) =>
          Promise.resolve(promise).then(
            (value) => ({ status: "fulfilled", value }),
            (reason) => ({ status: "rejected", reason }),
          ),
        ),
      ),
  });
}

/**
 * Each level of nesting uses up one of `depth`: with 1, [1, [2, [3]]] becomes [1, 2, [3]].
 */
function flat(array: unknown[], depth: number) {
  const items: unknown[] = [];
  for (const item of array) {
    if (Array.isArray(item) && depth > 0) items.push(...flat(item, depth - 1));
    else items.push(item);
  }
  return items;
}

function provide(owner: object, missing: Record<string, unknown>) {
  for (const name of Object.keys(missing)) {
    if (name in owner) continue;
    // Not enumerable, so `for...in` over an array doesn't come upon `flat`.
    Object.defineProperty(owner, name, { value: missing[name], configurable: true, writable: true });
  }
}
