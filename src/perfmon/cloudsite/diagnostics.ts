import { readMember } from "../../shared/reporting/error-events";
import { trackPoint } from "../log-store/track-point";

let isDebugging = false;

export function readDebugSwitch() {
  isDebugging = location.href.includes("debug_perf");
}

export function debug(...parts: unknown[]) {
  if (isDebugging) console.log("perf", ...parts);
}

export const sendPoint = (point: string, p1: string, p2?: string) => trackPoint("perf", point, p1, p2);

export const messageOf = (error: unknown) => String(readMember(error, "message") ?? error);

export function reportFailure(error: unknown) {
  if (isDebugging) console.error("perf", "出现异常", error);
  sendPoint("执行异常", messageOf(error), location.href);
}

/** Whether the browser has what the metric needs. If not, a point says what it lacks. */
export function checkSupport() {
  const facilities = Object.entries({
    performance: window.performance?.timing,
    MutationObserver: window.MutationObserver,
    IntersectionObserver: window.IntersectionObserver,
  });
  if (facilities.every(([, facility]) => facility)) return true;
  const summary = facilities.map(([name, facility]) => `${name}:${facility ? 1 : 0};`).join("");
  debug("not-support", summary);
  sendPoint("not-support", summary);
  return false;
}
