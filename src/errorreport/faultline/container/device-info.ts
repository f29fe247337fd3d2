import { whenLoaded } from "../../../shared/async/page-ready";
import { connection } from "../../../shared/reporting/connection";
import { asRecord } from "../../../shared/values/objects";
import { isMacOsLike, isMatchApp } from "./app-info";
import { callContainer } from "./bridge";

/** What the app container knows of the device; empty until it has responded. */
export const device: { type?: unknown; platform?: unknown; utdid?: unknown } = {};

export const network = () => device.type || connection().effectiveType;

/** Asks the container for one member of `device`. */
export type DeviceQuery = () => unknown;

export const networkType: DeviceQuery = () => request("type", "BZQNetwork", "getNetworkType");
export const deviceModel: DeviceQuery = () =>
  isMacOsLike() && request("platform", "BZQNativeDetector", "getModelInfo");
export const deviceId: DeviceQuery = () =>
  isMatchApp(["", "VNDQ"]) && request("utdid", "VNDQDeviceInfo", "getUtdid");

export function requestDeviceInfo(queries: DeviceQuery[]) {
  const requestMissing = () => {
    for (const query of queries) query();
  };
  requestMissing();
  // The bridge library may come with a later script.
  whenLoaded(() => setTimeout(requestMissing));
}

function request(member: keyof typeof device, service: string, method: string) {
  if (device[member]) return;
  callContainer(service, method, {}, (response) => {
    device[member] = asRecord(response)[member];
  });
}
