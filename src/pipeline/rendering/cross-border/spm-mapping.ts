import { asArray, asRecord } from "../../../shared/values/objects";
import type { Spm } from "./render-plugin";

/** Between two "%", only a value that begins like this may stand anywhere; any other is a prefix. */
const floating = /^%([a-z-].|[A-Z]\d).*%$/;

/** The first key of the mapper, "a.b" or "b", that has a pattern which the page's query matches. */
export function mapSpmByQuery(mapper: unknown, search = location.search): Spm | undefined {
  const query = readPairs(search.slice(1));
  const matches = (pattern: unknown) =>
    Array.from(readPairs(String(pattern))).every(([name, wanted]) => {
      const value = query.get(name);
      return value !== undefined && toRegExp(wanted).test(value);
    });
  const [key] =
    Object.entries(asRecord(mapper)).find(([, patterns]) => asArray(patterns).some(matches)) ?? [];
  if (key === undefined) return undefined;
  const [first, second] = key.split(".");
  return second === undefined ? { spmb: first } : { spma: first, spmb: second };
}

/** Undecoded, and without what follows a second "=". */
function readPairs(query: string) {
  const pairs = new Map<string, string>();
  for (const pair of query.split("&")) {
    const [name = "", value] = pair.split("=");
    if (value !== undefined) pairs.set(name, value);
  }
  return pairs;
}

/** A value is a regular expression; its "%" signs say at which ends it is open. */
function toRegExp(value: string) {
  const source = `(?:${value.replace(/%/g, "")})`;
  if (floating.test(value)) return new RegExp(source);
  if (value.endsWith("%")) return new RegExp(`^${source}`);
  return new RegExp(value.startsWith("%") ? `${source}$` : `^${source}$`);
}
