/*
 * Keeps responses in web storage under keys made from their requests, each with the time of its
 * writing. Reads leave judging the age to the caller; writes also prune old entries, so the store
 * stays small without a separate clean-up.
 */
import { attempt } from "../../../shared/guarded";
import { ageMs } from "../../../shared/storage";
import { asRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { encodeText } from "../../../shared/values/text-encoding";

const prefix = "_DLP_v1_";
const maxEntries = 16;
const entriesAfterPruning = 8;
const maxKeyLength = 1024;

export function cacheKey(url = "", data?: object | string | null) {
  const pairs = Object.entries(data ?? {}).map(([name, value]) => `${name}=${encodeText(value)}`);
  const request = url.replace(/#.*/, "") + (data ? `&${pairs.join("&")}` : "");
  // "/main?a=1#x" has lost its fragment and becomes "_main_a_1". Of a long key the end is kept.
  return request.replace(/\W+/g, "_").slice(-maxKeyLength);
}

/** Responses in web storage. Where that is missing, full or refused, it holds nothing. */
export function openStore(type: unknown) {
  const storage =
    type === "localStorage" || type === "sessionStorage" ? attempt(() => window[type]) : undefined;
  const entryAt = (name: string) => asRecord(parseJson(storage?.getItem(name)));
  // An entry without a readable time counts as written at 0, so it is among the first to be
  // pruned.
  const timeAt = (name: string) => Number(entryAt(name).timestamp) || 0;

  return {
    read: (key: string) =>
      attempt(() => ({ timestamp: timeAt(prefix + key), data: entryAt(prefix + key).data })),

    write: (key: string, data: unknown) =>
      attempt(() => {
        if (!storage) return;
        // Other code's entries in the same storage are neither counted nor removed.
        const names = Object.keys(storage).filter((name) => name.startsWith(prefix));
        if (names.length > maxEntries) {
          names.sort((a, b) => ageMs(timeAt(a)) - ageMs(timeAt(b)));
          for (const name of names.slice(entriesAfterPruning)) storage.removeItem(name);
        }
        storage.setItem(prefix + key, JSON.stringify({ timestamp: Date.now(), data }));
      }),
  };
}
