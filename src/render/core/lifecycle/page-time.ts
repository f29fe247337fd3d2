import type { PageInfo, SysInfo } from "../../../pagedata/api";
import { mallActivityHost } from "../../../shared/settings/mall";
import { mallHomeHost } from "../../../shared/settings/sites";
import { safeUrl } from "../../../shared/urls/safe-url";
import { isTrue } from "../../../shared/values/flags";
import { asString } from "../../../shared/values/objects";

/** Where visitors go instead of a page that hasn't started or has ended; undefined while it runs. */
export function redirectOutsideRunTime(pageInfo: PageInfo, sysInfo?: SysInfo) {
  // The time in a fallback document is when that was made.
  const serverTime = isTrue(sysInfo?.isBottomData) ? 0 : Math.floor(Number(sysInfo?.serverTime));
  const now = serverTime > 0 ? serverTime : Date.now();
  const campaign = pageInfo.$act;

  if (now < parseChinaTime(pageInfo.startTime || campaign?.extranetTime)) {
    return `//${mallActivityHost}/wow/act/14700/building`;
  }
  if (now > (Number(pageInfo.offlineTime) || parseChinaTime(campaign?.endTime))) {
    return safeUrl(pageInfo.offlineUrl || campaign?.offlineUrl) || `//${mallHomeHost}/`;
  }
  return undefined;
}

/** "2026-12-01 10:00:00"; NaN, which nothing is before or after, for anything else. */
const parseChinaTime = (time: unknown) =>
  time ? Date.parse(`${asString(time).replace(" ", "T")}+08:00`) : Number.NaN;
