const names = ["_oneId", "orvqdeviceid"] as const;

/**
 * The id by which the group knows the visitor's device, under the name that it goes by: from the page's query,
 * else as an earlier page kept it. At most one of the two is kept.
 */
export function deviceOneId(
  query: Record<string, unknown>,
  report: (error: unknown) => void = console.error,
): Record<string, string> {
  const given = names.find((name) => query[name]);
  try {
    if (given) {
      localStorage.removeItem(names[given === names[0] ? 1 : 0]);
      localStorage.setItem(given, String(query[given]));
    } else {
      for (const name of names) {
        const kept = localStorage.getItem(name);
        if (kept) return { [name]: kept };
      }
    }
  } catch (error) {
    report(error);
  }
  return given ? { [given]: String(query[given]) } : {};
}
