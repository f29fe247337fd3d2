import { globalScope } from "../../shared/runtime";
import { isTrue } from "../../shared/values/flags";
import { pageStatusAt } from "../page-status";
import type { Screen } from "../read-document";
import type { PageCtx } from "./types";

/**
 * Makes the server's time a number. The page's status is worked out anew where the service's can't be trusted: in
 * the app's offline package, and when the URL previews another time.
 */
export function checkPageTime(
  { pageUrlParams }: Pick<PageCtx, "pageUrlParams">,
  { sysInfo, pageInfo }: Screen,
) {
  if (!sysInfo) return;
  if (sysInfo.serverTime) sysInfo.serverTimeString = sysInfo.serverTime = Number(sysInfo.serverTime);
  const previewTime = pageUrlParams.zvh_system_time;
  if (previewTime) {
    // Safari reads a date with a blank before the time only with slashes.
    const timeMs = Date.parse(String(previewTime).replace(/-/g, "/"));
    if (Number.isNaN(timeMs)) console.error("invalid zvh_system_time:", previewTime);
    else sysInfo.serverTime = timeMs;
  }
  if (pageInfo && (previewTime || isTrue(globalScope.__isZcache))) {
    pageInfo.pageStatus = pageStatusAt(Number(sysInfo.serverTime), pageInfo);
  }
}
