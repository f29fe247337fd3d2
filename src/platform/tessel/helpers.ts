// The framework's language helpers.

import { unparam } from "../../shared/urls/unparam";
import { flatten } from "../../shared/values/arrays";
import { merge, mix } from "../../shared/values/mix";
import { asRecord, isObject, isPlainObject } from "../../shared/values/objects";
import { substitute } from "../../shared/values/substitute";
import { encodeText } from "../../shared/values/text-encoding";

const defaultBufferMs = 150;
/**
 * Shared by all prefixes and all frameworks made from this module: after "a1" comes "b2", never
 * "b1".
 */
let lastId = 0;

/** Ends early when the callback returns false. */
function each<Item>(items: ArrayLike<Item> | undefined, visit: (item: Item, index: number) => unknown): void;
function each<Item>(
  items: Record<string, Item> | undefined,
  visit: (item: Item, key: string) => unknown,
): void;
function each(items: unknown, visit: (item: never, key: never) => unknown) {
  const members = asRecord(items);
  const { length } = members;
  // A numeric `length` makes anything a list, even a plain object with such a member: 3 visits the
  // indexes 0, 1 and 2, holes included. Everything else is visited by its own keys.
  const keys =
    typeof length === "number" ? Array.from({ length }, (_, index) => index) : Object.keys(members);
  // `some` stops at the first true, so only an exact false ends the loop; undefined or 0 lets it
  // go on.
  keys.some((key) => Reflect.apply(visit, undefined, [members[key], key]) === false);
}

export const guid = (prefix = "") => `${prefix}${++lastId}`;

/** An array repeats its key; undefined leaves the key without "=". */
export function param(values: object) {
  const pair = (key: string, value: unknown) =>
    encodeText(key) + (value === undefined ? "" : `=${encodeText(value)}`);
  // `{ a: [1, 2], b: undefined }` becomes "a=1&a=2&b". An empty array adds nothing, not even its
  // key.
  return flatten(
    Object.entries(values).map(([key, value]) => flatten([value]).map((item) => pair(key, item))),
  ).join("&");
}

/** Creates nested objects below the object that it is called on; returns the innermost of the last name. */
export function namespace(this: object, ...names: string[]) {
  // On an object `x`, "a.b" returns `x.a.b`. Members that are already there are kept and extended,
  // but a falsy one such as 0 or null is replaced with an object.
  const create = (name: string) =>
    name.split(".").reduce((parent, part) => asRecord((parent[part] ||= {})), asRecord(this));
  return names.map(create).pop();
}

export const helpers = {
  each,
  mix,
  merge,
  substitute,
  param,
  unparam,
  guid,
  namespace,
  isObject: isPlainObject,
  isArray: Array.isArray,
  isFunction: (value: unknown): value is Function => typeof value === "function",
  isNumber: (value: unknown): value is number => typeof value === "number",
  isString: (value: unknown): value is string => typeof value === "string",
  // Values that are no objects count as empty too, so this is no test for being an object.
  isEmptyObject: (value: unknown) => !isObject(value) || !Object.keys(value).length,
  // Unlike `indexOf` below, this also finds NaN.
  inArray: (item: unknown, items: readonly unknown[]) => items.includes(item),
  indexOf: (item: unknown, items: readonly unknown[]) => items.indexOf(item),
  // Null and undefined give an empty string, not "null" or "undefined".
  trim: (text: unknown) => String(text ?? "").trim(),
  now: () => Date.now(),

  /** Adds members, or those of other classes, to a class's prototype. */
  augment(target: Function, ...sources: object[]) {
    for (const source of sources)
      mix(target.prototype, typeof source === "function" ? source.prototype : source);
    return target;
  },

  later(callback: () => void, delayMs = 0, isPeriodic = false) {
    const id = (isPeriodic ? setInterval : setTimeout)(callback, delayMs);
    // `clearTimeout` ends an interval as well, since browsers keep both kinds of timer under one
    // set of ids.
    return { id, cancel: () => clearTimeout(id) };
  },

  /** Debounces: the callback runs that long after the last call. */
  buffer<Args extends unknown[]>(callback: (...args: Args) => void, delayMs = defaultBufferMs) {
    // One timer serves all calls, and only the arguments of the last call arrive. With 150 ms,
    // calls at 0, 100 and 200 lead to one run at 350.
    let timer: ReturnType<typeof setTimeout>;
    const stop = () => clearTimeout(timer);
    const buffered = (...args: Args) => {
      stop();
      timer = setTimeout(() => callback(...args), delayMs);
    };
    // `stop` drops a run that is still pending; a later call starts the wait anew.
    return Object.assign(buffered, { stop });
  },
};
