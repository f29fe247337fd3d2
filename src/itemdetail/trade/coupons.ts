import { withTimeout } from "../../shared/async/with-timeout";
import { asString } from "../../shared/values/objects";
import type { App } from "../app/app";
import { gateway, isVisitorAsked, unlessLeft } from "../kit";
import type { Order } from "../model/order";

/** The buyer wants the item; the coupons come on top. But who proves to be no robot isn't to lose them by that. */
const maxClaimMs = 3000;

let isClaiming = false;

/** Claims the coupons that apply to what is ordered, and goes on whether or not that works. */
export function claimCoupons(app: App, order: Order, goOn: () => void) {
  const { itemApplyParams, asac } = order.sku2info[order.selectedSku?.skuId ?? 0] ?? {};
  if (!itemApplyParams) return goOn();
  const buy = unlessLeft(goOn);
  app.requireLogin(async () => {
    // The loading indicator holds fingers back, but not keys.
    if (isClaiming) return;
    isClaiming = true;
    app.onLoading((loading) => loading.show());
    const claiming = claim({ sellerId: order.seller.userId, asac: asac ?? "", itemApplyParams }).catch(
      () => "",
    );
    const tip = await withTimeout(claiming, maxClaimMs, () => (isVisitorAsked() ? claiming : ""));
    isClaiming = false;
    app.onLoading((loading) => loading.hide());
    if (tip) app.onToast((toast) => toast.show(tip));
    buy();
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
