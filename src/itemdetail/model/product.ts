import { closeGaps, isSet, pageQuery, toast, track } from "../kit";
import type { Area } from "../widgets/area-service";
import { inventoryOf, isInStock, limitOf, maxAmount, stockOf } from "./bounds";
import {
  addStandardValidators,
  type BuyParams,
  buyType,
  cartType,
  checkLevels,
  offerLevel,
  type TradeResult,
  type Validator,
  type ValidatorsByLevel,
} from "./buy-checks";
import type { DetailDocument, SkipData } from "./documents";
import type { ProductValues } from "./named-values";
import { freezeOrder, isSameOffer, type Order } from "./order";
import { SkipDataRefresh } from "./skip-data-refresh";
import { type Availability, SkuModel } from "./sku-model";
import { findSku, matching, parsePairs, sameId, splitAtFirst } from "./sku-pairs";
import type { Choice, Id, Numeric, Params, ServiceChoice, Sku } from "./sku-types";
import { SoldAreas } from "./sold-areas";
import { defineBundle } from "./values/bundle";
import { defineChoice } from "./values/choice";
import { defineDocumentValues } from "./values/documents";
import { definePrices } from "./values/prices";
import { defineServices, wholeService } from "./values/services";
import { defineSkuList } from "./values/sku-list";

type TradeStep = (params: BuyParams, onDone: (result: TradeResult) => void) => void;
type DecisionValidator = (done: (needsDecision: boolean) => void) => void;

const buyWatchdogMs = 4096;

/**
 * Everything that the page knows of the item and of what the buyer has chosen, as the named values of
 * named-values.ts. Each operation writes one of them; the others follow before it returns.
 */
export class Product extends SkuModel<ProductValues> {
  // Installed by the trade module.
  declare prepareParam?: (onDone: (params: Params) => void) => void;
  declare _buyInPhone?: TradeStep;
  declare _cartInPhone?: TradeStep;

  private _bvList: ValidatorsByLevel = {};
  private maxLevel = 0;
  private _decisionVList: DecisionValidator[] = [];
  private soldAreas = new SoldAreas(this);
  private refresh = new SkipDataRefresh(this);

  constructor(detail?: DetailDocument | null, skip?: SkipData | null, scene = "lumeria") {
    super();
    closeGaps([detail, skip]);
    const detailData = detail?.ModuleDatas
      ? { ...detail.ModuleDatas, traceDatas: detail.traceDatas, detailDesc: detail.DetailDesc }
      : (detail ?? {});
    this.add("detailData", { value: detailData });
    this.add("skipData", { value: skip?.skuCore ? skip : (detailData.mock ?? skip ?? {}) });
    this.add("scene", { value: scene });
    defineDocumentValues(this);
    defineChoice(this);
    defineSkuList(this);
    defineServices(this);
    definePrices(this);
    defineBundle(this);
    addStandardValidators(this);

    // This also makes the first choice now, before the app rewrites the URL that it is read from.
    this.onChange("limitInfo", () => this.onLoad("amount", (amount) => this.setAmount(amount)));
    // A link must not put another item's id and price under this one's title, nor choose among the buyer's addresses.
    const { itemId: _, addressId: __, ...query } = pageQuery();
    if ("querySkip" in query) setTimeout(() => this.querySkip(query));
  }

  /** An id that no SKU has clears the choice. */
  selectSkuId(skuId?: Id | null) {
    this.onLoad("skuMaps", (skus) => {
      if (!skus?.length) return;
      const sku = findSku(skus, skuId);
      this.update("selectedSkuProp", { value: parsePairs(sku?.propPath) });
      // A bundle's SKUs may have no properties of their own, so these don't follow by themselves.
      this.update("selectedSkuList", { value: sku ? [sku] : skus });
      this.update("selectedSku", { value: sku ?? null });
    });
  }

  /** Also takes "service-option" as its only argument. */
  selectService(id: Id, option?: Id) {
    const entry = serviceEntry(id, option, true);
    this.onLoad(["cacheSelectedService", "currentService"], (choice, { multiSelect }) => {
      const current = choice?.[entry.key];
      if (current?.checked && sameId(current.value, entry.value)) return;
      this.update("cacheSelectedService", {
        value: { ...(isSet(multiSelect) && choice), [entry.key]: entry },
      });
    });
  }

  deselectService(id: Id, option?: Id, onDone?: () => void) {
    const entry = serviceEntry(id, option, false);
    this.onLoad(["cacheSelectedService", "currentService"], (choice, { mustSelect }) => {
      if (isSet(mustSelect) && Object.keys(choice ?? {}).every((key) => key === entry.key)) return;
      this.update("cacheSelectedService", { value: { ...choice, [entry.key]: entry } });
      onDone?.();
    });
  }

  setIsCustomService(value: boolean | null) {
    this.update("isCustomService", { value });
  }

  /** A number of periods that no plan has means paying at once. */
  selectInstallment(periods?: Numeric) {
    this.onLoad("installment", (installment) => {
      const plan = installment?.period?.filter(({ count }) => sameId(count, periods)).pop();
      this.update("currentInstallment", { value: plan ?? {} });
    });
  }

