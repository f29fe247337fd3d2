import { readCookie } from "../../shared/cookies";
import { attempt } from "../../shared/guarded";
import type { QueryValues } from "../../shared/urls/unparam";
import { hasOwn, isObject, isPlainObject } from "../../shared/values/objects";

export function endsWith(string: string, suffix: string) {
  return string.endsWith(suffix);
}

/** URI-decodes a string in which "+" stands for a space. */
export function decode(encoded: string) {
  return decodeURIComponent(encoded.replace(/\+/g, " "));
}

/** The page's own query string. */
export function query() {
  return location.search.replace(/^\?+/, "");
}

/** Parses `a=1&a=2&b[]=3&c`: a key that occurs again collects its values in an array. */
export function unparam(queryString: unknown, separator = "&", equals = "=") {
  const values: QueryValues = {};
  if (typeof queryString !== "string") return values;
  for (const pair of queryString.split(separator)) {
    if (!pair) continue;
    const at = pair.indexOf(equals);
    const key = decodeIfValid(at < 0 ? pair : pair.slice(0, at)).replace(/\[\]$/, "");
    const value = at < 0 ? undefined : decodeIfValid(pair.slice(at + equals.length));
    const earlier = values[key];
    if (!hasOwn(values, key)) values[key] = value;
    else if (Array.isArray(earlier)) earlier.push(value);
    else values[key] = [earlier, value];
  }
  return values;
}

/** Writes an object as a query string: plain objects in it as JSON, functions and empty arrays not at all. */
export function param(values: object, separator = "&", equals = "=", withBrackets = true) {
  const pairs: string[] = [];
  const add = (key: string, value: unknown) => {
    const name = encodeURIComponent(key);
    pairs.push(value === undefined ? name : name + equals + encodeURIComponent(String(value)));
  };
  for (const [key, value] of Object.entries(values)) {
    if (Array.isArray(value)) {
      for (const item of value) if (isWritable(item)) add(key + (withBrackets ? "[]" : ""), item);
    } else if (isWritable(value)) add(key, isPlainObject(value) ? JSON.stringify(value) : value);
  }
  return pairs.join(separator);
}

/** A cookie's value, decoded; undefined when there is no such cookie. */
export function getCookie(name: string) {
  const value = readCookie(name);
  return value && decodeIfValid(value);
}

const isWritable = (value: unknown) =>
  isPlainObject(value) || (!isObject(value) && typeof value !== "function");

/** Old pages and cookies are not always in UTF-8. */
const decodeIfValid = (encoded: string) => attempt(() => decode(encoded)) ?? encoded;
