/*
 * Reports the connection's type and watches it for changes. Setup returns nothing where the
 * browser doesn't tell the type, so `network` is then absent. A watch reports through `getType`,
 * so both give results of the same shape.
 */
import type { Hybrid, HybridCallback } from "../../../platform/contracts/hybrid";
import { asRecord } from "../../../shared/values/objects";
import { respond } from "./calls";
import { prefixedFeature } from "./vendor-prefix";
import { watches } from "./watches";

/** Desktop browsers have the object, but not its `type`. */
const isConnection = (value: unknown): value is EventTarget & { type: string } => !!asRecord(value).type;

export function network(orvq: Hybrid) {
  const { addWatch, clearWatch } = watches(orvq);
  const connection = prefixedFeature(navigator, "connection");
  if (!isConnection(connection)) return;

  const getType = (callback: HybridCallback) => {
    const { type } = connection;
    // Only "none" counts as offline: "cellular" gives `isOnline` true and `isWifi` false, and
    // "unknown" is online as well.
    const isOnline = type !== "none";
    respond(callback, {
      type,
      networkAvailable: isOnline,
      isOnline,
      isWifi: type === "wifi",
      is3G: false,
      is2G: false,
      isG: false,
      isH: false,
      isE: false,
    });
  };
  return {
    network: {
      getType,
      watch(callback: HybridCallback) {
        // Made anew for each watch, so that removing one leaves the others in place.
        const listener = () => getType(callback);
        connection.addEventListener("typechange", listener);
        return addWatch(() => connection.removeEventListener("typechange", listener));
      },
      clearWatch,
    },
  };
}
