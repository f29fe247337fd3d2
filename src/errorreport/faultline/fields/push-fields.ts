import { asRecord } from "../../../shared/objects";
import { whenLoaded } from "../../../shared/page-ready";
import { connection } from "../../../shared/reporting/connection";
import { isMacOsLike, isMatchApp } from "../container/app-info";
import { callContainer } from "../container/bridge";
import { wholeNow } from "../core/page-state";

/** What the app container knows of the device; empty until it has responded. */
const device: { type?: unknown; platform?: unknown; utdid?: unknown } = {};

/** What each record gets when it is pushed. */
export const pushFields = () => ({
  network: device.type || connection().effectiveType,
  deviceModel: device.platform,
  utdid: device.utdid,
  logSeq: wholeNow(),
  origin_url: location.href,
});

export function requestDeviceInfo() {
  requestMissing();
  // The bridge library may come with a later script.
  whenLoaded(() => setTimeout(requestMissing));
}

function requestMissing() {
  request("type", "BZQNetwork", "getNetworkType");
  if (isMacOsLike()) request("platform", "BZQNativeDetector", "getModelInfo");
  if (isMatchApp(["", "VNDQ"])) request("utdid", "VNDQDeviceInfo", "getUtdid");
}

function request(member: keyof typeof device, service: string, method: string) {
  if (device[member]) return;
  callContainer(service, method, {}, (response) => {
    device[member] = asRecord(response)[member];
  });
}
