// The checks before a buy or a cart. Higher levels are checked first.
import { recordStep } from "../kit";
import { limitOf, numberIfSet, stockOf } from "./bounds";
import type { Order } from "./order";
import type { Product } from "./product";
import type { Inventory } from "./sku-types";
import { namesOf } from "./values/sku-list";

export const buyType = 1;
export const cartType = 2;

export interface BuyParams {
  /** `buyType` or `cartType`. */
  type?: number;
  button?: Element;
  callback?(result: TradeResult): void;
  /** What remains to be done for an order that has passed the checks, before it leaves the page. */
  prepare?(order: Order, goOn: () => void): void;
  /** As it was at the tap. */
  order?: Order;
  /** The lowest level to check. */
  level?: number;
}

export interface TradeResult {
  /** 0 for a success; else the level of the check that failed. */
  level: number;
  name?: string;
  message?: string;
  stockType?: number;
  checkType?: number;
  type?: number;
}

/** Calls back with nothing to let the buy pass. */
export type Validator = (params: BuyParams, done: (failure?: TradeResult | null) => void) => void;
export type ValidatorsByLevel = Record<number, Validator[] | undefined>;

/** For what no choice of the buyer can mend. */
export const offerLevel = 8;
const choiceLevel = 2;

/** `pending` is the worst failure so far that named a lower level than its validator's. */
export function checkLevels(
  validators: ValidatorsByLevel,
  level: number,
  params: BuyParams,
  onDone: (result: TradeResult) => void,
  pending?: TradeResult,
) {
  if (level < (params.level ?? 0) || (pending && pending.level >= level)) {
    return onDone(pending ?? { level: 0, checkType: params.type });
  }
  const checks = validators[level] ?? [];
  const descend = () => checkLevels(validators, level - 1, params, onDone, pending);
  let remaining = checks.length;
  if (!remaining) descend();

  function onResult(failure?: TradeResult | null) {
    if (!remaining) return;
    if (failure && failure.level >= level) {
      remaining = 0;
      return onDone(failure);
    }
    if (failure && failure.level > (pending?.level ?? 0)) pending = failure;
    if (!--remaining) descend();
  }
  for (const check of checks.slice().reverse()) check(params, onResult);
}

const overLimit = (message: string) => ({ level: choiceLevel, name: "limitedCheck", message });
const atMost = (max: number) => overLimit(`很抱歉，当前只可以购买${max}件商品`);
const recordBlock = () => recordStep("noSelectSkuBlock", { source: "all" });

/** An item without SKUs has the limit of the whole, and its stock, unless a partner or a store sells from its own. */
function onOrderedInventory(product: Product, check: (inventory: Inventory) => void) {
  const sources = [
    "skuMaps",
    "currentInventory",
    "selectedSkuCoreInfo",
    "3rdExtraInfo",
    "carSoldStoreNum",
  ] as const;
  product.onLoad(sources, (skus, ofSku, ofWhole, { amount }, inStore) => {
    const own = numberIfSet(amount) ?? inStore;
    // 0 also stands for a store that is still to be chosen; what a partner has left is checked by itself.
    const ofItem = own === null ? ofWhole : { ...ofWhole, quantity: own || null };
    check(skus ? ofSku : ofItem);
  });
}

/** Within a level, the validator that is added last has the first word. */
export function addStandardValidators(product: Product) {
  product.addBuyValidator(({ type = buyType }, done) => {
    product.onLoad("trade", (trade) => {
      const refuse = (message: string) => done({ level: offerLevel, name: "init", message });
      if (trade && type === buyType && !trade.buyEnable) refuse("商品不能购买");
      else if (trade && type === cartType && !trade.cartEnable) refuse("商品不能加入购物车");
      else done();
    });
  }, offerLevel);

  product.addBuyValidator((_, done) => {
    onOrderedInventory(product, (inventory) => {
      const message = "所选区域暂时缺货，请查看其他区域";
      done(stockOf(inventory) ? null : { level: offerLevel, name: "stock", stockType: 2, message });
    });
  }, offerLevel);

  product.addBuyValidator((_, done) => {
    product.onLoad(
      ["skuMaps", "selectedSku", "skuProps", "selectedSkuProp"],
      (skus, sku, properties, choice) => {
        if (!skus || sku) return done();
        const missing = namesOf(properties, choice).unSelectedTextArr.join("、");
        recordBlock();
        done({ level: choiceLevel, name: "sku", message: `请选择${missing || "商品属性"}` });
      },
    );
  }, choiceLevel);

  product.addBuyValidator((_, done) => {
    onOrderedInventory(product, (inventory) => {
      const max = Math.min(limitOf(inventory), stockOf(inventory));
      product.onLoad(["amount", "limitInfo"], (amount, { unitBuy }) => {
        if (!(amount * unitBuy > max)) return done();
        recordBlock();
        done(atMost(max));
      });
    });
  }, choiceLevel);

  product.addBuyValidator((_, done) => {
    product.onLoad(["amount", "3rdExtraInfo"], (amount, partner) => {
      const max = numberIfSet(partner.amount) ?? amount;
      done(amount > max ? atMost(max) : null);
    });
  }, choiceLevel);

  product.addBuyValidator((_, done) => {
    product.onLoad(["amount", "selectedServiceInfo"], (amount, service) => {
      done(amount > limitOf(service) ? overLimit(`当前选择服务，只可以购买${service.limit}件商品`) : null);
    });
  }, choiceLevel);
}
