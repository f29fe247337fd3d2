import { asRecord, isPlainObject, type UnknownRecord } from "../../shared/values/objects";

/**
 * `{ a: { b: 1 } }` as `{ "a.b": 1 }`, so that a store can index it. Arrays, empty objects and whatever lies
 * `maxDepth` keys deep stay whole; 0 is no limit.
 */
export function flattenObject(value: unknown, prefix?: string, maxDepth = 3) {
  const flat: UnknownRecord = {};
  const walk = (object: UnknownRecord, keys: string[], ancestors: unknown[]) => {
    for (const [key, entry] of Object.entries(object)) {
      const path = [...keys, key];
      const mayDescend = (maxDepth <= 0 || path.length < maxDepth) && !ancestors.includes(entry);
      if (mayDescend && isPlainObject(entry) && Object.keys(entry).length)
        walk(entry, path, [...ancestors, entry]);
      else flat[(prefix ? [prefix, ...path] : path).join(".")] = entry;
    }
  };
  walk(asRecord(value), [], [value]);
  return flat;
}
