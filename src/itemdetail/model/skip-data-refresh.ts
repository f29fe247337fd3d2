import { guarded } from "../../shared/guarded";
import { asString } from "../../shared/values/objects";
import { hideLoading, showLoading, unlessLeft } from "../kit";
import type { Product } from "./product";
import { fetchSkipData, namesPlace } from "./skip-data";
import type { Params } from "./sku-types";

/** Fetches the skip data again, and holds orders back while the page names a place whose prices aren't there yet. */
export class SkipDataRefresh {
  private latestRequest = 0;
  private isMoving = false;
  private waitingOrder?: (hasPlace: boolean) => void;

  constructor(private product: Product) {}

  start(params: Params, onDone?: () => void, onFailed?: () => void) {
    const { product } = this;
    product.onLoad(["detailData", "optionalApis", "scene"], async ({ item }, apis, scene) => {
      const request = ++this.latestRequest;
      this.isMoving ||= namesPlace(params);
      const skipData = await fetchSkipData({ itemId: item?.itemId, scene, apis, params });
      if (request !== this.latestRequest) return;
      this.isMoving = false;
      if (skipData) {
        product.update("skipData", { value: skipData });
        // Any other place replaces the saved address, or orders would still go there.
        if (namesPlace(params)) product.update("addressId", { value: asString(params.addressId) || null });
        // The chosen plan may have another fee now, or be gone.
        product.onLoad("currentInstallment", ({ count }) => count && product.selectInstallment(count));
        console.log("update,skipData");
      }
      guarded(skipData ? onDone : onFailed, undefined);
      this.waitingOrder?.(!!skipData);
    });
  }

  /** Calls back once the page knows the prices and stock of the place that it names, or couldn't get them. */
  whenSettled(callback: (hasPlace: boolean) => void) {
    if (!this.isMoving) return callback(true);
    // A second tap orders nothing more.
    if (this.waitingOrder) return;
    showLoading();
    const goOn = unlessLeft(callback);
    this.waitingOrder = (hasPlace) => {
      this.waitingOrder = undefined;
      hideLoading();
      goOn(hasPlace);
    };
  }
}
