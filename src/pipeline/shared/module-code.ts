import type { ModuleInfo } from "../../pagedata/api";
import type { AbilityContext, Store } from "../engine/ability-context";

/** Tells the page's loader where the modules that its data names lie. */
export function applySeed(store: Store) {
  const seed = store.get("pageData.seed");
  if (!seed) return;
  window.g_config ??= {};
  window.g_config.seed = seed;
  window.require?.config(seed);
}

/** Has the code of a screen on its way as soon as its data is there. */
export function prefetchCode({ store, module }: AbilityContext, modules: ModuleInfo[]) {
  applySeed(store);
  module.prefetch?.(modules);
}
