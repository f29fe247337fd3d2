import type { Callback, Hybrid } from "../types";
import { answer } from "./answer";
import { vendorName } from "./vendor-name";

export const vibration = (orvq: Hybrid) => ({
  vibration: {
    /** Milliseconds, as `duration` or alone. */
    vibrate(options: number | { duration: number }, callback?: Callback) {
      const own = vendorName(navigator, "vibrate");
      const owner: any = own ? navigator : (navigator as any).notification;
      const name = own || "vibrate";
      if (!owner?.[name]) return orvq._noSuchApi(callback);
      owner[name]((options as { duration: number })?.duration || options);
      answer(callback);
    },
  },
});
