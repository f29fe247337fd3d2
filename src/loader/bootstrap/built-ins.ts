import { SmallSet } from "./set";

/** Brings language built-ins to a page whose browser lacks them; what is there stays as it is. */
export function completeLanguage(page: any) {
  provide(page, { Set: SmallSet, globalThis: page });

  provide(page.Object, {
    fromEntries(entries: Iterable<[string, unknown]>) {
      const object: Record<string, unknown> = {};
      for (const [key, value] of entries) object[key] = value;
      return object;
    },
  });

  provide(page.Array.prototype, {
    flat(this: unknown[], depth = 1): unknown[] {
      const all: unknown[] = [];
      for (const item of this) {
        if (Array.isArray(item) && depth > 0) all.push(...item.flat(depth - 1));
        else all.push(item);
      }
      return all;
    },
    flatMap(
      this: unknown[],
      callback: (item: unknown, index: number, list: unknown[]) => unknown,
      self?: unknown,
    ) {
      return this.map(callback, self).flat();
    },
  });

  provide(page.Promise.prototype, {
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

function provide(owner: object, missing: Record<string, unknown>) {
  for (const name of Object.keys(missing)) {
    if (name in owner) continue;
    Object.defineProperty(owner, name, { value: missing[name], configurable: true, writable: true });
  }
}

completeLanguage(window);
