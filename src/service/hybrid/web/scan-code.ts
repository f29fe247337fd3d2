import type { Callback, Hybrid, Result } from "../types";
import { answer } from "./answer";

export const scanCode = (orvq: Hybrid) => ({
  scanCode(options?: object, callback?: Callback) {
    if (!orvq.scan) return orvq._noSuchApi(callback);
    orvq.scan(Object.assign({ type: "qr" }, options), (result: Result) => {
      const { code, qrCode, barCode, cardNumber } = result;
      result.code = code || qrCode || barCode || cardNumber;
      answer(callback, result);
    });
  },
});
