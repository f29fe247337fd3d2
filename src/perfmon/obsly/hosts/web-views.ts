import { hasMonitoringKernel } from "../../monitoring/browser-kernel";
import type { ObslyReporter } from "../reporter";

/** Are errors, calls and timings left to the kernel of the group's browser? */
export const isLeftToKernel = (onlyCustom?: boolean) =>
  !!window.browzo?.window &&
  ((navigator.userAgent.includes("OrvqApp(Chimeo/") && hasMonitoringKernel()) || !!onlyCustom);

/** Has the page asked for silence in the payment app's mini-programs, and is it in one? */
export function isBlockedInMiniProgram({ blockCoinveraMiniAppWebview, env, logger }: ObslyReporter) {
  const userAgent = env === "browser" ? navigator.userAgent : "";
  const isBlocked =
    !!blockCoinveraMiniAppWebview &&
    userAgent.includes("Coinvera") &&
    /MiniProgram|CVQXWebView/.test(userAgent);
  if (isBlocked) logger.warn("current runtime is coinvera miniapp webview, this request will be blocked.");
  return isBlocked;
}
