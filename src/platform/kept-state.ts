import { keepInEntry, readEntryState } from "../shared/entry-state";
import { useLayoutEffect, useState } from "./components";

/**
 * `useState` for what visitors find again when they come back to the page. It starts as `initial`, since that is how a
 * server draws it.
 */
export function useKeptState<Value extends string | number>(name: string, initial: Value) {
  const [value, setValue] = useState<Value>(initial);
  useLayoutEffect(() => {
    const kept = readEntryState(name);
    if (typeof kept === typeof initial) setValue(kept as Value);
  }, []);
  function choose(next: Value) {
    keepInEntry(name, next);
    setValue(next);
  }
  return [value, choose] as const;
}
