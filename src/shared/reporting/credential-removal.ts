// The one place that everything logged passes. It removes what opens a door, and never throws.
import { attempt } from "../guarded";
import { isObject, type UnknownRecord } from "../values/objects";
import { cleanText, mark } from "./clean-text";
import { finiteJson } from "./finite-json";
import { isSecret, isSecretField } from "./secret-names";

/** A text as it may be logged: the values of its secrets are empty. One without secrets stays as it is. */
export const withoutSecrets = (text: string) => attempt(() => cleanText(text)) ?? mark;

/** The same for any value that has a JSON form, as a copy. Undefined for others, and for what never ends. */
export const withoutSecretFields = (value: unknown): unknown =>
  attempt(() => JSON.parse(withoutSecrets(finiteJson(value)!)));

/** The field of a record as it may leave the page. */
export function cleanField<Value>(name: string, value: Value): Value | string;
export function cleanField(name: string, value: unknown) {
  if (isSecretField(name, value)) return "";
  if (typeof value === "string" || value instanceof Error) return withoutSecrets(String(value));
  return isObject(value) ? withoutSecretFields(value) : value;
}

/** The same as text, for those who write records as pairs. */
export const fieldText = (name: string, value: unknown) =>
  cleanField(name, attempt(() => String(value)) || "");

/** The URL of a call. Up to its query it may hold ids, but no secrets. */
export function cleanCallUrl(url: unknown) {
  const text = String(url);
  return text.includes("?") ? withoutSecrets(text) : text;
}

/** The last step before a record becomes text: a copy with the same names in the same order. */
export function cleanRecord<Fields extends object>(record: Fields) {
  const clean: UnknownRecord = {};
  // One that can't even be looked at is undefined.
  for (const [name, value] of Object.entries(record)) clean[name] = attempt(() => cleanField(name, value));
  return clean as Fields;
}

/** The same headers without those that identify the visitor. */
export function withoutSecretHeaders(headers: Record<string, string>) {
  const rest: Record<string, string> = {};
  for (const [name, value] of Object.entries(headers))
    if (!/cookie/i.test(name) && !isSecret(name, value)) rest[name] = value;
  return rest;
}

/**
 * The beginning of a script's own message, for scripts that are smaller than all of this: no quoted data, and of a URL
 * nothing but its scheme.
 */
export const withoutData = (text: string) => text.split(dataStart)[0]!;
const dataStart = /["{[?#=&]|\/\//;
