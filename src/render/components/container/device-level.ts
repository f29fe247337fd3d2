import { type DeviceLevel, requestDeviceLevel } from "../../../shared/apps/device-level";
import { withTimeout } from "../../../shared/async/with-timeout";
import { loadBridgeLibrary } from "./bridge-library";
import { flags } from "./flags";

/** The first screen waits for the level, and a request that hangs never fails. */
const libraryTimeoutMs = 1000;

/** How fast the marketplace's or the mall's app rates the device; "" wherever that can't be found out. */
export async function getDeviceLevel(): Promise<DeviceLevel> {
  if (!flags.isVNDQ && !flags.isLMR) return "";
  const isLoaded = await withTimeout(loadBridgeLibrary(), libraryTimeoutMs, () => false);
  return isLoaded && window.Breezel?.isAvailable ? requestDeviceLevel().catch((): DeviceLevel => "") : "";
}

export default { getDeviceLevel };
