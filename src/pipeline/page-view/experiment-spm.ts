import { dataModuleId } from "../../pagedata/api";
import type { Store } from "../engine/ability-context";

/** Modules in an experiment get an SPM code of their own, so that its variants can be told apart. */
export function markExperiments(store: Store) {
  const modules = store.get("pageData.modules") ?? [];
  const unmarked = modules.filter(({ abtest, spm }) => abtest && !spm);
  for (const module of unmarked) module.spm = `${dataModuleId(module)}/${module.abtest}`;
  if (unmarked.length) store.set("pageData.modules", modules);
}
