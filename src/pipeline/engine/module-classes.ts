import type { ModuleInfo } from "../../pagedata/api";
import { type ModuleLoading, mainExport } from "./load-modules";
import type { ClassMap } from "./store-values";

/** The classes of a page's modules by full name; one that isn't loaded is missing. */
export function fetchClasses(loading: ModuleLoading, modules: Pick<ModuleInfo, "fullName">[]) {
  const entry = typeof window === "undefined" || window.__supportsES6 ? "/index-es6" : "/index";
  const named = modules.filter(({ fullName }) => fullName && typeof fullName === "string");
  return fetchEntries(
    loading,
    named.map(({ fullName }) => ({ fullName, entry })),
  );
}

export async function fetchEntries(loading: ModuleLoading, modules: { fullName: string; entry: string }[]) {
  await loading.load(modules.map(({ fullName, entry }) => fullName + entry));
  // Names come from page data: "constructor" must find no class.
  const classes: ClassMap = Object.create(null);
  for (const { fullName, entry } of modules) {
    const found = mainExport(loading.exportsOf(fullName + entry));
    if (found) classes[fullName] = found;
  }
  return classes;
}
