import type { ModuleInfo } from "../../pagedata/api";
import type { Store } from "../engine/ability-context";

/** The modules whose code has failed or is late. Default: of all screens so far. */
export function modulesWithoutCode(
  store: Store,
  modules: ModuleInfo[] = store.get("pageData.modules") ?? [],
) {
  const classes = store.get("moduleDefineMap") ?? {};
  return modules.filter(({ fullName }) => !classes[fullName]);
}

export function lacksAllCode(store: Store) {
  const count = store.get("pageData.modules")?.length ?? 0;
  return count > 0 && modulesWithoutCode(store).length === count;
}
