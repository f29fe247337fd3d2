import { cutText } from "../../../shared/reporting/finite-json";
import { asRecord, isPlainObject } from "../../../shared/values/objects";
import type { LogRecord } from "../core/log-record";
import { parseStack } from "./parse-stack";
import { errorKeys, serialize } from "./serialize";

/** The record for the arguments of `window.onerror`. */
export function uncaughtErrorRecord(...[msg, file, line, col, error]: unknown[]): LogRecord {
  // All that browsers reveal of an error in a cross-origin script.
  if (msg === "Script error.") return { msg, file: "", line: 0, col: 0, sampling: 1 };
  // Some callers pass the error event in place of its message.
  const { message, filename, lineno, colno } = asRecord(msg);
  if (message) return uncaughtErrorRecord(message, filename, lineno, colno, error);
  return {
    msg: cutText(msg),
    file,
    line,
    col,
    stack: JSON.stringify(parseStack(error)),
    type: "error",
    sampling: 1,
  };
}

/** What page code reports: a record, or a value that it caught. */
export const toRecord = (value: unknown) => (isPlainObject(value) ? value : caughtErrorRecord(value));

function caughtErrorRecord(error: unknown): LogRecord {
  const parsed = parseStack(error);
  const { line, col } = parsed.stack[0] || {};
  const { message, url } = asRecord(error);
  return { msg: cutText(message || String(error)), file: url, line, col, stack: JSON.stringify(parsed) };
}

const rejectionMessage = (reason: unknown, inheritedKeys?: string[]) =>
  `unhandledrejection:${serialize(reason, inheritedKeys)}`;

// The record of a rejected promise, from the newest form to the oldest. Without a sampling, the page's holds.
export const rejectionRecord = (reason: unknown) => ({
  message: rejectionMessage(reason, errorKeys),
  type: "error",
  sampling: 1,
});
export const sampledRejectionRecord = (reason: unknown) => ({
  message: rejectionMessage(reason),
  type: "error",
});
export const untypedRejectionRecord = (reason: unknown) => ({ message: rejectionMessage(reason) });
