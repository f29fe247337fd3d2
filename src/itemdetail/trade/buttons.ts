/*
 * Builds the buttons of the action bar and of the SKU panel. `buttonRecord` merges the trade data
 * with the page module's overrides, or `storeRecord` makes a record from the inventory, and
 * `drawButtons` turns such a record into elements. The elements are only returned; the caller
 * places them.
 */
import { actsAsButton, element, isSet } from "../kit";
import type { Switch, Trade } from "../model/documents";
import type { FeTrade } from "../model/named-values";
import type { Inventory } from "../model/sku-types";

/** Which buttons there are: both ("sku"), an OK for one of them, or the way to a store. */
export type DecisionAction = "sku" | "cart" | "buy" | "store";
/** The action bar, or the foot of the SKU panel. */
export type TradeType = "index" | "sku";

/**
 * Where both types have a field, that of `FeTrade` counts, just as its value wins in
 * `buttonRecord`.
 */
type ButtonRecord = Omit<Trade, keyof FeTrade> & FeTrade & { storeText?: string; dataUrl?: string };

/**
 * Only these fields of `feTrade` reach the record; `subBuyText`, for one, comes from `trade`
 * alone.
 */
const overridable = [
  "buyEnable",
  "cartEnable",
  "actionEnable",
  "buyText",
  "cartText",
  "okText",
  "infoText",
  "depositText",
  "actionText",
] as const;

export function buttonRecord(trade: Trade, feTrade: FeTrade): ButtonRecord {
  // Null and undefined leave the trade's value alone, but false and "" override it: `cartEnable:
  // false` here beats true in `trade`. Skipped names become `false`, which `Object.assign`
  // ignores.
  const overrides = overridable.map((name) => (feTrade[name] ?? null) !== null && { [name]: feTrade[name] });
  return Object.assign({ okText: "确定" }, trade, ...overrides);
}

export const storeRecord = ({ storeInfo }: Inventory): ButtonRecord => ({
  storeText: storeInfo?.bottomBarText || "查看附近有货门店",
  dataUrl: storeInfo?.bottomBarUrl,
});

/** Button texts are markup from the server or a page module, never from the URL. */
function withMarkup<Holder extends HTMLElement>(holder: Holder, markup: string) {
  holder.innerHTML = markup;
  return holder;
}

/**
 * `attributes` is spread last, so it wins over the state and the button attributes.
 */
function tradeButton(name: string, markup: string, enabled?: Switch, attributes?: Record<string, unknown>) {
  const className = isSet(enabled) ? name : `${name} disabled`;
  const state = { class: className, "aria-disabled": !enabled && "true" };
  return element("a", { ...state, ...actsAsButton, ...attributes }, withMarkup(element("p"), markup));
}

function buyButton(record: ButtonRecord, type: TradeType) {
  const { buyBeginColor, buyEndColor, subBuyText, depositText } = record;
  const buy = tradeButton("buy", record.buyText || "立即购买", record.buyEnable);
  // A gradient needs both colours; with just one, the button keeps its styling.
  if (type === "index" && buyBeginColor && buyEndColor) {
    buy.style.backgroundImage = `linear-gradient(90deg, ${buyBeginColor}, ${buyEndColor})`;
  }
  // The sub-text shows in the action bar only, the deposit text in both places; a false or empty
  // note adds no paragraph.
  for (const note of [type === "index" && subBuyText, depositText]) {
    if (note) buy.append(element("p", { class: "note" }, note));
  }
  return buy;
}

function mainButtons(record: ButtonRecord, type: TradeType, action: DecisionAction) {
  switch (action) {
    case "sku":
      return [
        tradeButton("cart", record.cartText || "加入购物车", record.cartEnable),
        withMarkup(element("a", { class: "info" }), record.infoText || ""),
        buyButton(record, type),
      ];
    case "store":
      return [tradeButton("store", record.storeText || "查看更多门店", true, { "data-url": record.dataUrl })];
    // A single OK stands for the chosen action and follows that action's switch: for "buy", a
    // false `cartEnable` doesn't matter.
    default:
      return [
        tradeButton("ok", record.okText || "确定", action === "cart" ? record.cartEnable : record.buyEnable),
      ];
  }
}

export function drawButtons(record: ButtonRecord, type: TradeType, action: DecisionAction) {
  const buttons = mainButtons(record, type, action);
  // The extra button exists in the panel only, and comes after whatever the action gave.
  if (type === "sku" && record.actionText)
    buttons.push(tradeButton("action", record.actionText, record.actionEnable));
  return buttons;
}
