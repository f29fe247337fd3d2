import { type DeviceLevel, requestDeviceLevel } from "../../../shared/apps/device-level";
import { withTimeout } from "../../../shared/async/with-timeout";
import { loadBridgeLibrary } from "./bridge-library";
import { flags } from "./flags";

/** For the bridge library, and then for the app: slow phones need seconds for it, and what hangs never fails. */
const timeoutMs = 5000;

/** How fast the marketplace's or the mall's app rates the device; "" wherever that can't be found out. */
export async function getDeviceLevel(): Promise<DeviceLevel> {
  if (!flags.isVNDQ && !flags.isLMR) return "";
  const isLoaded = await withTimeout(loadBridgeLibrary(), timeoutMs, () => false);
  if (!isLoaded || !window.Breezel?.isAvailable) return "";
  return requestDeviceLevel({}, timeoutMs).catch((): DeviceLevel => "");
}

export default { getDeviceLevel };
