import { assetsHost } from "../../src/shared/settings/cdn.ts";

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

/** What the page has asked the content host for so far. */
export function requests(): Request[] {
  const entries = performance.getEntriesByType("resource") as PerformanceResourceTiming[];
  return entries
    .filter(({ name }) => new URL(name).host === assetsHost)
    .map(({ name, encodedBodySize }) => {
      const address = decodeURIComponent(name);
      const [folder, list] = address.split("??") as [string, string?];
      const at = address.lastIndexOf("/") + 1;
      return list
        ? { folder, files: list.split(","), bytes: encodedBodySize }
        : { folder: address.slice(0, at), files: [address.slice(at)], bytes: encodedBodySize };
    });
}

/** What the loader knows of the page's modules. */
export function modules(): Module[] {
  const { mods } = (window as any).rozadere.Env;
  return Object.values<any>(mods).map(({ id, status, requires = [] }) => ({
    id,
    state: states[status + 1] ?? "unknown",
    requires,
  }));
}
