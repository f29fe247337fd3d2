import type { AbilityContext } from "../engine/ability-context";

/** Brings the code of the page's modules: `moduleDefineMap` holds their classes by full name. */
export default async function (this: AbilityContext) {
  const { store } = this;
  this.hook("beforeModuleLoader");
  if (store.get("env.isNode")) {
    store.set("moduleDefineMap", { ...store.get("ssr.module") });
  } else {
    const seed = store.get("pageData.seed");
    if (seed) {
      const page = window as any;
      page.g_config ??= {};
      page.g_config.seed = seed;
      page.require.config(seed);
    }
    store.set("moduleDefineMap", await this.module.fetchAll(store.get("pageData.modules") ?? []));
  }
  this.hook("afterModuleLoader");
}
