import { relative } from "node:path";
import type { InputOptions } from "rolldown";
import { root } from "./paths.ts";

/** What an error says, for whoever has broken a source. The bundler's messages have stacks in them. */
export const messageOf = (error: unknown) =>
  (error instanceof Error ? error.message : String(error)).replace(/\n +at .*/g, "").trim();

/** The same as an error of its own, which names the broken file. A stack would only lead into the build. */
export function sourceError(reason: unknown, file?: string) {
  const error = new Error(`${file ? `${relative(root, file)}: ` : ""}${messageOf(reason)}`);
  error.stack = error.message;
  return error;
}

/**
 * What the bundler only warns of, such as a package that it can't find, doesn't run in browsers. A warning would be
 * seen once: the next build takes the result from the cache.
 */
export const refuseWarnings: InputOptions["onLog"] = (level, log, report) =>
  report(level === "warn" ? "error" : level, log);
