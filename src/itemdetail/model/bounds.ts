import type { Id, Inventories, Inventory, Limit } from "./sku-types";

const notSoldHere: Inventory = { quantity: 0, quantityText: "所选区域暂时缺货" };

/** A SKU that the table doesn't list isn't sold in the chosen area. Without a table nothing is known. */
export const inventoryOf = (inventories: Inventories | null, skuId: Id): Inventory =>
  inventories?.[skuId] ?? (Object.keys(inventories ?? {}).length ? notSoldHere : {});

/** The number in a field that may be null, absent or empty. */
export const numberIfSet = (value: unknown) =>
  value === undefined || value === null || value === "" ? undefined : Number(value);

/** Infinite where the stock is unlimited, or the entry doesn't say how many there are: the order page checks again. */
export function stockOf({ quantity }: Pick<Inventory, "quantity">) {
  const pieces = numberIfSet(quantity) ?? Number.POSITIVE_INFINITY;
  return Number.isNaN(pieces) ? Number.POSITIVE_INFINITY : Math.max(pieces, 0);
}

export const isInStock = (inventory: Inventory) => stockOf(inventory) > 0;

/** Infinite without a limit. */
export const limitOf = ({ limit }: Limit) => (Number(limit) > 0 ? Number(limit) : Number.POSITIVE_INFINITY);

/** More can be ordered only on the order page. */
export const maxAmount = 200;
