import { hasOwn } from "../values/objects";
import { decodeSafely } from "./query";

/** Undefined for a key without "=". */
type QueryValue = string | undefined;
export type QueryValues = Record<string, QueryValue | QueryValue[]>;

/** Decodes as forms encode: "+" is a blank. A string with a broken escape comes back as it is. */
export function decodeFormValue(text: string) {
  const spaced = text.replace(/\+/g, " ");
  const decoded = decodeSafely(spaced);
  return decoded === spaced && text.includes("%") ? text : decoded;
}

/** A query string as the older pages read it: a key that repeats collects an array, one without "=" has no value. */
export function unparam(text: unknown, separator = "&", equals = "="): QueryValues {
  const values: QueryValues = {};
  if (typeof text !== "string" || !text) return values;
  for (const pair of text.split(separator)) {
    const at = pair.indexOf(equals);
    const key = at < 0 ? decodeFormValue(pair) : decodeFormValue(pair.slice(0, at)).replace(/\[\]$/, "");
    const value = at < 0 ? undefined : decodeFormValue(pair.slice(at + equals.length));
    if (key === "__proto__") continue;
    const before = values[key];
    if (!hasOwn(values, key)) values[key] = value;
    else if (Array.isArray(before)) before.push(value);
    else values[key] = [before, value];
  }
  return values;
}
