import { readCookie } from "../../shared/cookies";
import { isPlainObject } from "../../shared/objects";

type Values = Record<string, any>;

export function endsWith(text: string, suffix: string) {
  return text.endsWith(suffix);
}

/** URI-decodes a text in which "+" stands for a space. */
export function decode(text: string) {
  return decodeURIComponent(text.replace(/\+/g, " "));
}

/** The page's own query. */
export function query() {
  return location.search.replace(/^\?+/, "");
}

/** Reads `a=1&a=2&b[]=3&c`: a key that comes again collects its values in a list. */
export function unparam(text: string, separator = "&", equals = "="): Values {
  const values: Values = {};
  if (typeof text !== "string") return values;
  for (const pair of text.split(separator)) {
    if (!pair) continue;
    const at = pair.indexOf(equals);
    const key = decodeSafely(at < 0 ? pair : pair.slice(0, at)).replace(/\[\]$/, "");
    const value = at < 0 ? undefined : decodeSafely(pair.slice(at + equals.length));
    values[key] = isOwn(values, key) ? [].concat(values[key], value as any) : value;
  }
  return values;
}

/** Writes an object as query text; plain objects in it as JSON, functions and empty lists not at all. */
export function param(values: Values, separator = "&", equals = "=", withBrackets = true) {
  const pairs: string[] = [];
  const add = (key: string, value: unknown, text = String(value)) => {
    const name = encodeURIComponent(key);
    pairs.push(value === undefined ? name : name + equals + encodeURIComponent(text));
  };
  for (const key of Object.keys(values)) {
    const value = values[key];
    if (Array.isArray(value)) {
      for (const item of value) if (isWritable(item)) add(key + (withBrackets ? "[]" : ""), item);
    } else if (isWritable(value)) add(key, value, isPlainObject(value) ? JSON.stringify(value) : undefined);
  }
  return pairs.join(separator);
}

/** A cookie's value, decoded; nothing when there is no such cookie. */
export function getCookie(name: string) {
  const value = readCookie(name);
  return value && decodeSafely(value);
}

const isOwn = (values: Values, key: string) => Object.hasOwn(values, key);

const isWritable = (value: unknown) => Object(value) !== value || isPlainObject(value);

/** Old pages and cookies are not always in UTF-8. */
function decodeSafely(text: string) {
  try {
    return decode(text);
  } catch {
    return text;
  }
}
