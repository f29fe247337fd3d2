import { asString } from "../../shared/values/objects";
import type { App } from "../app/app";
import { gateway, readFailure, unlessLeft } from "../kit";
import type { Order } from "../model/order";

let isClaiming = false;

/** Claims the coupons that apply to what is ordered, and goes on whether or not that works. */
export function claimCoupons(app: App, order: Order, goOn: () => void) {
  const { itemApplyParams, asac } = order.sku2info[order.selectedSku?.skuId ?? 0] ?? {};
  if (!itemApplyParams) return goOn();
  const finish = unlessLeft((needsLogin: boolean) => (needsLogin ? app.login() : goOn()));
  app.requireLogin(async () => {
    // The loading indicator holds fingers back, but not keys.
    if (isClaiming) return;
    isClaiming = true;
    app.onLoading((loading) => loading.show());
    let needsLogin = false;
    try {
      const tip = await claim({ sellerId: order.seller.userId, asac: asac ?? "", itemApplyParams });
      if (tip) app.onToast((toast) => toast.show(tip));
    } catch (failure) {
      // Where the page couldn't find out, the gateway says whether the buyer is signed in.
      needsLogin = !order.isLogin && readFailure(failure).needsLogin;
    }
    isClaiming = false;
    app.onLoading((loading) => loading.hide());
    finish(needsLogin);
  });
}

async function claim(data: object) {
  const response = await gateway().request<{ tip?: string }>({
    api: "gatx.vendaro.detail.multiApplyCoupon",
    v: "1.0",
    ecode: 1,
    type: "POST",
    data,
  });
  return asString(response.tip ?? response.data?.tip);
}
