import { attempt } from "../guarded";
import { asRecord } from "../values/objects";

/**
 * Browsers report a resource that didn't load with the same event as a script error. Only the resource's comes
 * from an element and has no details.
 */
export function isResourceFailure(event: ErrorEvent): event is ErrorEvent & { target: Element } {
  const { target, message, filename, lineno, colno } = event;
  return !!asRecord(target).tagName && !message && !filename && !lineno && !colno;
}

/** An error's stack without the first line, which repeats the message. */
export function stackFrames(error: unknown) {
  const stack = String(readMember(error, "stack") || "");
  const end = stack.indexOf("\n");
  return end < 0 ? "" : stack.slice(end + 1);
}

/** Anything can be thrown, even what throws when it is read, such as a cross-origin window. */
export const readMember = (thrown: unknown, name: string) => attempt(() => asRecord(thrown)[name]);
