import { isObject } from "./objects";

/**
 * Takes out, at any depth, what services leave as null in lists: one such entry would cost all that reads them.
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
