/*
 * Reports whether the page is visible and watches for changes, under whatever name the browser has
 * for it. Setup returns nothing where the browser has none.
 */
import type { Hybrid, HybridCallback } from "../../../platform/contracts/hybrid";
import { respond } from "./calls";
import { prefixedFeature, prefixedName } from "./vendor-prefix";

const watchId = "visibility";

export function visibility({ _store }: Hybrid) {
  const property = prefixedName(document, "visibilityState");
  if (!property) return;
  // Turns "webkitVisibilityState" into "webkitvisibilitychange", since event names are all lower
  // case.
  const eventType = property.toLowerCase().replace("state", "change");
  const getState = (callback: HybridCallback<unknown>) =>
    callback(prefixedFeature(document, "visibilityState"));
  let stop: (() => void) | undefined;

  return {
    visibility: {
      getState,
      /** There is one watch; a new one replaces it. */
      watch(callback: HybridCallback<unknown>) {
        // Without this the earlier listener would stay, with nothing left to remove it.
        stop?.();
        const listener = () => getState(callback);
        document.addEventListener(eventType, listener);
        stop = () => document.removeEventListener(eventType, listener);
        return _store.set(watchId, listener);
      },
      // The callback is taken from the end, so a watch id may come before it.
      clearWatch(...args: unknown[]) {
        stop?.();
        respond(args.pop());
      },
    },
  };
}
