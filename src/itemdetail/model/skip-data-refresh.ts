import { guarded } from "../../shared/guarded";
import { asString } from "../../shared/values/objects";
import { hideLoading, showLoading, unlessLeft } from "../kit";
import { notSoldHere } from "./bounds";
import type { SkipData, Trade } from "./documents";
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
  /** The area that each address was first named for: servers go on naming the usual one, whatever is asked for. */
  private areaOfAddress = new Map<string, string>();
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
      product.onLoad("skipData", (before) => this.learnAddresses(before, areaOf(before)));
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
        if (namesPlace(params)) this.setAddress(skipData, asString(params.addressId));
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
      if (chosen?.whoAndWhere !== whoAndWhere(skipData)) return;
      const { addressId } = chosen;
      const areaId = areaOf(skipData);
      this.place = this.wantedPlace = placeOf({ areaId, addressId });
      this.areaOfAddress.set(addressId, areaId);
      // The page has been here before: all else that the server names belongs elsewhere.
      this.learnAddresses(skipData, "elsewhere");
      this.setAddress(skipData, addressId);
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

  private learnAddresses({ skuCore, trade }: SkipData, areaId: string) {
    // Of a place that isn't served, the server may name no address, though the buyer has one.
    if (!skuCore) return;
    for (const params of placesOfAddress(trade)) {
      const addressId = asString(params?.addressId);
      if (!this.areaOfAddress.has(addressId)) this.areaOfAddress.set(addressId, areaId);
    }
  }

  /** Orders go to the address that the buyer has chosen or, with an area alone, to what the server names for it. */
  private setAddress(skipData: SkipData, chosen: string) {
    const { trade } = skipData;
    const areaId = areaOf(skipData);
    // Nothing to compare it with: the first that is named at all may be the usual one.
    this.learnAddresses(skipData, this.areaOfAddress.size ? areaId : "elsewhere");
    for (const params of placesOfAddress(trade)) {
      const named = asString(params?.addressId);
      if (chosen ? named !== chosen : this.areaOfAddress.get(named) !== areaId) delete params?.addressId;
    }
    if (chosen && trade?.buyParam) trade.buyParam.addressId = chosen;
    const addressId = chosen || asString(trade?.buyParam?.addressId);
    this.product.update("chosenAddress", { value: { addressId, whoAndWhere: whoAndWhere(skipData) } });
    this.product.update("addressId", { value: addressId || null });
  }
}

const areaOf = ({ delivery }: SkipData) => asString(delivery?.areaId);

/** Where the server's trade record names the address. Those of carts replace the order's own. */
const placesOfAddress = ({ buyParam, cartParam, outerCartParam }: Trade = {}) => [
  buyParam,
  cartParam,
  outerCartParam,
];

/** A table without any SKUs would say nothing of those that were listed for another place. */
function keepUnsold({ skuCore }: SkipData, before: Inventories) {
  const { sku2info: inventories } = skuCore ?? {};
  if (inventories) for (const id of Object.keys(before)) if (id !== "0") inventories[id] ??= notSoldHere;
}

const whoAndWhere = ({ userInfo, delivery }: SkipData) => [userInfo?.userId, delivery?.areaId].join();
