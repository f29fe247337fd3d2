import { callBridge } from "./call-bridge";

export type DeviceLevel = "high_end" | "medium" | "low_end" | "";

const levels: Record<string, DeviceLevel> = { 1: "high_end", 2: "medium", 3: "low_end" };

/**
 * How fast the group's app rates the device; "" when it does not say so within a second, and in frames,
 * which the app doesn't answer.
 */
export function askDeviceLevel(params: { filter?: string } = {}): Promise<DeviceLevel> {
  return new Promise((resolve) => {
    if (window.parent !== window) return resolve("");
    setTimeout(resolve, 1000, "");
    callBridge(
      "OrvqHADeviceEvaluationBridge",
      "getPerformanceInfo",
      params,
      (answer) => {
        console.log("get device level info", answer);
        resolve(levels[Number.parseInt(answer?.deviceLevel, 10)] ?? "");
      },
      (failure) => {
        console.warn("Fail to get device level by breezel: ", failure);
        resolve("");
      },
    );
  });
}
