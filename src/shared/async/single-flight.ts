import { withTimeout } from "./with-timeout";

/** Outlasts the patience of every caller. */
const sharedTimeoutMs = 60_000;

/**
 * Makes a JSONP request run once at a time for each key, such as its URL: who asks while it runs waits for the same
 * result, each as long as their own time limit allows. `load` gets the limit that suits all. Everyone gets a copy of
 * their own, so results have to be plain data.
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
      // In the words of the transports, which callers hand on.
      throw new Error(`JSONP request to ${key}? timed out`);
    });
    return json && JSON.parse(json);
  };
}
