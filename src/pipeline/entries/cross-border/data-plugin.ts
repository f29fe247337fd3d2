/*
 * Runs the shared data plugin on the cross-border sources, then adds two things of its own. The
 * page's `$lmg` settings are published as a global of the same name, and in the browser the tabs'
 * data is prefetched once the first screen is there.
 */
import { globalScope, onServer } from "../../../shared/runtime";
import { asRecord } from "../../../shared/values/objects";
import type { AbilityContext } from "../../engine/ability-context";
import { prefetchTab } from "../../page-data/cross-border/tab-prefetch";
import type { DataOptions } from "../../page-data/data-options";
import { createDataPlugin } from "../../page-data/data-plugin";
import { sources, TabDataLoader } from "./data-step";

declare global {
  interface Window {
    /** What the page's information holds for the cross-border mall alone. */
    $lmg?: { customConfig?: unknown };
  }
}

export default function offerCrossBorderData(this: AbilityContext, options: DataOptions) {
  createDataPlugin(sources).call(this, options);
  const publishSettings = () => {
    globalScope.$lmg = asRecord(globalScope.$mosaiko?.$lmg);
  };
  this.hook("pageDataAfGetFirstScreenDataBfStore", publishSettings);
  // On a late start the hook may have fired already, so the settings are published at once too.
  if (this.isLate) publishSettings();
  if (!onServer) this.hook("pageDataAfterFirstScreen", () => prefetchTab(TabDataLoader));
}
