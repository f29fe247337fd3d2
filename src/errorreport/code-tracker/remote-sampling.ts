/*
 * Loads the page's sampling rates through a script that calls a global function, and holds back
 * callers of `whenKnown` until the rates are there. Without a file they start at once.
 */
import { addScript } from "../../shared/network/script-element";
import { globalsByName } from "../../shared/runtime";
import { valueAt } from "../../shared/values/objects";
import { mergeKeyOf, type QueueItem } from "./queue-items";

export type Sampling = ReturnType<typeof loadSampling>;

/** The rates of the page's sampling file, `{ normal: { mergeKey: N }, full: { … } }`. Without them all is sent. */
export function loadSampling(fileUrl: string | undefined) {
  let rates: unknown;
  const deferred: (() => void)[] = [];

  if (fileUrl) {
    // The callback bears the file's name: "/a/rates.js" calls "rates.js".
    const callbackName = fileUrl.slice(fileUrl.lastIndexOf("/") + 1);
    globalsByName[callbackName] = (response: unknown) => {
      // Set before the waiting starts run, since they may ask for rates.
      rates = response;
      for (const start of deferred.splice(0)) start();
      delete globalsByName[callbackName];
    };
    const { element, loaded } = addScript(`${fileUrl}?zvh_callback=true`);
    const remove = () => element.remove();
    loaded.then(remove, remove);
  }

  return {
    whenKnown(start: () => void) {
      if (fileUrl && !rates) deferred.push(start);
      else start();
    },
    // Looked up for each item, so rates apply as soon as they arrive. A missing, zero or
    // non-numeric rate counts as 1.
    rateIn: (queue: "normal" | "full") => (item: QueueItem) =>
      Number(valueAt(rates, queue, mergeKeyOf(item) ?? "")) || 1,
  };
}
