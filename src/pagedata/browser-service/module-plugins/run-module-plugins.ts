/*
 * Runs the enabled plugins one after another, so each works on the draft that the earlier ones
 * left; their order in the array therefore affects the result.
 */
import { isTrue } from "../../../shared/values/flags";
import { asRecord, valueAt } from "../../../shared/values/objects";
import type { Context, Draft, ModulePlugin } from "../types";
import { abTest } from "./ab-test";
import { affiliateFilter, areaFilter } from "./filters";
import { floorDynamic, floorSorting } from "./floor-order";
import { pageRules, ruleFilter } from "./rules";
import { smartPage } from "./smart-page";
import { smartUI } from "./smart-ui";

const plugins: ModulePlugin[] = [
  smartPage,
  floorDynamic,
  affiliateFilter,
  floorSorting,
  abTest,
  areaFilter,
  ruleFilter,
  pageRules,
  smartUI,
];

/** Runs the plugins that the page has switched on. A redirect makes the result another page's draft. */
export async function runModulePlugins(given: Draft, context: Context) {
  let draft = given;
  // Read once from the given draft: after a redirect, the remaining plugins keep these
  // configurations but work on the new draft.
  const configs = draft.pageInfo.plugins;
  for (const { name, runMode, handle } of plugins) {
    const config = asRecord(valueAt(configs, name));
    // Plugins with `runMode` "all" run even when the draft asks to skip plugins.
    if (!isTrue(config.enable) || (runMode !== "all" && draft.skipPluginProcess)) continue;
    draft = (await handle(config, draft, context)) || draft;
  }
  return draft;
}
