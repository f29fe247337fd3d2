import { isFalse, isTrue } from "../../../shared/values/flags";
import { valueAt } from "../../../shared/values/objects";
import { type ModuleInfo, moduleKey } from "../../page-document";
import { findTags } from "../../slots/data-tag";
import { settings } from "../settings";
import type { Context, Draft } from "../types";

/** The tags in a module's data; none when the module fetches its slots itself. */
export function tagsOf({ data }: Draft, module: ModuleInfo) {
  return isFalse(valueAt(module.jumbrel, "enable")) ? [] : findTags(data, moduleKey(module));
}

/** Whether the module waits for a slot. Slots with static content come so fast that they don't count. */
export const checkModuleDynamic = (draft: Draft, module: ModuleInfo) =>
  tagsOf(draft, module).some(({ tag }) => !isTrue(tag.__data_from_static));

function budgetsOf({ isFirstScreen, pageInfo }: Draft) {
  const { firstScreenModAmount, firstScreenDynamicAmount, fellowScreenDynamicAmount } =
    pageInfo.jumbrelConfig ?? {};
  const maxDynamic = isFirstScreen
    ? firstScreenDynamicAmount || settings.MAX_FIRST_SCREEN_DYNAMIC_MODULE_AMOUNT
    : fellowScreenDynamicAmount || settings.MAX_FOLLOWING_SCREEN_DYNAMIC_MODULE_AMOUNT;
  const maxModules = (isFirstScreen && firstScreenModAmount) || settings.MAX_ONE_SCREEN_MODULE_AMOUNT;
  return { maxModules: Number(maxModules), maxDynamic: Number(maxDynamic) };
}

/** Keeps the next modules that the page lacks, as many as fit into one screen's budgets, and at least one. */
export function split(draft: Draft, { excludes = "" }: Context) {
  const { maxModules, maxDynamic } = budgetsOf(draft);
  const delivered = excludes.split(";").filter((id) => id.trim());
  const candidates = draft.modules.filter((module) => !delivered.includes(moduleKey(module)));
  let dynamicCount = 0;
  const firstOverBudget = candidates.findIndex((module, index) => {
    if (checkModuleDynamic(draft, module)) dynamicCount++;
    return dynamicCount > maxDynamic || index + 1 > maxModules;
  });
  draft.modules = firstOverBudget < 0 ? candidates : candidates.slice(0, Math.max(firstOverBudget, 1));
  draft.hasMoreModules = draft.modules.length < candidates.length;
}
