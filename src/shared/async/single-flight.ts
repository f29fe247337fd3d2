/**
 * Makes an operation run once at a time for each key: who asks while it runs waits for the same result.
 * Everyone gets a copy of their own, so results have to be plain data.
 */
export function singleFlight() {
  const running = new Map<string, Promise<string | undefined>>();

  return async <Data>(key: string, load: () => Promise<Data>): Promise<Data> => {
    let result = running.get(key);
    if (!result) {
      result = load().then((data) => JSON.stringify(data));
      running.set(key, result);
      const forget = () => running.delete(key);
      result.then(forget, forget);
    }
    const json = await result;
    return json && JSON.parse(json);
  };
}
