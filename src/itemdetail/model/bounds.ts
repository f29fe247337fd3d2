import type { Inventory, Limit } from "./sku-types";

/** Infinite where the stock is unlimited or unknown. */
export const stockOf = ({ quantity }: Pick<Inventory, "quantity">) =>
  Number(quantity ?? Number.POSITIVE_INFINITY);

/** Infinite without a limit. */
export const limitOf = ({ limit }: Limit) => Number(limit) || Number.POSITIVE_INFINITY;

/** Unknown stock is no stock. */
export const isInStock = (inventory?: Inventory) =>
  inventory?.quantity !== undefined && stockOf(inventory) > 0;

/** The number in a field that may be null, absent or empty. */
export const numberIfSet = (value: unknown) =>
  value === undefined || value === null || value === "" ? undefined : Number(value);
