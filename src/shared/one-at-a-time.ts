/**
 * Makes an operation run once at a time for each key: who asks while it runs waits for the same answer.
 * Everyone gets a copy of their own, so answers have to be plain data.
 */
export function oneAtATime() {
  const running = new Map<string, Promise<string | undefined>>();

  return async <Data>(key: string, fetch: () => Promise<Data>): Promise<Data> => {
    let answer = running.get(key);
    if (!answer) {
      answer = fetch().then((data) => JSON.stringify(data));
      running.set(key, answer);
      const end = () => running.delete(key);
      answer.then(end, end);
    }
    const text = await answer;
    return text && JSON.parse(text);
  };
}
