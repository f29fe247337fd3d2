const tokens = /(["'])((?:\\.|(?!\1).)*)\1|([\w$]+)\s*:/g;

/**
 * Reads an object literal as pages write it into attributes: keys without quotes, and either kind of quotes.
 * A text that is none comes back as it is.
 */
export function readLiteral(text: string) {
  const json = text.replace(tokens, (_, _quote, content: string, key?: string) =>
    key ? `"${key}":` : `"${content.replace(/\\'/g, "'").replace(/\\?"/g, '\\"')}"`,
  );
  try {
    return JSON.parse(json);
  } catch {
    return text;
  }
}
