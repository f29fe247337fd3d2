import { attempt } from "../guarded";
import { asRecord } from "../values/objects";
import { cutText } from "./finite-json";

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
  const stack = readText(error, "stack");
  const end = stack.indexOf("\n");
  return end < 0 ? "" : stack.slice(end + 1);
}

/** Anything can be thrown, even what throws when it is read, such as a cross-origin window. */
export const readMember = (thrown: unknown, name: string) => attempt(() => cutText(asRecord(thrown)[name]));

/** The same as text; "" for what has no such form. */
export const readText = (thrown: unknown, name: string) =>
  attempt(() => String(readMember(thrown, name) || "")) ?? "";

/** What a rejection says, if only that it is one. */
export const rejectionMessage = ({ reason, type }: PromiseRejectionEvent) =>
  typeof reason === "string" ? cutText(reason) : readMember(reason, "message") || type;
