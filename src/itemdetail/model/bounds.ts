import type { Id, Inventories, Inventory, Limit } from "./sku-types";

const notSoldHere: Inventory = { quantity: 0, quantityText: "所选区域暂时缺货" };

/** A SKU that the table doesn't list isn't sold in the chosen area. Without a table nothing is known. */
export const inventoryOf = (inventories: Inventories | null, skuId: Id): Inventory =>
  inventories?.[skuId] ?? (Object.keys(inventories ?? {}).length ? notSoldHere : {});

/** Infinite where the stock is unlimited, or the entry says nothing of it: the order page checks again. */
export const stockOf = ({ quantity }: Pick<Inventory, "quantity">) =>
  Number(quantity ?? Number.POSITIVE_INFINITY);

export const isInStock = (inventory: Inventory) => stockOf(inventory) > 0;

/** Infinite without a limit. */
export const limitOf = ({ limit }: Limit) => Number(limit) || Number.POSITIVE_INFINITY;

/** The number in a field that may be null, absent or empty. */
export const numberIfSet = (value: unknown) =>
  value === undefined || value === null || value === "" ? undefined : Number(value);
