// The one place that everything logged passes. It removes what opens a door, bounds its own work, and never throws.
import { attempt } from "../guarded";
import { isObject, type UnknownRecord } from "../values/objects";
import { encodeText } from "../values/text-encoding";
import { finiteJson } from "./finite-json";
import { certainNames, index, isSecret, isSecretMember, quote, secretNames } from "./secret-names";

/** More than any collector takes. */
const maxTextLength = 500_000;
/** URLs in URLs. */
const maxEncodings = 8;

/** Stands for what can't be looked into. */
const mark = "***";

/**
 * A text as it may be logged: a URL, query, body, response, message or markup. The values of passwords, tokens,
 * tickets and the like are empty, also where one form is nested in another. Any other text stays as it is.
 */
export const withoutSecrets = (text: string) =>
  attempt(() => cleanText(text.slice(0, maxTextLength), maxEncodings)) ?? mark;

/** The same for any value that has a JSON form, as a copy. Undefined for others, and for what never ends. */
export const withoutSecretFields = (value: unknown): unknown =>
  attempt(() => JSON.parse(finiteJson(value, undefined, cleanMember)!));

function cleanMember(member: unknown, name: string, holder: UnknownRecord) {
  if (isSecretMember(member, name, holder)) return "";
  return typeof member === "string" ? withoutSecrets(member) : member;
}

/**
 * The field of a record as it may leave the page. What the fields of a record are called is our choice: `code` and
 * `sid` stay.
 */
export function cleanField<Value>(name: string, value: Value): Value | string;
export function cleanField(name: string, value: unknown) {
  if (!/sess/i.test(name) && isSecret(name)) return "";
  if (typeof value === "string" || value instanceof Error) return withoutSecrets(String(value));
  return isObject(value) ? withoutSecretFields(value) : value;
}

/** The same as text, for those who write records as pairs. */
export const fieldText = (name: string, value: unknown) =>
  cleanField(name, attempt(() => String(value)) || "");

/** The last step before a record becomes text: a copy with the same names in the same order. */
export function cleanRecord<Fields extends object>(record: Fields) {
  const clean: UnknownRecord = {};
  // One that can't even be looked at is undefined.
  for (const [name, value] of Object.entries(record)) clean[name] = attempt(() => cleanField(name, value));
  return clean as Fields;
}

/**
 * The beginning of a script's own message, for scripts that are smaller than all of the above: no quoted data, and of
 * a URL nothing but its scheme.
 */
