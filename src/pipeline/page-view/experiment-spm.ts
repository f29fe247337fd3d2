import type { Store } from "../engine/ability-context";
import { dataModuleId, type ModuleInfo } from "../shared/page-data";

/** Modules in an experiment get a position of their own, so that its variants can be told apart. */
export function markExperiments(store: Store) {
  const modules: ModuleInfo[] = store.get("pageData.modules") ?? [];
  const unmarked = modules.filter(({ abtest, spm }) => abtest && !spm);
  for (const module of unmarked) module.spm = `${dataModuleId(module)}/${module.abtest}`;
  if (unmarked.length) store.set("pageData.modules", modules);
}
