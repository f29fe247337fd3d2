import { globalScope } from "../shared/runtime";

const retryAfterMs = 3000;
/** Where everything takes long, a second request would only hold up the others: it waits for this many times as long. */
const patience = 1.5;

/** How long the slowest script has taken so far. */
function slowestScriptMs() {
  const resources = globalScope.performance?.getEntriesByType?.("resource") ?? [];
  return Math.max(0, ...resources.filter(({ name }) => name.endsWith(".js")).map(({ duration }) => duration));
}

/**
 * Has the loader request a module by itself if it takes unusually long: a file that came in the same combo may hang.
 * Returns a function that calls that off.
 */
export function retryWhenLate(loader: { retry?(ids: string[]): void } | undefined, id: string) {
  const delayMs = Math.max(retryAfterMs, slowestScriptMs() * patience);
  const timer = setTimeout(() => loader?.retry?.([id]), delayMs);
  return () => clearTimeout(timer);
}
