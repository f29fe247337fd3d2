/*
 * Vibrates the device through whichever object offers the feature, and reports a missing one
 * through `_noSuchApi`.
 */
import type { Hybrid, HybridCallback } from "../../../platform/contracts/hybrid";
import { asRecord } from "../../../shared/values/objects";
import { respond } from "./calls";
import { prefixedFeature, prefixedName } from "./vendor-prefix";

export const vibration = (orvq: Hybrid) => ({
  vibration: {
    vibrate(options: number | { duration: number }, callback?: HybridCallback) {
      // Some app shells offer it only on `navigator.notification`.
      const owner = prefixedName(navigator, "vibrate")
        ? navigator
        : asRecord(asRecord(navigator).notification);
      const vibrate = prefixedFeature(owner, "vibrate");
      if (typeof vibrate !== "function") return orvq._noSuchApi(callback);
      // Called on its owner, as a browser's method fails when detached from it. Both 200 and {
      // duration: 200 } ask for 200 ms.
      vibrate.call(owner, asRecord(options).duration || options);
      respond(callback);
    },
  },
});
