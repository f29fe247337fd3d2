import type { ModuleInfo } from "../shared/page-data";
import type { ClassMap } from "./ability-context";
import { type LoadModules, mainExport } from "./load-modules";

declare global {
  interface Window {
    /** Set by the page: the browser understands the modules' "index-es6" builds. */
    __supportsES6?: boolean | string;
  }
}

/** The classes of a page's modules by full name; one that can't be had is missing. */
export function fetchClasses(load: LoadModules, modules: Pick<ModuleInfo, "fullName">[]) {
  const entry = typeof window === "undefined" || window.__supportsES6 ? "/index-es6" : "/index";
  return fetchEntries(
    load,
    modules.map(({ fullName }) => ({ fullName, entry })),
  );
}

export async function fetchEntries(load: LoadModules, modules: { fullName: string; entry: string }[]) {
  const loaded = await load(modules.map(({ fullName, entry }) => fullName + entry));
  const classes: ClassMap = {};
  for (const { fullName, entry } of modules) {
    const found = mainExport(loaded[fullName + entry]);
    if (found) classes[fullName] = found;
  }
  return classes;
}
