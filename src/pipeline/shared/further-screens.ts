import { isTrue } from "../../shared/values/flags";
import type { AbilityContext, Store } from "../engine/ability-context";

// A page arrives in screens. While a further one is to come, rows beyond the first screen's budget wait for
// it; its arrival runs the later steps again, and they show the waiting rows first.

/** Is a further screen on its way? What is held back for it waits as long as this holds. */
export function expectsFurtherScreen(store: Store) {
  return isTrue(store.get("pageData.hasMoreModules"));
}

/**
 * No further screen comes: none was requested, or it was cancelled, or it failed. The later steps run once
 * more, so that nothing stays held back.
 */
export function endFurtherScreens(context: AbilityContext) {
  if (!expectsFurtherScreen(context.store)) return;
  context.store.set("pageData.hasMoreModules", false);
  context.tube.rerun?.();
}
