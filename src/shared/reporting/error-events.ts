import { watchDeparture } from "../departure";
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

/**
 * Calls back with each resource that can't be loaded, until the returned function is called. Those that WebKit cancels
 * because the page is being left don't count.
 */
export function watchResourceFailures(onFailure: (element: Element) => void) {
  const departure = watchDeparture();
  const listener = (event: ErrorEvent) => {
    if (isResourceFailure(event) && !departure.isUnderWay()) onFailure(event.target);
  };
  // In the capture phase: these events don't bubble.
  window.addEventListener("error", listener, true);
  return () => window.removeEventListener("error", listener, true);
}

/** `draw@https://…:1:2`, `https://…:1:2`, `map@[native code]` */
const safariFrame = /^[^:]*(:https?)?:\/\/.*:\d+$|\[native code]$/;

/** The frames of a stack. In Chromium the first line repeats the message; in Safari and Firefox it is a frame, too. */
export function frameLines(stack: string) {
  const lines = stack.split("\n");
  return safariFrame.test(lines[0]!) ? lines : lines.slice(1);
}

export const stackFrames = (error: unknown) => frameLines(readText(error, "stack")).join("\n");

/** Anything can be thrown, even what throws when it is read, such as a cross-origin window. */
export const readMember = (thrown: unknown, name: string) => attempt(() => cutText(asRecord(thrown)[name]));

/** The same as text; "" for what has no such form. */
export const readText = (thrown: unknown, name: string) =>
  attempt(() => String(readMember(thrown, name) || "")) ?? "";

/** What fetch rejects with when no response comes: in WebKit, Chromium and Firefox. */
const isNetworkError = (message: string) => /^(load failed|failed to fetch|networkerror )/i.test(message);

/**
 * Calls back with each rejection that nobody has handled, until the returned function is called. A request that the
 * browser cancels because the page is being left has not failed.
 */
export function watchRejections(onRejection: (event: PromiseRejectionEvent) => void) {
  const departure = watchDeparture();
  const listener = (event: PromiseRejectionEvent) => {
    const isCancelled = departure.isUnderWay() && isNetworkError(readText(event.reason, "message"));
    if (!isCancelled) onRejection(event);
  };
  window.addEventListener("unhandledrejection", listener);
  return () => window.removeEventListener("unhandledrejection", listener);
}

/** What a rejection says, if only that it is one. */
export const rejectionMessage = ({ reason, type }: PromiseRejectionEvent) =>
  typeof reason === "string" ? cutText(reason) : readMember(reason, "message") || type;
