import { localStore } from "./storage";

const names = ["_oneId", "orvqdeviceid"] as const;
const removeOther = (name: string) => localStore.remove(names[name === names[0] ? 1 : 0]);

/**
 * The id by which the group knows the visitor's device, under the name that it goes by: from the page's query,
 * else as an earlier page stored it. At most one of the two is stored.
 */
export function deviceOneId(
  query: Record<string, unknown>,
  onError: (error: unknown) => void = console.error,
): Record<string, string> {
  const given = names.find((name) => query[name]);
  if (given) {
    const id = String(query[given]);
    removeOther(given);
    localStore.set(given, id, onError);
    return { [given]: id };
  }
  for (const name of names) {
    const stored = localStore.get(name, onError);
    if (!stored) continue;
    removeOther(name);
    return { [name]: stored };
  }
  return {};
}
