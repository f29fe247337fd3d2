import { cleanField, withoutSecrets } from "../../shared/reporting/credential-removal";
import { encodeText } from "../../shared/values/text-encoding";

/** `a=1`, the value URI-encoded. */
export const pair = (name: string, value: unknown) => `${name}=${encodeText(value ?? "")}`;

export const pairs = (values: Record<string, unknown>) =>
  Object.keys(values)
    .map((name) => pair(name, values[name]))
    .join("&");

/**
 * A record in the form `a=1&b=2` without credentials. Its names are its own, so `code` and `sid` stay; but where a
 * caller has put a URL into it unencoded, what follows are the URL's parameters.
 */
export function withoutSecretPairs(text: string, ownNames: string[] = []) {
  let isInUrl = false;
  const clean = text.split("&").map((part) => {
    if (isInUrl) return withoutSecrets(`?${part}`).slice(1);
    const [, name, value = ""] = /^([^={[":\s]+)=([\s\S]*)/.exec(part) ?? [];
    isInUrl = (name ? value : part).includes("?");
    // Some callers pass JSON or a message.
    if (!name) return withoutSecrets(part);
    return `${name}=${ownNames.includes(name) ? value : cleanField(name, value)}`;
  });
  return clean.join("&");
}
