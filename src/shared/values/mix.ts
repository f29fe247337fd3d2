import { asRecord, hasOwn, isObject, isPlainObject, type UnknownRecord } from "./objects";

/** The keys to copy, or a function that gives the value to store; undefined stores nothing. */
type Whitelist = string[] | ((key: string, value: unknown) => unknown);

interface MixOptions {
  /** Default: true. */
  overwrite?: boolean;
  whitelist?: Whitelist;
  deep?: boolean;
}

/** Copies the source's members into the target, as the older pages' toolkits do: undefined overwrites nothing. */
export function mix<Target extends object, Source>(
  target: Target,
  source: Source,
  overwrite?: boolean | MixOptions,
  whitelist?: Whitelist,
  deep?: boolean,
) {
  const options = isObject(overwrite) ? overwrite : { overwrite, whitelist, deep };
  if (target && source) mixInto(target, source, options, new Map());
  return target as Target & Source;
}

/** All arguments mixed into a new object; later ones win. */
export const merge = (...sources: unknown[]) =>
  sources.reduce<UnknownRecord>((all, source) => mix(all, source), {});

/** `copies` holds the target of each source that has been entered, so that a cycle ends. */
function mixInto(into: object, source: object, options: MixOptions, copies: Map<unknown, object>) {
  const { overwrite = true, whitelist, deep } = options;
  // Functions are mixed into as well.
  const target = into as UnknownRecord;
  copies.set(source, target);
  for (const [key, offered] of Object.entries(source)) {
    const mayStore = overwrite || !(key in target);
    if (key === "__proto__" || (!mayStore && !deep)) continue;
    const present = target[key];
    if (present === offered) {
      if (present === undefined) target[key] = undefined;
      continue;
    }
    const value: unknown = Array.isArray(whitelist)
      ? whitelist.includes(key)
        ? offered
        : undefined
      : whitelist
        ? whitelist.call(source, key, offered)
        : offered;
    if (deep && (Array.isArray(value) || isPlainObject(value))) {
      const copy = copies.get(value);
      const fresh = Array.isArray(value) ? [] : {};
      target[key] = copy || (hasOwn(target, key) && isObject(present) ? present : fresh);
      if (!copy) mixInto(asRecord(target[key]), value, options, copies);
    } else if (value !== undefined && mayStore) target[key] = value;
  }
}
