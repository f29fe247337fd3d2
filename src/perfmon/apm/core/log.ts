import { attempt } from "../../../shared/guarded";

const prefix = "[Kelv-APM]";
const debugLevel = 3;

let isDebugging = false;

export function setLogLevel(level: number) {
  isDebugging = level >= debugLevel;
}

/** Printed at every log level: what the site's developer has to fix. */
export const warn = (...parts: unknown[]) => console.warn(prefix, ...parts);

export function debug(...parts: unknown[]) {
  if (isDebugging) console.log(prefix, ...parts);
}

/** The action's result. What it throws goes to the console, never into the page. */
export const caught = <Result>(action: () => Result) => attempt(action, warn);
