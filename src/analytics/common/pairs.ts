import { cleanField, withoutSecrets } from "../../shared/reporting/credential-removal";
import { encodeText } from "../../shared/values/text-encoding";

/** `a=1`, the value URI-encoded. */
export const pair = (name: string, value: unknown) => `${name}=${encodeText(value ?? "")}`;

export const pairs = (values: Record<string, unknown>) =>
  Object.keys(values)
    .map((name) => pair(name, values[name]))
    .join("&");

/** Some callers put a URL into a record unencoded. */
const urlWithQuery = /(?:^|[\s:])\/(?:(?!:\/)\S)*\?/;

/**
 * A record in the form `a=1&b=2`, or as JSON, without credentials. Its names are its own, so `code` and `sid` stay; but
 * what follows a URL's "?" are that URL's parameters.
 */
export function withoutSecretPairs(text: string, ownNames: string[] = []) {
  if (/^\s*[[{]/.test(text)) return withoutSecrets(text);
  let isInUrl = false;
  const clean = text.split("&").map((part) => {
    if (isInUrl) return withoutSecrets(`?${part}`).slice(1);
    const [, name, value = ""] = /^([^={[":\s]+)=([\s\S]*)/.exec(part) ?? [];
    isInUrl = urlWithQuery.test(name ? value : part);
    // Some callers pass a message.
    if (!name) return withoutSecrets(part);
    return `${name}=${ownNames.includes(name) ? value : cleanField(name, value)}`;
  });
  return clean.join("&");
}
