import { encodeText } from "../../shared/values/text-encoding";
import { checkQuery } from "../page-url";

export const unfilledToken = "###HMXQTOKENSTR###";

/** What a visitor quotes to the support desk, URL-encoded: the URL's "uuid", else the token. */
export function getUUIDValue(token?: string) {
  const value = checkQuery().uuid || (token !== unfilledToken && token);
  return value ? encodeText(value) : undefined;
}
