/*
 * Puts operations on the layer and wraps them, both by dotted path. Before `_isInit` is set, `reg`
 * waits for "init" and `regProxy` for the later "inited", so that a wrapper finds the
 * implementations in place.
 */
import type { Hybrid, Implementations } from "./types";

/** Functions are objects too: an app's `share` gets the `type` that it lacks. */
const isObject = (value: unknown): value is Record<string, any> => Object(value) === value;

export function registry(orvq: Hybrid) {
  function _resolvePath(path: string, root: any = orvq, value?: unknown, keepExisting?: boolean) {
    const steps = path.split(".");
    // Without a value this only reads, and a missing step gives null or undefined instead of
    // throwing.
    if (value === undefined) return steps.reduce((at, step) => (at == null ? at : at[step]), root);
    const last = steps.pop()!;
    // Writing "audio.play" creates `audio` if need be, and replaces it if it is a plain value.
    for (const step of steps) root = root[step] = isObject(root[step]) ? root[step] : {};
    if (!keepExisting || root[last] == null) root[last] = value;
    return root[last];
  }

  return {
    _resolvePath,

    reg(path: string | ((orvq: Hybrid) => Implementations), factory?: (orvq: Hybrid) => unknown) {
      const apply = () => {
        let made: Implementations = {};
        if (typeof path === "function") made = path(orvq);
        else _resolvePath(path, made, factory!(orvq));
        addMissing(orvq, made);
      };
      if (orvq._isInit) apply();
      else orvq.event.add("init", apply);
    },

    regProxy(path: string, rewrite: (args: any[]) => any[]) {
      const apply = () => {
        const steps = path.split(".");
        const name = steps.pop()!;
        const holder = steps.length ? _resolvePath(steps.join(".")) : orvq;
        const original = holder?.[name];
        if (typeof original !== "function") return;
        let kept = `_ori_${name}`;
        // A second proxy of `share` finds `_ori_share` taken and keeps the first wrapper as
        // `_ori_share_`.
        while (kept in holder) kept += "_";
        holder[kept] = original;
        // The copied members include `isWaiting`, so a wrapped placeholder can still be replaced
        // by `addMissing`.
        holder[name] = Object.assign((...args: any[]) => original.apply(holder, rewrite(args)), original);
      };
      if (orvq._isInit) apply();
      else orvq.event.add("inited", apply);
    },
  };
}

/** What is there stays, unless it only waits for the real implementation. */
function addMissing(present: Record<string, any>, added: Implementations) {
  // Families such as `audio` are merged member by member, so an app may bring just some of them.
  for (const name in added) {
    const current = present[name];
    if (current == null || current.isWaiting) present[name] = added[name];
    else if (isObject(current) && isObject(added[name])) addMissing(current, added[name]);
  }
}
