// The first screen of the last visit, in local storage. Only pages with `__useFsDataCache` have one.
import { type PageDocument, readPageDocument } from "../../../pagedata/api";
import { attempt } from "../../../shared/guarded";
import { localStore } from "../../../shared/storage";
import type { Url } from "../../../shared/urls/url";

type Key = string | null;

/**
 * Host "h", path "/p" and `zvh_pid` 5 give "h/p/5". Other parameters don't count, so URLs that
 * differ only in those share one copy.
 */
export function copyKey({ host, pathname, params }: Partial<Url>): Key {
  if (!host || !pathname) return null;
  return host + pathname + (params?.zvh_pid ? `/${params.zvh_pid}` : "");
}

const isInUse = (key: Key): key is string => !!key && !!window.__useFsDataCache;

/**
 * Gives null for a missing copy as for one that can't be parsed or read, so callers have one case
 * to handle.
 */
export function readCopy(key: Key): PageDocument | null {
  const json = isInUse(key) && localStore.get(key, console.error);
  return (json && attempt(() => readPageDocument(JSON.parse(json)), console.error)) || null;
}

export const saveCopy = (key: Key, data: PageDocument) =>
  isInUse(key) && localStore.set(key, JSON.stringify({ ...data, hasFsDataCache: false }), console.error);

/**
 * False if copies aren't in use or the store reports an error, which it must do before `remove`
 * returns.
 */
export function removeCopy(key: Key) {
  if (!isInUse(key)) return false;
  let isRemoved = true;
  localStore.remove(key, (error) => {
    console.error(error);
    isRemoved = false;
  });
  return isRemoved;
}
