import type { ProductValues } from "../model/named-values";
import type { Product } from "../model/product";

/** `onLoad` for many names at once: the handler gets the values by their names. */
export function readValues<const Names extends readonly (keyof ProductValues)[]>(
  product: Product,
  names: Names,
  handler: (values: Pick<ProductValues, Names[number]>) => void,
) {
  product.onLoad(names, (...values) => {
    const byName: Record<string, unknown> = {};
    for (const [index, name] of names.entries()) byName[name] = values[index];
    handler(byName as Pick<ProductValues, Names[number]>);
  });
}
