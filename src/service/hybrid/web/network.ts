import type { Callback, Hybrid } from "../types";
import { answer } from "./answer";
import { vendorName } from "./vendor-name";
import { watches } from "./watches";

export function network(orvq: Hybrid) {
  const { keepWatch, clearWatch } = watches(orvq);
  const connection = (navigator as any)[vendorName(navigator, "connection")!];
  if (!connection?.type) return;

  const getType = (callback: Callback) => {
    const { type } = connection;
    const isOnline = type !== "none";
    answer(callback, {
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
      watch(callback: Callback) {
        const tell = () => getType(callback);
        connection.addEventListener("typechange", tell);
        return keepWatch(() => connection.removeEventListener("typechange", tell));
      },
      clearWatch,
    },
  };
}
