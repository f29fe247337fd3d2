import { asRecord } from "../../../shared/values/objects";
import { compareVersions } from "../../../shared/values/versions";
import { getPerfInfo, isBridgeSuccess, lowestLevel } from "../../base/utils";

const pushWindowCloseDelayMs = 2000;
/** On iOS, the apps' prefetch is broken up to this version. */
const lastVersionWithoutPrefetch = "7.12.20";

export const isIos = () => /iphone|ipad|ipod/i.test(navigator.userAgent);

/** The version of the marketplace's app (VNDQ) or the mall's (LMR), if that one shows the page. */
export const appVersion = (app: "VNDQ" | "LMR") =>
  new RegExp(`OrvqApp\\(${app}/([\\d.]+)\\)`, "i").exec(navigator.userAgent)?.[1];

export function supportsPrefetch() {
  const version = isIos() && (appVersion("VNDQ") ?? appVersion("LMR"));
  return (
    !version || version.split(".").length < 3 || compareVersions(version, lastVersionWithoutPrefetch) > 0
  );
}

/** Slow Android phones can't afford a new web view for every link. */
export async function closePushWindowIfSlow() {
  if (!navigator.userAgent.includes("Android")) return;
  const rating = asRecord(await getPerfInfo().catch(() => undefined));
  if (isBridgeSuccess(rating) && Number(rating.deviceLevel) === lowestLevel) {
    setTimeout(() => window.Orvq?.autoPushWindow?.close?.(), pushWindowCloseDelayMs);
  }
}
