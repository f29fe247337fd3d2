import type { Store } from "./ability-context";

export interface ClearableStore extends Store {
  /** Forgets everything but the values at the given paths. */
  clear(kept: string[]): void;
}

/** One tree of plain values, reached by dotted paths. */
export function createStore(): ClearableStore {
  let tree: Record<string, any> = {};

  function get(path: string) {
    let value: any = tree;
    for (const key of path.split(".")) value = value?.[key];
    return value;
  }

  function set(path: string, value: unknown) {
    const keys = path.split(".");
    const last = keys.pop()!;
    let parent = tree;
    for (const key of keys) {
      const next = parent[key];
      parent = typeof next === "object" && next ? next : (parent[key] = {});
    }
    parent[last] = value;
  }

  return {
    get,
    set,
    clear(kept) {
      const values = kept.map((path) => [path, get(path)] as const);
      tree = {};
      for (const [path, value] of values) if (value !== undefined) set(path, value);
    },
  };
}
