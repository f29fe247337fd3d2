// The one place that everything logged passes. It removes what opens a door, bounds its own work, and never throws.
import { attempt } from "../guarded";
import { decodeSafely } from "../urls/query";
import { isObject, type UnknownRecord } from "../values/objects";
import { encodeText } from "../values/text-encoding";
import { finiteJson } from "./finite-json";
import { isSecret, isSecretField } from "./secret-names";
import { mayHoldSecret, secretPatterns } from "./secret-patterns";

/** More than any collector takes. */
const maxTextLength = 500_000;
/** URLs in URLs, JSON in JSON. */
const maxEncodings = 8;

/** Stands for what can't be looked into. */
const mark = "***";

/**
 * A text as it may be logged: a URL, query, body, response, message or markup. The values of passwords, tokens,
 * tickets and the like are empty, also where one form is nested in another. Any other text stays as it is.
 */
export const withoutSecrets = (text: string) =>
  attempt(() => cleanText(text.slice(0, maxTextLength), 0)) ?? mark;

/** The same for any value that has a JSON form, as a copy. Undefined for others, and for what never ends. */
export const withoutSecretFields = (value: unknown): unknown =>
  attempt(() => JSON.parse(cleanJson(finiteJson(value)!, 0)));

/**
 * A record's field as text, for those who write records as pairs. What the fields of a record are called is our
 * choice: `code` and `sid` stay.
 */
export const fieldText = (name: string, value: unknown) =>
  isSecretField(name) ? "" : withoutSecrets(attempt(() => String(value)) ?? "");

/** A record as it may leave the page, for those who write it as JSON or hand it on. */
export function cleanRecord<Fields extends object>(record: Fields) {
  const clean: UnknownRecord = {};
  for (const [name, value] of Object.entries(record)) {
    const isText = typeof value === "string" || value instanceof Error || isSecretField(name);
    if (isText) clean[name] = fieldText(name, value);
    else clean[name] = isObject(value) ? withoutSecretFields(value) : value;
  }
  return clean as Fields;
}

/** The same headers without those that identify the visitor. */
export function withoutSecretHeaders(headers: Record<string, string>) {
  const rest: Record<string, string> = {};
  for (const [name, value] of Object.entries(headers)) if (!isSecret(name, value)) rest[name] = value;
  return rest;
}

function cleanText(text: string, encodings: number): string {
  if (!mayHoldSecret.test(text)) return text;
  if (encodings > maxEncodings) return mark;
  if (/^\s*[[{"]/.test(text)) {
    const json = attempt(() => cleanJson(text, encodings));
    if (json !== undefined) return json;
  }
  let clean = cleanJsonWithin(text, encodings);
  // The values of a form may hold anything but "&".
  if (/^[^\s=?#:/&"'<]+=/.test(text)) {
    clean = clean.replace(/(^|&)([^=&]*)=([^&]*)/g, (pair, before: string, name: string, value: string) =>
      isSecret(decodeSafely(name), value, true) ? `${before}${name}=` : pair,
    );
  }
  clean = clean.replace(/<(?:input|meta)\b(?:[^">]|"[^"]*"){0,999}>/gi, cleanTag);
  for (const [pattern, rest] of secretPatterns) clean = clean.replace(pattern, rest);
  return isEncoded.test(clean)
    ? clean.replace(/[^\s&=?#"'<>]+/g, (part) => cleanEncoded(part, encodings))
    : clean;
}

/** Messages quote JSON. */
function cleanJsonWithin(text: string, encodings: number) {
  const start = text.indexOf('{"');
  const end = text.lastIndexOf("}") + 1;
  const json = start >= 0 && attempt(() => cleanJson(text.slice(start, end), encodings));
  return json ? text.slice(0, start) + json + text.slice(end) : text;
}

/** Fields for secrets, and metas that hold one. */
function cleanTag(tag: string) {
  const empty = tag.replace(/(\s(?:value|content)=)("[^"]*"|'[^']*'|[^\s>]*)/gi, '$1""');
  const words = empty.match(/[\w.:[\]-]+/g) ?? [];
  return words.some((word) => isSecret(word, word, true)) ? empty : tag;
}

/** It has a ":" or "=". */
const isEncoded = /%(?:25)*3[ad]/i;

function cleanEncoded(part: string, encodings: number) {
  if (!isEncoded.test(part)) return part;
  const spaced = part.replace(/\+/g, " ");
  // One that was cut ends in a broken escape.
  const plain =
    attempt(() => decodeURIComponent(spaced)) ?? spaced.replace(/%[2-7][\da-f]/gi, decodeURIComponent);
  const clean = cleanText(plain, encodings + 1);
  return clean === plain ? part : encodeText(clean);
}

/** Members keep their values' types, except for secrets. Only a text that holds one is written anew. */
function cleanJson(text: string, encodings: number) {
  let isChanged = false;
  const clean = JSON.stringify(JSON.parse(text), function (this: UnknownRecord, name, value: unknown) {
    let safe = value;
    if (isSecret(name, value) || isSecret(labelOf(this, name), value)) safe = "";
    else if (typeof value === "string") safe = cleanText(value, encodings + 1);
    isChanged ||= safe !== value;
    return safe;
  });
  return isChanged ? clean : text;
}

/** Headers also come as `["Authorization", "…"]` and `{ "name": "Authorization", "value": "…" }`. */
function labelOf(holder: UnknownRecord, name: string) {
  const label = name === "value" ? (holder.name ?? holder.key) : name === "1" && !(2 in holder) && holder[0];
  return typeof label === "string" && /^[\w.-]+$/.test(label) ? label : "";
}
