import { engineModule } from "../../platform/hosts/native-engine";
import { type DeviceLevel, requestDeviceLevel } from "../../shared/apps/device-level";
import { globalScope, inNativeEngine } from "../../shared/runtime";
import { asRecord } from "../../shared/values/objects";
import { compareVersions } from "../../shared/values/versions";

interface DeviceModule {
  getLevel(callback: (response: unknown) => void): void;
}

/** Slow phones, of all, take seconds to respond. */
const timeoutMs = 5000;
/** Devices with an older system count as slow. */
const minOsVersions: Record<string, string> = { android: "6.0", ios: "10.0" };

/** The device level is requested through the bridge, which not every page brings. */
export function loadBridgeIfMissing() {
  if (inNativeEngine || Object.keys(window.Breezel ?? {}).length) return;
  console.warn("load @orvq/lib-breezel");
  window.require?.(["@orvq/mui-mvndq-breezel/index"]);
}

/** How fast the device is, as far as the group's apps know. `asksLiveApp` concerns web pages only. */
export async function getDeviceLevel(asksLiveApp: boolean): Promise<DeviceLevel> {
  if (inNativeEngine) return engineDeviceLevel();
  const { userAgent } = navigator;
  const isRatingApp =
    /OrvqApp\((VNDQ|LMR)/i.test(userAgent) || (asksLiveApp && userAgent.includes("VENDAROLIVEAPP"));
  return isRatingApp ? requestDeviceLevel({ filter: "outline|memory|cpu|opengl" }, timeoutMs) : "";
}

/** The same in a page that the native engine natyx shows. */
function engineDeviceLevel(): DeviceLevel | Promise<DeviceLevel> {
  const { platform = "", appName = "", osVersion = "0" } = globalScope.NatyxEnvironment ?? {};
  const minVersion = minOsVersions[String(platform).toLowerCase()];
  const defaultLevel = minVersion && compareVersions(String(osVersion), minVersion) < 0 ? "low_end" : "";
  if (!/^(vndq|lmr|VENDAROLIVEAPP)$/i.test(String(appName))) return defaultLevel;
  return new Promise((resolve) => {
    setTimeout(resolve, timeoutMs, defaultLevel);
    try {
      engineModule<DeviceModule>("device").getLevel((response) => {
        const { summary } = asRecord(response);
        resolve(
          summary === "high_end" || summary === "medium" || summary === "low_end" ? summary : defaultLevel,
        );
      });
    } catch (error) {
      console.warn("Fail to get device level", error);
      resolve(defaultLevel);
    }
  });
}
