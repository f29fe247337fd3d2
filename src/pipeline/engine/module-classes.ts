import type { ModuleInfo } from "../../pagedata/api";
import { type ModuleLoading, mainExport, type Wait } from "./load-modules";
import type { ClassMap } from "./store-values";

type Named = Pick<ModuleInfo, "fullName">;

/** The module ids of classes, by full name. */
const classIds = (modules: Named[]) => {
  const entry = typeof window === "undefined" || window.__supportsES6 ? "/index-es6" : "/index";
  return modules
    .filter(({ fullName }) => fullName && typeof fullName === "string")
    .map(({ fullName }) => ({ fullName, entry }));
};

const idOf = ({ fullName, entry }: { fullName: string; entry: string }) => fullName + entry;

/** The classes of a page's modules by full name; one that isn't loaded is missing. */
export const fetchClasses = (loading: ModuleLoading, modules: Named[], wait?: Wait) =>
  fetchEntries(loading, classIds(modules), wait);

/** Has their code on its way before anybody waits for it. */
export const prefetchClasses = (loading: ModuleLoading, modules: Named[]) => {
  loading.whenSettled(classIds(modules).map(idOf));
};

export const isClassUnderWay = (loading: ModuleLoading, module: Named) =>
  classIds([module]).some((entry) => loading.isUnderWay(idOf(entry)));

export async function fetchEntries(
  loading: ModuleLoading,
  modules: { fullName: string; entry: string }[],
  wait?: Wait,
) {
  await loading.load(modules.map(idOf), wait);
  // Names come from page data: "constructor" must find no class.
  const classes: ClassMap = Object.create(null);
  for (const module of modules) {
    const found = mainExport(loading.exportsOf(idOf(module)));
    if (found) classes[module.fullName] = found;
  }
  return classes;
}
