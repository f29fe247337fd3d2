import type { Callback, Hybrid } from "../types";
import { answer } from "./answer";

/** Watches are known to the page by an id, and to the layer by what ends them. */
export const watches = ({ _store }: Hybrid) => ({
  keepWatch: (end: () => void) => _store.set(end),
  clearWatch(id: number, callback?: Callback) {
    _store.get(id)?.();
    _store.remove(id);
    answer(callback);
  },
});