  /** An amount above either the limit or the stock is cut to it; one above both, or below 1, is ignored. */
  setAmount(input: Numeric) {
    this.onLoad(["limitInfo", "scene"], (limitInfo, scene) => {
      const set = (value: number) =>
        value > 0 && Number.isSafeInteger(value) && this.update("amount", { value });
      const amount = Number.parseInt(String(input), 10);
      const bounds = [limitOf(limitInfo), stockOf(limitInfo)].map((pieces) =>
        Math.floor(pieces / limitInfo.unitBuy),
      );
      if (Number.isNaN(amount)) return set(1);
      if (amount > maxAmount && scene !== "miniBuy") {
        toast("不能再加了，前往下单页增加购买数量");
        return set(Math.min(maxAmount, ...bounds));
      }
      const exceeded = bounds.filter((bound) => amount > bound);
      if (!exceeded.length) set(amount);
      else if (exceeded.length === 1) set(exceeded[0]!);
    });
  }

  /** Fetches the skip data again. `onDone` isn't called once a later request has asked for another place. */
  querySkip(params: Params = {}, onDone?: () => void, onFailed?: () => void) {
    this.refresh.start(params, { onDone, onFailed });
  }

  /** For a buyer who comes back to the page. */
  returnToAddress(chosen?: ProductValues["chosenAddress"]) {
    this.refresh.returnTo(chosen);
  }

  changeLocation(areaId: Id, onDone?: () => void) {
    this.querySkip({ areaId }, onDone);
  }

  canSoldArea(areaId: Id, callback: (isSold: boolean) => void) {
    this.soldAreas.check(String(areaId), callback);
  }

  onAreaInfo(areaId: Id, callback: (area: Area | null) => void, reload?: boolean) {
    this.soldAreas.onAreaInfo(areaId, callback, reload);
  }

  addBuyValidator(validator: Validator, level = 0) {
    this._bvList[level] = [...(this._bvList[level] ?? []), validator];
    this.maxLevel = Math.max(this.maxLevel, level);
  }

  canBuy(params: BuyParams, callback: (result: TradeResult) => void) {
    checkLevels(this._bvList, this.maxLevel, params, callback);
  }

  /** Gives the order that the page shows at this moment, or the reason why there is none. */
  takeOrder(onTaken: (order: Order) => void, onRefused: (reason: string) => void) {
    const seen = freezeOrder(this);
    this.refresh.whenSettled((hasPlace) => {
      const order = freezeOrder(this);
      if (!hasPlace) onRefused("地址切换失败，请稍后再试");
      else if (!isSameOffer(seen, order)) onRefused("商品信息有变化，请确认后再提交");
      else onTaken(order);
    });
  }

  /** Runs the checks, and then the trade module's buy or cart step. */
  buy(params: BuyParams) {
    const { type = buyType, order, prepare } = params;
    const isCart = type === cartType;
    let watchdog: ReturnType<typeof setTimeout> | undefined;
    const finish = (outcome: TradeResult) => {
      const result = { ...outcome, type };
      clearTimeout(watchdog);
      this.update("tradeResult", { value: result });
      params.callback?.(result);
    };
    if (!order) {
      const refuse = (message: string) => finish({ level: offerLevel, name: "place", message });
      return this.takeOrder((taken) => this.buy({ ...params, order: taken }), refuse);
    }
    const watch = () => {
      watchdog = setTimeout(() => {
        track(`trade.${isCart ? "cart.lose" : "buy"}`, "bat", { type: "error", msg: `url,${location.href}` });
      }, buyWatchdogMs);
    };
    const goOn = () => {
      if (isCart) this._cartInPhone?.(params, finish);
      else this._buyInPhone?.(params, finish);
    };
    watch();
    this.canBuy(params, (result) => {
      if (result.level > 0) return finish(result);
      if (!prepare) return goOn();
      // Its requests take their time.
      clearTimeout(watchdog);
      prepare(order, () => {
        watch();
        goOn();
      });
    });
  }

  needDecisionValidator(validator: DecisionValidator) {
    this._decisionVList.push(validator);
  }

  /** Whether the buyer has to see the SKU panel first. */
  needDecision(callback: (needsDecision: boolean) => void) {
    let remaining = this._decisionVList.length;
    if (!remaining) callback(false);
    for (const validator of this._decisionVList) {
      validator((needsDecision) => {
        if (!remaining) return;
        remaining = needsDecision ? 0 : remaining - 1;
        if (!remaining) callback(needsDecision);
      });
    }
  }

  protected onAvailability(choice: Choice, callback: (availability: Availability) => void) {
    this.onLoad(["skuMaps", "sku2info"], (skus, inventories) => {
      if (!skus) return;
      const fits = matching(choice);
      const isOffered = ({ skuId }: Sku) => {
        const inventory = inventoryOf(inventories, skuId);
        return isInStock(inventory) || inventory.enableClick;
      };
      if (skus.some((sku) => fits(sku) && isOffered(sku))) callback(1);
      else callback(skus.some(fits) ? 0 : -1);
    });
  }
}

function serviceEntry(id: Id, option: Id | undefined, checked: boolean): ServiceChoice[string] {
  const [key, value = option ?? wholeService] = splitAtFirst(id, "-");
  return { key, value, checked };
}
