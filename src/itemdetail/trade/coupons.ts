import { asString } from "../../shared/values/objects";
import type { App } from "../app/app";
import { gateway } from "../kit";

/** Claims the coupons that apply to the choice, and goes on whether or not that works. */
export function claimCoupons(app: App, goOn: () => void) {
  app.product.onLoad(["sku2info", "selectedSku"], (inventories, sku) => {
    const { itemApplyParams, asac = "" } = inventories[sku?.skuId ?? 0] ?? {};
    if (!itemApplyParams) return goOn();
    app.product.onLoad(["isLogin", "seller"], async (isLogin, { userId: sellerId }) => {
      if (!isLogin) return app.login();
      app.onLoading((loading) => loading.show());
      const tip = await claim({ sellerId, asac, itemApplyParams }).catch(() => "");
      app.onLoading((loading) => loading.hide());
      if (tip) app.onToast((toast) => toast.show(tip));
      goOn();
    });
  });
}

async function claim(data: object) {
  const request = { api: "gatx.vendaro.detail.multiApplyCoupon", v: "1.0", ecode: 1, data };
  const response = await gateway().request<{ tip?: string }>(request);
  return asString(response.tip ?? response.data?.tip);
}
