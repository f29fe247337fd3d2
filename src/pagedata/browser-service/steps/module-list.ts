import { flatMap } from "../../../shared/values/arrays";
import { isTrue } from "../../../shared/values/flags";
import { dataModuleId, moduleKey } from "../../page-document";
import { runModulePlugins } from "../module-plugins/run-module-plugins";
import type { Context, Draft } from "../types";

/** The module list stays as it is: for testers and editors, who want to see all, and once a first screen has fixed it. */
export function getSkipPluginProcess({ sysInfo, fri }: Draft, { query, previewEnv }: Context) {
  const isStaffTest = isTrue(query.tqH5test) && isTrue(sysInfo.isOrvqIntranet);
  return isStaffTest || previewEnv === "maintain" || !!fri.moduleIdList;
}

/** On the first screen the plugins decide on the page's modules and their order. Later screens repeat that. */
export async function fixModuleList(given: Draft, context: Context) {
  given.skipPluginProcess = getSkipPluginProcess(given, context);
  const { modules, fri } = given;
  if (fri.moduleIdList) {
    const ids = [...new Set(fri.moduleIdList.map(String))];
    given.modules = flatMap(ids, (id) => modules.filter((module) => moduleKey(module) === id));
  }
  const draft = await runModulePlugins(given, context);
  draft.fri.moduleIdList = draft.modules.map((module) => dataModuleId(module) ?? "");
  return draft;
}
