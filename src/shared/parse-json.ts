/** The value of a JSON text; nothing when the text is none. */
export function parseJson(text: unknown): any {
  try {
    return JSON.parse(text as string);
  } catch {
    return undefined;
  }
}
