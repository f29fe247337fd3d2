import { parseStack } from "./parse-stack";
import { quietly } from "./quietly";
import type { Reporter } from "./reporter";
import type { LogRecord } from "./senders";
import { valueText } from "./value-text";

/** Reports what no code of the page caught. The page's own error handler runs first, as before. */
export function reportUncaught(reporter: Reporter) {
  window.addEventListener("unhandledrejection", ({ reason }) => {
    quietly(() => {
      if (reason === undefined || reason === null || !reporter._hasRoom()) return;
      reporter.push({ message: `unhandledrejection:${valueText(reason)}`, type: "error", sampling: 1 });
    });
  });

  const previous = window.onerror;
  window.onerror = function (...details) {
    quietly(() => {
      if (previous) previous.apply(this, details);
      if (reporter._hasRoom()) reporter.push(uncaughtRecord(...details));
    });
  };
}

function uncaughtRecord(msg: any, file?: string, line?: number, col?: number, error?: unknown): LogRecord {
  // All that browsers tell of a failure in a script of another origin.
  if (msg === "Script error.") return { msg, file: "", line: 0, col: 0, sampling: 1 };
  const { message, filename, lineno, colno } = msg || {};
  if (message) return uncaughtRecord(message, filename, lineno, colno, error);
  return { msg, file, line, col, stack: JSON.stringify(parseStack(error)), type: "error", sampling: 1 };
}

/** The record of a value that page code caught and pushed as it was. */
export function caughtRecord(error: any): LogRecord {
  const parsed = parseStack(error);
  const { line, col } = parsed.stack[0] || ({} as LogRecord);
  return { msg: error.message || String(error), file: error.url, line, col, stack: JSON.stringify(parsed) };
}
