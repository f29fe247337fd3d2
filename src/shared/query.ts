/** URI-decodes a text; one with a broken escape comes back as it is. */
export function decodeOrKeep(text: string) {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

/** The pairs of a text such as `a=1&b=2`, decoded; the first "=" parts name and value, the last pair of a name counts. */
export function parseQuery(text: string) {
  const values: Record<string, string> = {};
  for (const pair of text.replace(/^[?#]/, "").split("&")) {
    const at = pair.indexOf("=");
    const name = decodeOrKeep(at < 0 ? pair : pair.slice(0, at));
    if (name) values[name] = at < 0 ? "" : decodeOrKeep(pair.slice(at + 1));
  }
  return values;
}

/** Adds `name=value` pairs to an address, before its fragment. */
export function appendQuery(address: string, pairs: string) {
  if (!pairs) return address;
  const end = address.indexOf("#");
  const before = end < 0 ? address : address.slice(0, end);
  return before + (before.includes("?") ? "&" : "?") + pairs + address.slice(before.length);
}
