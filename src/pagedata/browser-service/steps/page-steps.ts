import { valueAt } from "../../../shared/values/objects";
import { type ModuleInfo, moduleKey } from "../../page-document";
import { pageStatusAt } from "../../page-status";
import { campaignPageId, dropModules, listsId, parseBuilderTime } from "../draft";
import type { Context, Draft } from "../types";
import { getSkipPluginProcess } from "./module-list";

/** Drops the modules that are not shown at this time, or that the campaign bars from this page. */
export function filterModules(draft: Draft, context: Context) {
  const pageId = campaignPageId(draft);
  draft.pageInfo.campaignPageId = pageId;
  draft.skipPluginProcess ??= getSkipPluginProcess(draft, context);
  if (!draft.isFirstScreen || !draft.modules.length) return;
  const timeMs = Number(draft.sysInfo.serverTime);
  if (!draft.skipPluginProcess) dropModules(draft, (module) => !isShownAt(timeMs, module));
  const blackList = valueAt(draft.pageInfo.$act, "globalConfig", "gctrlModBlackList");
  dropModules(draft, (module) => pageId && listsId(valueAt(blackList, moduleKey(module)), pageId));
}

function isShownAt(timeMs: number, { settings }: ModuleInfo) {
  const { onlineTime, offlineTime } = settings ?? {};
  const hasBegun = !onlineTime || timeMs >= parseBuilderTime(onlineTime);
  return hasBegun && (!offlineTime || timeMs < parseBuilderTime(offlineTime));
}

export function setPageStatus({ pageInfo, sysInfo }: Draft) {
  pageInfo.pageStatus = pageStatusAt(Number(sysInfo.serverTime), pageInfo);
}

/** After a redirect the page's path is not the one that the URL names, and the client must not mind. */
export function markRedirect({ pageInfo }: Draft, { redirectPage }: Context) {
  if (redirectPage) pageInfo.noCheckPagePath = true;
}

/** Only the first screen of a web page needs to say where the modules' code lies. */
export function removeSeed(draft: Draft, { excludes }: Context) {
  if (draft.device === "native" || draft.removeSeed === true || excludes) delete draft.seed;
}
