import { globalScope } from "../shared/runtime";
import { assetsHost } from "../shared/settings/cdn";

const retryAfterMs = 3000;
/** Where everything takes long, a second request would only hold up the others: it waits for this many times as long. */
const patience = 1.5;

/** How long the slowest script of our CDN has taken so far; those of others say nothing about it. */
function slowestScriptMs() {
  const resources = globalScope.performance?.getEntriesByType?.("resource") ?? [];
  const scripts = resources.filter(({ name }) => name.includes(assetsHost) && name.endsWith(".js"));
  return Math.max(0, ...scripts.map(({ duration }) => duration));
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
