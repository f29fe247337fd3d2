// Looking into data from outside.

export type UnknownRecord = Record<string, unknown>;

/** True for whatever has members to read, arrays included; not for null or functions. */
export const isObject = (value: unknown): value is UnknownRecord =>
  typeof value === "object" && value !== null;

/** True for a plain object only: not for an array, a date or an element. */
export const isPlainObject = (value: unknown): value is UnknownRecord =>
  Object.prototype.toString.call(value) === "[object Object]";

/** The value if it is an object, else an empty one. */
export const asRecord = (value: unknown): UnknownRecord => (isObject(value) ? value : {});

/** A shallow copy, so that a caller can use its object again; empty for anything but an object. */
export const copyOf = (value: unknown): UnknownRecord => ({ ...asRecord(value) });

/** The value if it is an array, else an empty one. */
export const asArray = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/** The value if it is a string, a number as a string, else "". */
export const asString = (value: unknown) =>
  typeof value === "string" || typeof value === "number" ? String(value) : "";

export const hasOwn = (object: object, key: PropertyKey) =>
  // biome-ignore lint/suspicious/noPrototypeBuiltins: Object.hasOwn is newer than the phones we serve
  Object.prototype.hasOwnProperty.call(object, key);

/** What lies at the end of a path of own keys; undefined where the path breaks off. */
export function valueAt(root: unknown, ...path: (string | number)[]): unknown {
  return path.reduce((value, key) => (isObject(value) && hasOwn(value, key) ? value[key] : undefined), root);
}
