/** URI-decodes a string; one with a broken escape comes back as it is. */
export function decodeSafely(text: string) {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** The pairs of a query string such as `a=1&b=2`, decoded; the first "=" separates name and value, the last pair of a name counts. */
export function parseQuery(text: string) {
  const values: Record<string, string> = {};
  for (const pair of text.replace(/^[?#]/, "").split("&")) {
    const at = pair.indexOf("=");
    const name = decodeSafely(at < 0 ? pair : pair.slice(0, at));
    if (name) values[name] = at < 0 ? "" : decodeSafely(pair.slice(at + 1));
  }
  return values;
}

/** The page's own query. */
export const pageQuery = (): Record<string, string | undefined> => parseQuery(location.search);

/** `a=1&b=2`. Names are never encoded; values only by `write`, such as `encodeText`. */
export const joinPairs = (pairs: object, write: (value: unknown) => unknown = String) =>
  Object.entries(pairs)
    .map(([name, value]) => `${name}=${write(value)}`)
    .join("&");

/** Adds `name=value` pairs to a URL, before its fragment. */
export function appendQuery(url: string, pairs: string) {
  if (!pairs) return url;
  const end = url.indexOf("#");
  const before = end < 0 ? url : url.slice(0, end);
  return before + (before.includes("?") ? "&" : "?") + pairs + url.slice(before.length);
}
