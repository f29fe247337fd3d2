import { ageMs, localStore } from "../../shared/storage";
import { asRecord, type UnknownRecord } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";

/** Holds `closeCount`, `closeTimestamp`, `failCount` and `failTimestamp`. */
const storageKey = "sb_config";

const read = (onRefusal?: () => void) => asRecord(parseJson(localStore.get(storageKey, onRefusal)));
const update = (changes: UnknownRecord) =>
  localStore.set(storageKey, JSON.stringify({ ...read(), ...changes }));

export function hasStorage() {
  let isAvailable = true;
  read(() => {
    isAvailable = false;
  });
  return isAvailable;
}

export type Throttle = ReturnType<typeof createThrottle>;

/** Allows something until it has gone badly `maxCount` times in one period. Without storage it always does. */
export function createThrottle(kind: "close" | "fail", maxCount: number, periodMs: number) {
  const [countKey, startKey] = [`${kind}Count`, `${kind}Timestamp`];
  const count = () => Number(read()[countKey]) || 0;
  return {
    count,
    setCount: (value: number) => update({ [countKey]: value }),
    /** Asking starts the next period if the last one is over. */
    allows() {
      const start = read()[startKey];
      if (typeof start === "number" && ageMs(start) < periodMs) return count() < maxCount;
      update({ [countKey]: 0, [startKey]: Date.now() });
      return true;
    },
  };
}
