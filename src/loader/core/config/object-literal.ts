/** A string in either kind of quotes, a key without quotes, or a trailing comma. */
const tokens = /(["'])((?:\\.|(?!\1|\\).)*)\1|([\w$]+)\s*:|,(?=\s*[}\]])/g;

/**
 * Reads an object literal as pages write it into attributes, without `eval`, which a content security policy may
 * forbid. What can't be read comes back as the string that it is.
 */
export function readLiteral(source: string): unknown {
  const json = source.replace(
    tokens,
    (_, quote: string | undefined, content: string, key: string | undefined) => {
      if (quote) return `"${content.replace(/\\'/g, "'").replace(/\\?"/g, '\\"')}"`;
      return key ? `"${key}":` : "";
    },
  );
  try {
    return JSON.parse(json);
  } catch {
    return source;
  }
}
