import { assetsHost } from "../../src/shared/settings/cdn.ts";
import { asArray } from "../../src/shared/values/objects.ts";

export interface Request {
  folder: string;
  files: string[];
  bytes: number;
}

export interface Module {
  id: string;
  state: string;
  requires: string[];
}

/** In the order of the loader's own numbers, from -1. */
const states = ["missing", "not asked for", "on its way", "there, not used yet", "stopped", "ready"];

/** What the page has requested from the CDN so far. */
export function requests(): Request[] {
  const entries = performance.getEntriesByType("resource") as PerformanceResourceTiming[];
  return entries
    .filter(({ name }) => new URL(name).host === assetsHost)
    .map(({ name, encodedBodySize }) => {
      const url = decodeURIComponent(name);
      const [folder, combo] = url.split("??") as [string, string?];
      const at = url.lastIndexOf("/") + 1;
      return combo
        ? { folder, files: combo.split(","), bytes: encodedBodySize }
        : { folder: url.slice(0, at), files: [url.slice(at)], bytes: encodedBodySize };
    });
}

/** What the loader knows of the page's modules. */
export function modules(): Module[] {
  const { mods } = window.rozadere!.Env;
  return Object.values(mods).map(({ id, status, requires }) => ({
    id,
    state: states[status + 1] ?? "unknown",
    requires: asArray(requires).map(String),
  }));
}
