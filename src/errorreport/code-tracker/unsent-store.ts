import { attempt } from "../../shared/guarded";
import { localStore } from "../../shared/storage";
import { asArray, asRecord, isPlainObject } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { formatQueue, type QueueItem, renderField } from "./queue-items";

const storageKey = "bat";
const probeKey = "batLocalTest";
const ttlMs = 24 * 60 * 60_000;
/** Some ten leave with each flush. Errors by the thousand would take up the storage that the page needs itself. */
const maxStoredItems = 300;

/** With its fields as they are sent, since all scripts of the origin can read them here. */
const toStored = ({ length, point }: QueueItem) => ({ length, point: attempt(() => point.map(renderField)) });

export type UnsentStore = ReturnType<typeof openUnsentStore>;

/** Full queues that wait for the next visit of their page. All pages and tabs of the origin share the one key. */
export function openUnsentStore() {
  const pageKey = location.host + location.pathname;
  const isUsable = localStore.set(probeKey, "0") && localStore.get(probeKey) === "0";
  localStore.remove(probeKey);

  const read = () => {
    const pages = isUsable && parseJson(localStore.get(storageKey));
    return isPlainObject(pages) ? pages : {};
  };
  const write = (pages: object) =>
    isUsable && attempt(() => localStore.set(storageKey, JSON.stringify(pages)));

  const pages = read();
  for (const [key, entry] of Object.entries(pages)) {
    if (Date.now() - Number(asRecord(entry).time) > ttlMs) delete pages[key];
  }
  const atInstall = asRecord(write(pages) && pages[pageKey]);

  return {
    load: (queueName: string) => asArray(atInstall[queueName]),
    save(queueName: string, items: unknown[]) {
      // Read again: other tabs have written since.
      const current = read();
      current[pageKey] = {
        ...asRecord(current[pageKey]),
        [queueName]: formatQueue(items.slice(0, maxStoredItems)).map(toStored),
        time: Date.now(),
      };
      write(current);
    },
  };
}
