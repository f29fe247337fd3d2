import type { Hybrid, HybridCallback } from "../../../platform/contracts/hybrid";

/** Browsers can't share; the table of the apps' share targets is there all the same. */
export const share = (orvq: Hybrid) => ({
  share: Object.assign((_options: unknown, callback?: HybridCallback) => orvq._noSuchApi(callback), {
    type: {
      AUTO: -1,
      WEIXIN: 1,
      WEIBO: 2,
      SMS: 4,
      COMVERO: 8,
      COMVERO_TIMELINE: 16,
      WEIXIN_TIMELINE: 32,
      COPY: 64,
      QQ: 128,
      QZONE: 256,
    },
  }),
});
