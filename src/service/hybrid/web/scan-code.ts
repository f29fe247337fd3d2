/*
 * Scans through `orvq.scan` where it exists and gathers the value under `code`.
 */
import type { Hybrid, HybridCallback } from "../../../platform/contracts/hybrid";
import { respond } from "./calls";

export const scanCode = (orvq: Hybrid) => ({
  scanCode(options?: object, callback?: HybridCallback) {
    if (!orvq.scan) return orvq._noSuchApi(callback);
    orvq.scan(Object.assign({ type: "qr" }, options), (result) => {
      const { code, qrCode, barCode, cardNumber } = result;
      // The first filled field wins, and the result keeps its other fields.
      result.code = code || qrCode || barCode || cardNumber;
      respond(callback, result);
    });
  },
});
