import { guarded } from "../../shared/guarded";
import { asString } from "../../shared/values/objects";
import { hideLoading, showLoading, unlessLeft } from "../kit";
import { notSoldHere } from "./bounds";
import type { SkipData } from "./documents";
import type { ProductValues } from "./named-values";
import type { Product } from "./product";
import { fetchSkipData, namesPlace, placeOf } from "./skip-data";
import type { Inventories, Params } from "./sku-types";

/** Whoever has asked for a place, and wants to know what has become of it. */
interface Asker {
  onDone?(): void;
  onFailed?(): void;
}

/** Fetches the skip data again, and holds orders back while the page names a place whose prices aren't there yet. */
export class SkipDataRefresh {
  private latestRequest = 0;
  /** The place whose prices the page has; at first, whichever the server chose. */
  private place: Params = {};
  /** The place that the buyer has chosen. Requests for other reasons ask for its prices too. */
  private wantedPlace = this.place;
  /** A request that a later one overtakes leaves its answer to that one. */
  private askers: Asker[] = [];
  private waitingOrder?: (hasPlace: boolean) => void;

  constructor(private product: Product) {}

  start(given: Params, asker: Asker) {
    const { product } = this;
    product.onLoad(["detailData", "optionalApis", "scene"], async ({ item }, apis, scene) => {
      const request = ++this.latestRequest;
      if (namesPlace(given)) {
        this.wantedPlace = placeOf(given);
        // Whatever comes now, it won't be the place that these have asked for.
        this.askers = this.askers.map(({ onFailed }) => ({ onFailed }));
      }
      this.askers.push(asker);
      const params = { ...this.wantedPlace, ...given };
      const skipData = await fetchSkipData({ itemId: item?.itemId, scene, apis, params });
      if (request !== this.latestRequest) return;
      if (!skipData) this.wantedPlace = this.place;
      else {
        this.place = this.wantedPlace;
        // The page names the place that was chosen, and orders without an area go to the buyer's usual one.
        const { delivery } = skipData;
        if (params.areaId)
          skipData.delivery = { ...delivery, areaId: delivery?.areaId || String(params.areaId) };
        if (namesPlace(params)) setAddress(product, skipData, asString(params.addressId));
        product.onLoad("sku2info", (before) => keepUnsold(skipData, before));
        product.update("skipData", { value: skipData });
        // The chosen plan may have another fee now, or be gone.
        product.onLoad("currentInstallment", ({ count }) => count && product.selectInstallment(count));
        console.log("update,skipData");
      }
      for (const { onDone, onFailed } of this.askers.splice(0))
        guarded(skipData ? onDone : onFailed, undefined);
      this.waitingOrder?.(!!skipData);
    });
  }

  /** The server may still know the area that was chosen, but not the address. */
  returnTo(chosen?: ProductValues["chosenAddress"]) {
    this.product.onLoad("skipData", (skipData) => {
      const areaId = asString(skipData.delivery?.areaId);
      if (chosen?.whoAndWhere.split(",")[1] !== areaId) return;
      // Somebody else may have signed in meanwhile. The page names the area to them too.
      const addressId = chosen.whoAndWhere === whoAndWhere(skipData) ? chosen.addressId : "";
      this.place = this.wantedPlace = placeOf({ areaId, addressId });
      setAddress(this.product, skipData, addressId);
    });
  }

  /** Calls back once the page knows the prices and stock of the place that it names, or couldn't get them. */
  whenSettled(callback: (hasPlace: boolean) => void) {
    if (this.place === this.wantedPlace) return callback(true);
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

/** A table without any SKUs would say nothing of those that were listed for another place. */
function keepUnsold({ skuCore }: SkipData, before: Inventories) {
  const { sku2info: inventories } = skuCore ?? {};
  if (inventories) for (const id of Object.keys(before)) if (id !== "0") inventories[id] ??= notSoldHere;
}

const whoAndWhere = ({ userInfo, delivery }: SkipData) => [userInfo?.userId, delivery?.areaId].join();

/** Orders would go on to the buyer's usual address, which the server may name whatever place it was asked about. */
function setAddress(product: Product, skipData: SkipData, addressId: string) {
  const { buyParam, cartParam, outerCartParam } = skipData.trade ?? {};
  for (const params of [buyParam, cartParam, outerCartParam])
    if (asString(params?.addressId) !== addressId) delete params?.addressId;
  if (addressId && buyParam) buyParam.addressId = addressId;
  product.update("chosenAddress", { value: { addressId, whoAndWhere: whoAndWhere(skipData) } });
  product.update("addressId", { value: addressId || null });
}
