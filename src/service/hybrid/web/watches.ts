import type { Hybrid, HybridCallback, WatchId } from "../../../platform/contracts/hybrid";
import { respond } from "./calls";

/** The page knows a watch by its id; the store holds the function that stops it. */
export const watches = ({ _store }: Hybrid) => ({
  addWatch: (stop: () => void) => _store.set(stop),
  clearWatch(id: WatchId, callback?: HybridCallback) {
    const stop = _store.get(id);
    if (typeof stop === "function") stop();
    _store.remove(id);
    respond(callback);
  },
});
