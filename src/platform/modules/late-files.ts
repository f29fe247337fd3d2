import { globalScope } from "../../shared/runtime";
import { assetsHost } from "../../shared/settings/cdn";

const patienceMs = 3000;
/** Where everything takes long, a second request would only hold up the others: it waits for this many times as long. */
const patience = 1.5;

/** How long the slowest script of our CDN has taken so far; those of others say nothing about it. */
function slowestScriptMs() {
  const resources = globalScope.performance?.getEntriesByType?.("resource") ?? [];
  const scripts = resources.filter(({ name }) => name.includes(assetsHost) && name.endsWith(".js"));
  return Math.max(0, ...scripts.map(({ duration }) => duration));
}

/** Calls back when a file that is asked for now, and hasn't come by then, takes unusually long. */
export function whenLate(callback: () => void) {
  setTimeout(callback, Math.max(patienceMs, slowestScriptMs() * patience));
}
