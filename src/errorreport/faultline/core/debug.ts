import { attempt } from "../../../shared/guarded";

/** With this in a page's URL, all records are sent without sampling, and printed. */
export const isDebug = () => location.href.includes("fwlz_debug");

/** Writes to the console, which pages may have replaced or removed. */
export function print(level: "log" | "warn" | "error", ...args: unknown[]) {
  attempt(() => console[level](...args));
}

export function printInDebug(error: unknown) {
  if (isDebug()) print("error", error);
}

/** Calls back to the page. What its callback throws is shown to its developer, and stops nothing. */
export const callBack = <Args extends unknown[]>(
  callback?: ((...args: Args) => void) | null,
  ...args: Args
) =>
  attempt(
    () => callback?.(...args),
    (error) => print("error", error),
  );

/** Runs a step of the reporter. Its failure never reaches the page; only debug mode shows it. */
export const quietly = <Result>(step: () => Result) => attempt(step, printInDebug);
