import { guarded } from "../guarded";

const START = 1;
const DONT_WAIT = 2;

/**
 * Hands the value to the callback, now if it is there (it is then returned too), else when it comes. Bit 1 of
 * `flags`, the default, starts the producer; bit 2 drops the callback if it would have to wait.
 */
export type OneShotLoader<Value> = (callback?: (value: Value) => void, flags?: number) => Value | undefined;

/** Memoises a value that comes later. The producer starts at most once, and may deliver a newer value at any time. */
export function createLoader<Value>(
  produce: (deliver: (value: Value) => void) => void,
): OneShotLoader<Value> {
  const waiting: ((value: Value) => void)[] = [];
  let isStarted = false;
  let stored: { value: Value } | undefined;

  function deliver(value: Value) {
    stored = { value };
    for (const callback of waiting.splice(0)) guarded(callback, undefined, value);
  }

  return (callback, flags) => {
    const bits = flags ?? START;
    if (bits & START && !isStarted) {
      isStarted = true;
      produce(deliver);
    }
    if (stored) callback?.(stored.value);
    else if (callback && !(bits & DONT_WAIT)) waiting.push(callback);
    return stored?.value;
  };
}
