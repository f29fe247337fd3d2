import { joinPairs, parseQuery } from "../../shared/urls/query";
import { encodeText } from "../../shared/values/text-encoding";

export type Pairs = Record<string, string | undefined>;

/** The pairs of `a=1&b=2`, not decoded. What follows a second "=" is dropped. */
export function parsePairs(text: string | undefined): Pairs {
  const pairs: Pairs = {};
  for (const piece of text ? text.split("&") : []) {
    const [key = "", value] = piece.split("=");
    pairs[key] = value;
  }
  return pairs;
}

/** The query of a URL as a form sends it, decoded. A malformed value stays as it is. */
export const decodedQuery = (url: string): Pairs =>
  parseQuery((/^[^#?]*\?([^#]*)/.exec(url)?.[1] ?? "").replace(/\+/g, " "));

/** `a=1&b=2`, values encoded. */
export const joinQuery = (pairs: object) => joinPairs(pairs, encodeText);

/** `a=1&b=2&`, values encoded. */
export function toQuery(pairs: object) {
  const query = joinQuery(pairs);
  return query && `${query}&`;
}

/** What has to stand between a link and further pairs. */
export const separatorFor = (link: string) => (link.includes("?") ? "&" : "?");
