import type { Id, Inventories, Inventory, Limit } from "./sku-types";

export const notSoldHere: Inventory = { quantity: 0, quantityText: "所选区域暂时缺货" };

export const inventoryOf = (inventories: Inventories | null, skuId: Id): Inventory =>
  inventories?.[skuId] ?? ofUnlisted(inventories ?? {});

/** Among others that are listed, it isn't sold in the chosen area. Else what is said of the whole item holds for it. */
const ofUnlisted = ({ 0: whole = {}, ...others }: Inventories) =>
  Object.keys(others).length ? notSoldHere : whole;

/** The number in a field that may be null, absent or empty. */
export const numberIfSet = (value: unknown) =>
  value === undefined || value === null || value === "" ? undefined : Number(value);

/** Infinite where the stock is unlimited, or nobody says how many there are: the order page checks again. */
export function stockOf({ quantity }: Pick<Inventory, "quantity">) {
  const pieces = numberIfSet(quantity) ?? Number.POSITIVE_INFINITY;
  return Number.isNaN(pieces) ? Number.POSITIVE_INFINITY : Math.max(pieces, 0);
}

/** Whether a SKU can be chosen. Null is unlimited; an entry that says nothing of its stock has none to offer. */
export const isInStock = ({ quantity }: Inventory) => quantity === null || Number(quantity) > 0;

/** Infinite without a limit. */
export const limitOf = ({ limit }: Limit) => (Number(limit) > 0 ? Number(limit) : Number.POSITIVE_INFINITY);

/** More can be ordered only on the order page. */
export const maxAmount = 200;
