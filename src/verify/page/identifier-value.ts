import { decodeSafely } from "../../shared/urls/query";
import { encodeText } from "../../shared/values/text-encoding";
import { urlValue } from "../page-url";

export const unfilledToken = "###HMXQTOKENSTR###";

/** What a visitor quotes to the support desk, URL-encoded: the URL's "uuid", else the token. */
export function getUUIDValue(token?: string) {
  const value = decodeSafely(urlValue("uuid") ?? "") || (token !== unfilledToken && token);
  return value ? encodeText(value) : undefined;
}
