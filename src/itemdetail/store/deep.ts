import { isObject, isPlainObject } from "../../shared/values/objects";

/** Deep for arrays and plain objects; other objects are equal when their classes are. */
export function isEqual(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (!isObject(a) || !isObject(b) || a.constructor !== b.constructor) return false;
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((element, index) => isEqual(element, b[index]));
  }
  if (!isPlainObject(a)) return true;
  const keys = Object.keys(a);
  return keys.length === Object.keys(b).length && keys.every((key) => isEqual(a[key], b[key]));
}

/** Copies objects at every depth. An array is copied too, but shares its elements. */
export function clone<Value>(value: Value): Value;
export function clone(value: unknown) {
  if (Array.isArray(value)) return value.slice();
  if (!isObject(value)) return value;
  const copy: Record<string, unknown> = {};
  for (const key in value) if (key !== "__proto__") copy[key] = clone(value[key]);
  return copy;
}
