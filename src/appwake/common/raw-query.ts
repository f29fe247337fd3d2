// The library passes query values on without ever decoding them, so it can't use `URLSearchParams`.
import type { Params } from "../types";

/** A key without "=" has no value. */
export type RawQuery = Map<string, string | undefined>;

/** What follows a second "=" in a pair is dropped. */
export function parsePairs(text: string): RawQuery {
  const pairs: RawQuery = new Map();
  for (const pair of text.split("&")) {
    const [key, value] = pair.split("=");
    if (key) pairs.set(key, value);
  }
  return pairs;
}

export const queryOf = (url: string) => parsePairs(/\?([^#]*)/.exec(url)?.[1] ?? "");

export const baseOf = (url: string) => url.replace(/[?#].*/, "");

const join = (pairs: [string, unknown][]) =>
  pairs.map(([key, value]) => (value === undefined ? key : `${key}=${value}`)).join("&");

export const joinParams = (params: Params) => join(Object.entries(params));

/** The URL with its query as `edit` leaves it. It always has a "?". */
export function editQuery(url: string, edit: (query: RawQuery) => void) {
  const query = queryOf(url);
  edit(query);
  return `${baseOf(url)}?${join([...query])}${/#[^#]*/.exec(url)?.[0] ?? ""}`;
}
