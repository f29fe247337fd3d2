import { withTimeout } from "./with-timeout";

/** Outlasts the patience of every caller. */
const sharedTimeoutMs = 60_000;

/**
 * Makes an operation run once at a time for each key: who asks while it runs waits for the same result, each as
 * long as their own time limit allows. `load` gets the limit that suits all. Everyone gets a copy of their own, so
 * results have to be plain data.
 */
export function singleFlight() {
  const running = new Map<string, Promise<string | undefined>>();

  return async <Data>(
    key: string,
    load: (timeoutMs: number) => Promise<Data>,
    timeoutMs = sharedTimeoutMs,
  ): Promise<Data> => {
    let result = running.get(key);
    // By the time that this one ends, another may have taken its place.
    const forget = () => running.get(key) === result && running.delete(key);
    if (!result) {
      result = load(sharedTimeoutMs).then((data) => JSON.stringify(data));
      running.set(key, result);
      result.then(forget, forget);
    }
    const json = await withTimeout(result, timeoutMs, () => {
      // Whoever asks after this gets a new try.
      forget();
      throw new Error(`timed out: ${key}`);
    });
    return json && JSON.parse(json);
  };
}
