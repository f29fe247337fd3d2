import { isObject, type UnknownRecord, valueAt } from "../../shared/values/objects";
import type { Store } from "./ability-context";

interface ClearableStore extends Store {
  /** Forgets everything but the values at the given paths. */
  clear(except: string[]): void;
}

/** One tree of plain values, reached by dotted paths of own keys. */
export function createStore(): ClearableStore {
  let tree: UnknownRecord = {};

  const get = (path: string) => valueAt(tree, ...path.split("."));

  function set(path: string, value: unknown) {
    const keys = path.split(".");
    const last = keys.pop()!;
    let parent = tree;
    for (const key of keys) {
      const child = valueAt(parent, key);
      parent = isObject(child) ? child : (parent[key] = {});
    }
    parent[last] = value;
  }

  return {
    // What a path holds, the typed `set` has put there.
    get: get as Store["get"],
    set,
    clear(except) {
      const values = except.map((path) => [path, get(path)] as const);
      tree = {};
      for (const [path, value] of values) if (value !== undefined) set(path, value);
    },
  };
}
