import { attempt } from "../guarded";
import { decodeSafely } from "../urls/query";
import { encodeText } from "../values/text-encoding";

const isSecret = /password|passwd|pwd|token|secret/i;
const isSecretHeader = /^(proxy-)?authorization$|^cookie$|token/i;
/** In a URL, the path is no part of the first name. */
const pairs = /(^|[?&#])([^=?&#]*)=([^&]*)/g;

/** The same headers without those that identify the visitor. */
export function withoutSecretHeaders(headers: Record<string, string>) {
  const rest: Record<string, string> = {};
  for (const [name, value] of Object.entries(headers)) if (!isSecretHeader.test(name)) rest[name] = value;
  return rest;
}

/**
 * A query, a body or a response as it may be logged: in JSON and in `name=value` pairs the values of passwords,
 * tokens and secrets are empty, also where one is nested in the other. Any other string stays as it is.
 */
export function withoutSecrets(text: string): string {
  if (!isSecret.test(text)) return text;
  return attempt(() => cleanJson(text)) ?? (/^[^\s=]+=/.test(text) ? cleanPairs(text) : text);
}

function cleanJson(text: string) {
  let found = false;
  const clean = JSON.stringify(JSON.parse(text), (name, value: unknown) => {
    const safe = isSecret.test(name) ? "" : typeof value === "string" ? withoutSecrets(value) : value;
    found ||= safe !== value;
    return safe;
  });
  return found ? clean : text;
}

function cleanPairs(text: string) {
  return text.replace(pairs, (pair, before: string, name: string, value: string) => {
    if (isSecret.test(name)) return `${before}${name}=`;
    const plain = decodeValue(value);
    const safe = withoutSecrets(plain);
    return safe === plain ? pair : `${before}${name}=${encodeText(safe)}`;
  });
}

const decodeValue = (value: string) => decodeSafely(value.replace(/\+/g, " "));

/** Serialized markup in which the fields for passwords, tokens and secrets are empty. */
export const withoutSecretInputs = (markup: string) =>
  markup.replace(/<input(?:[^">]|"[^"]*")*>/g, (tag) =>
    isSecret.test(tag) ? tag.replace(/ value="[^"]*"/, ' value=""') : tag,
  );

/** The same for any value that has a JSON form. Objects are copied. */
export const withoutSecretFields = (value: unknown): unknown =>
  typeof value === "string"
    ? withoutSecrets(value)
    : attempt(() => JSON.parse(withoutSecrets(JSON.stringify(value))));
