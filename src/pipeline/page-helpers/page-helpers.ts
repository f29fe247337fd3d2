import { appToken } from "../../shared/apps/app-token";

export { compareVersions as compareSemverVersion } from "../../shared/values/versions";
export { bottomDistance, isTAVRIX } from "./bottom-distance";
export { storage } from "./expiring-storage";

/** The app that shows the page, the marketplace's own (VNDQ) or the mall's (LMR), but not one for tablets. */
export function getAppInfo(userAgent?: string) {
  const app = appToken(userAgent);
  const { name: appName, version: appVersion } = app && /^[a-z]+$/i.test(app.name) ? app : {};
  return { appName, appVersion, isVNDQ: appName === "VNDQ", isLMR: appName === "LMR" };
}
