import { attempt } from "../../../shared/guarded";
import { asArray, asRecord, hasOwn } from "../../../shared/values/objects";
import type { ExperienceSdk } from "./contract";

/** Runs the calls that the page has queued; from now on, whatever it pushes runs at once. */
export function takeOverQueues(sdk: ExperienceSdk) {
  const runAll = (...items: unknown[]) => {
    for (const item of items) attempt(() => run(sdk, item), console.error);
  };
  for (const name of ["VUZ_QUEUE", "VUZ_QUENE"] as const) {
    const queue = asArray(window[name]);
    window[name] = queue;
    // One by one, since an item may push further ones.
    for (const item of queue) runAll(item);
    queue.push = (...items) => {
      runAll(...items);
      return queue.length;
    };
  }
}

function run(sdk: ExperienceSdk, item: unknown) {
  if (typeof item === "function") return item(sdk);
  const { action, arguments: args } = asRecord(item);
  const operation = hasOwn(sdk, String(action)) && asRecord(sdk)[String(action)];
  if (typeof operation !== "function") throw new TypeError(`VUZ has no operation "${action}"`);
  return operation.apply(sdk, asArray(args));
}