export const withoutData = (text: string) => text.split(dataStart)[0]!;
export const dataStart = /["{[?#=&]|\/\//;

/** The same headers without those that identify the visitor. */
export function withoutSecretHeaders(headers: Record<string, string>) {
  const rest: Record<string, string> = {};
  for (const [name, value] of Object.entries(headers)) if (!isSecret(name, value)) rest[name] = value;
  return rest;
}

/** In the paths of links that letters bring. */
const doors = "/(?:auth|session|verify|activate|invite|reset|confirm)\\b[\\w-]*";

const brackets = (inner: string) => `[{[](?:[^{}[\\]"]+|"[^"]*"?|${inner})*[}\\]]?`;

/**
 * Finds secrets by their names, in any text: JSON that was cut and scripts included. Made by a function, so that the
 * bundler leaves all of it out of scripts that don't use it.
 */
const makePattern = () =>
  new RegExp(
    `(${secretNames})(?:` +
      // token=x, up to the next parameter or the end. A position in a script and closing punctuation are left.
      `(${index}(?:=|\\\\+u003d))(?!${quote})[^\\s"<>&#\\\\]*?(?=[:^]\\d+[:^]\\d+\\b|['"),.;\`]{0,3}(?:[\\s"<>&#\\\\]|\\?\\w+=|$))` +
      // token="x", "token":"x", setToken('x'), {"name":"token","value":"x"}. In `href="/?token="` the quote ends the URL.
      // In {"type":"token","id":1} it is a value, and another name follows.
      `|(?!=${quote}(?:[\\s>,;)}\\]]|$))(${quote}?]?(?:,\\s*${quote}value${quote})?\\s*(?!,\\s*${quote}[\\w-]+${quote}:)[:=,(]\\s*(${quote}))(?:[^]*?[^\\\\])??(?=\\4|\\\\*$)` +
      `)|(${certainNames}|${doors})(?:` +
      // "token":{…}, "token":1
      `(${quote})(\\s*:\\s*)(?!null|true|false)(?:${brackets(brackets(brackets("!")))}|[^\\s,}\\]"]+)` +
      // token: x1, <token>x1, invalid token x1, /reset-password/x1
      `|(${quote}?\\s*(?:[=:：>是为]+| is )[ \\t]*|(?:/[a-z]+)?[/ ]\\W?(?=[\\w-]{12}))(?=[\\w.~+/=-]{0,99}\\d)[\\w.~+/=-]{5,}` +
      // A part of a multipart body: name="token", a blank line, x
      `|("(?:\\r?\\n.+)?(?:\\r?\\n){2})[^]*?(?=\\r?\\n--|$))`,
    "gi",
  );
const named = /* @__PURE__ */ makePattern();
const emptied = "$1$2$3$5$6$7$6$6$8$9";

function cleanText(text: string, encodings: number): string {
  if (!encodings) return mark;
  const clean = (isForm.test(text) ? text.split("&").map(cleanPair).join("&") : text)
    .replace(/<(?:input|meta|button)\b(?:[^"<>]|"[^"]*"){0,999}>/gi, cleanTag)
    .replace(named, emptied)
    // Lines of headers
    .replace(/(\b(?:authorization|cookie)\s*:[ \t]*)(?!["'\\&])\S.*/gi, "$1")
    // https://user:password@host, https://token@host
    .replace(/(\/\/)[^\s"'<>/?#[]{1,99}@/g, "$1@")
    // "Basic" is also an English word.
    .replace(/\b([Bb]earer (?=\S*[\d.=])|[Bb]asic (?=\S*[a-z\d][A-Z])(?=\S{12}))[\w.~+/=-]{5,}/g, "$1***")
    // JSON and URLs in base64, JSON web tokens, and the gateway's in the answers that it gives to other sites
    .replace(/\b(?:eyJ|aHR0c)[\w+/-]{9,}[.=]*[\w.-]*|\b[a-z\d]{9,99}_\d{13};\w{9,}/g, (part) => {
      const plain = attempt(() => atob(part.replace(/[-_]/g, "+")));
      return plain && cleanText(plain, encodings - 1) === plain ? part : mark;
    })
    // Pictures, often the visitor's own
    .replace(/(\bdata:(?:[\w.+-]+\/[^\s"'<>,]{0,99}|;\w+)?,)[^\s"'<>)\\]+/gi, "$1");
  return isEncoded.test(clean)
    ? clean.replace(/[^\s"<>&=?#]+/g, (part) => cleanEncoded(part, encodings))
    : clean;
}

const isForm = /^[^\s"<>&=?#:/{']+=/;

/** The values of a form may hold anything but "&". */
const cleanPair = (pair: string) => (isSecret(`&${pair}`) ? `${pair.split("=", 1)}=` : pair);

/** Fields for secrets, and metas that hold one. */
function cleanTag(tag: string) {
  const empty = tag.replace(/(\s(?:value|content)=)(?:(\\*["'])(?:(?!\2)[\s\S])*|[^\s>]*)/gi, "$1$2");
  return empty.match(/[\w.:[\]-]+/g)!.some((word) => isSecret(`&${word}`, word)) ? empty : tag;
}

/** It has a ":" or "=". */
const isEncoded = /%(?:25)*3[ad]/i;

function cleanEncoded(part: string, encodings: number) {
  if (!isEncoded.test(part)) return part;
  const spaced = part.replace(/\+/g, " ");
  // One that was cut ends in a broken escape.
  const plain =
    attempt(() => decodeURIComponent(spaced)) || spaced.replace(/%[2-7][\da-f]/gi, decodeURIComponent);
  const clean = cleanText(plain, encodings - 1);
  return clean === plain ? part : encodeText(clean);
}
