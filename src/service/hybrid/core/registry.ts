import type { Hybrid } from "../../../platform/contracts/hybrid";
import { isObject, type UnknownRecord } from "../../../shared/values/objects";

/** Functions have members too: an app's `share` gets the `type` that it lacks. */
const hasMembers = (value: unknown): value is UnknownRecord => isObject(value) || typeof value === "function";

/** The first missing step's value ends the path. */
const memberOf = (holder: unknown, name: string) =>
  holder == null ? holder : hasMembers(holder) ? holder[name] : undefined;

function splitPath(path: string) {
  const steps = path.split(".");
  return { steps, name: steps.pop() ?? "" };
}

export function registry(orvq: Hybrid) {
  function _resolvePath(path: string, root: unknown = orvq, value?: unknown, keepExisting?: boolean) {
    if (value === undefined) return path.split(".").reduce(memberOf, root);
    if (!hasMembers(root)) return undefined;
    const { steps, name } = splitPath(path);
    let holder = root;
    for (const step of steps) {
      const next = holder[step];
      holder = holder[step] = hasMembers(next) ? next : {};
    }
    if (!keepExisting || holder[name] == null) holder[name] = value;
    return holder[name];
  }

  return {
    _resolvePath,

    reg(path: string | ((orvq: Hybrid) => unknown), factory?: (orvq: Hybrid) => unknown) {
      const apply = () => {
        const implementations = typeof path === "function" ? path(orvq) : {};
        if (typeof path === "string") _resolvePath(path, implementations, factory?.(orvq));
        addMissing(orvq, implementations);
      };
      if (orvq._isInit) apply();
      else orvq.event.add("init", apply);
    },

    regProxy(path: string, rewrite: (args: unknown[]) => unknown[]) {
      const apply = () => {
        const { steps, name } = splitPath(path);
        const holder = steps.reduce<unknown>(memberOf, orvq);
        if (!hasMembers(holder)) return;
        const original = holder[name];
        if (typeof original !== "function") return;
        let backupName = `_ori_${name}`;
        while (backupName in holder) backupName += "_";
        holder[backupName] = original;
        holder[name] = Object.assign((...args: unknown[]) => original.apply(holder, rewrite(args)), original);
      };
      if (orvq._isInit) apply();
      else orvq.event.add("inited", apply);
    },
  };
}

/** What is there stays, unless it is a stub. */
function addMissing(target: unknown, added: unknown) {
  if (!hasMembers(target) || !hasMembers(added)) return;
  for (const name in added) {
    const current = target[name];
    if (current == null || memberOf(current, "isStub")) target[name] = added[name];
    else addMissing(current, added[name]);
  }
}
