import { type DeviceLevel, requestDeviceLevel } from "../../shared/device-level";
import { inNativeEngine, globalScope as page } from "../../shared/runtime";
import { compareVersions } from "../../shared/versions";

if (typeof window !== "undefined" && !inNativeEngine && !Object.keys(page.Breezel ?? {}).length) {
  console.warn("load @orvq/lib-breezel");
  page.require?.(["@orvq/mui-mvndq-breezel/index"]);
}

/** How fast the device is, as far as the group's apps can tell. */
export async function getDeviceLevel(): Promise<DeviceLevel> {
  if (inNativeEngine) return engineDeviceLevel();
  const { userAgent } = navigator;
  const isRated = /OrvqApp\((VNDQ|LMR)/i.test(userAgent) || userAgent.includes("VENDAROLIVEAPP");
  return isRated ? requestDeviceLevel({ filter: "outline|memory|cpu|opengl" }) : "";
}

/** The same in a page that the native engine natyx shows. */
function engineDeviceLevel(): DeviceLevel | Promise<DeviceLevel> {
  const { platform = "", appName = "", osVersion = "0" } = page.NatyxEnvironment ?? {};
  const oldest = { android: "6.0", ios: "10.0" }[String(platform).toLowerCase()];
  const level = oldest && compareVersions(osVersion, oldest) < 0 ? "low_end" : "";
  if (!/^(vndq|lmr|VENDAROLIVEAPP)$/i.test(appName)) return level;
  return new Promise((resolve) => {
    setTimeout(resolve, 1000, level);
    try {
      page.require("@natyx-module/device").getLevel(({ summary }: { summary?: string }) => {
        resolve(summary === "high_end" || summary === "medium" || summary === "low_end" ? summary : level);
      });
    } catch (error) {
      console.warn("Fail to get device level", error);
      resolve(level);
    }
  });
}
