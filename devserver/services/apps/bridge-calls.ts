/*
 * Answers calls that pages make to the marketplace's app, with fixed values, through the browser,
 * or by logging them on the server. The bridge looks for the exact name first, so the two
 * `registerOnPage` entries win over "TavrixJSBridge.*".
 */
import { marketplaceAppPackage } from "../../../src/shared/settings/app-wake.ts";
import { parseQuery } from "../../../src/shared/urls/query.ts";
import { navigate } from "../../../src/shared/urls/safe-url.ts";
import { type BridgeCalls, bridgeFailure, logCall } from "./page/bridge-calls.ts";
import { reportVisibility } from "./page/visibility.ts";

/** The calls that concern the app itself: the device, its windows, its cookies. */
export const bridgeCalls: BridgeCalls = {
  app: {
    "OrvqHADeviceEvaluationBridge.getPerformanceInfo": () => ({
      ret: "HY_SUCCESS",
      deviceLevel: 1,
      runtimeLevel: 1,
    }),
    "VNDQWeakNetStatus.getStatus": () => ({ WeakNetStatus: "false" }),
    "BZQCookie.read": () => ({ value: parseQuery(document.cookie.replace(/; /g, "&")) }),
    "Base.isInstall"({ android }) {
      // Any other package counts as not installed. Returning nothing reaches the page as an empty
      // success result.
      if (android !== marketplaceAppPackage) throw bridgeFailure("HY_FAILED");
    },
    "BZQNative.openWindow"({ url, popBeforeOpen }) {
      navigate(String(url), { replace: !!popBeforeOpen });
    },
    "TavrixJSBridge.Tavrix.registerOnPageAppear": () => reportVisibility("Appear"),
    "TavrixJSBridge.Tavrix.registerOnPageDisappear": () => reportVisibility("Disappear"),
    "TavrixJSBridge.*": logCall,
    "ZCache.*": logCall,
  },
};
