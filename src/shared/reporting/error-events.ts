/**
 * Browsers tell of a resource that didn't load by the same event as of a script error. Only the first one
 * comes from an element and has nothing to say.
 */
export function isResourceFailure({ target, message, filename, lineno, colno }: ErrorEvent) {
  return !!(target as Element | null)?.tagName && !message && !filename && !lineno && !colno;
}

/** The calls that led to an error: its stack without the first line, which repeats the message. */
export function callsOf(error: unknown) {
  const stack = String(memberOf(error, "stack") || "");
  const end = stack.indexOf("\n");
  return end < 0 ? "" : stack.slice(end + 1);
}

/** Anything can be thrown, also what forbids to look at it, such as the window of another site. */
export function memberOf(thrown: any, name: string): unknown {
  try {
    return thrown[name];
  } catch {
    return undefined;
  }
}
