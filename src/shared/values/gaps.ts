// What services leave as null.
import { isObject, type UnknownRecord } from "./objects";

/**
 * Takes out, at any depth, the entries of lists that are null: one such entry would cost all that reads them.
 * Where places count in lists of plain values, only lists of objects are closed.
 */
export function closeGaps(value: unknown, { onlyOfObjects = false } = {}) {
  if (!isObject(value)) return;
  if (Array.isArray(value) && value.includes(null)) {
    const entries = value.filter((entry) => entry !== null);
    if (!onlyOfObjects || entries.every(isObject)) value.splice(0, value.length, ...entries);
  }
  for (const part of Object.values(value)) closeGaps(part, { onlyOfObjects });
}

/** A copy without the fields that are null: laid over another record, they would hide what that one says. */
export function withoutNulls<Fields extends object>(record: Fields | undefined) {
  const said: UnknownRecord = { ...record };
  for (const name of Object.keys(said)) if (said[name] === null) delete said[name];
  return said as Partial<Fields>;
}
