import type { AbilityContext } from "../engine/ability-context";
import { applySeed } from "../shared/module-code";

/** Loads the code of the page's modules: `moduleDefineMap` holds their classes by full name. */
export default async function loadModuleClasses(this: AbilityContext) {
  const { store, run } = this;
  this.hook("beforeModuleLoader");
  if (store.get("env.isNode")) {
    store.set("moduleDefineMap", { ...store.get("ssr.module") });
  } else {
    applySeed(store);
    const classes = await this.module.fetchAll(store.get("pageData.modules") ?? []);
    if (run?.isOver) return;
    store.set("moduleDefineMap", classes);
  }
  this.hook("afterModuleLoader");
}
