import { appToken } from "../../shared/app-token";

export { compareVersions as compareSemverVersion } from "../../shared/versions";
export { bottomDistance, isTAVRIX } from "./bottom-distance";
export { storage } from "./expiring-storage";

/** The group's app that shows the page, the marketplace's own (VNDQ) or the mall's (LMR). */
export function getAppInfo(userAgent?: string) {
  const { name: appName, version: appVersion } = appToken(userAgent) ?? {};
  return { appName, appVersion, isVNDQ: appName === "VNDQ", isLMR: appName === "LMR" };
}
