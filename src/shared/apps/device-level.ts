import { asRecord } from "../values/objects";
import { callBridge } from "./call-bridge";

export type DeviceLevel = "high_end" | "medium" | "low_end" | "";

const levels: Record<string, DeviceLevel> = { 1: "high_end", 2: "medium", 3: "low_end" };

/**
 * How fast the group's app rates the device; "" when it does not say so in time, and in frames, to which the app
 * doesn't respond.
 */
export function requestDeviceLevel(params: { filter?: string }, timeoutMs: number): Promise<DeviceLevel> {
  return new Promise((resolve) => {
    if (window.parent !== window) return resolve("");
    setTimeout(resolve, timeoutMs, "");
    callBridge(
      "OrvqHADeviceEvaluationBridge",
      "getPerformanceInfo",
      params,
      (response) => {
        console.log("get device level info", response);
        resolve(levels[Number.parseInt(String(asRecord(response).deviceLevel), 10)] ?? "");
      },
      (failure) => {
        console.warn("Fail to get device level by breezel: ", failure);
        resolve("");
      },
    );
  });
}
