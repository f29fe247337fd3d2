import type { Goods } from "../../../pages/shared/module-data.ts";
import type { DetailData, SkipData } from "../../../src/itemdetail/model/documents.ts";
import type {
  BundleSkuMap,
  InstallmentPlan,
  Services,
  SkuProperty,
} from "../../../src/itemdetail/model/sku-types.ts";

/** What can be ordered: one SKU or, under the id "", an item without SKUs. */
export interface Variant {
  skuId: string;
  propPath: string;
  /** Its values in words. */
  name: string;
  image?: string;
  cents: number;
  /** Null is unlimited. */
  stock: number | null;
  limit?: number;
}

/** An item as its seller keeps it. The page's documents are made from this, and orders are checked against it. */
export interface Offer {
  goods: Goods;
  properties: SkuProperty[];
  variants: Variant[];
  services?: Services;
  installments?: InstallmentPlan[];
  bundle?: { parts: Offer[]; skuMap: BundleSkuMap };
  coupon?: { minCents: number; offCents: number };
  /** Epoch milliseconds. */
  saleStart?: number;
  isOffShelf?: boolean;
  /** The cities that it is delivered to, each with its districts; without this, all. */
  soldIn?: Record<string, string[]>;
  isSupermarket?: boolean;
  /** Sold by a seller of the marketplace, not of the mall. */
  isMarketplace?: boolean;
  /** Office hardware; all else is food. */
  isDevice?: boolean;
  /** The ids of the items of its series. */
  series?: string[];
  feature?: SkipData["feature"];
  /** For tests: changes the documents before they are sent. */
  editDetail?(detail: DetailData): DetailData | undefined;
  editSkip?(skip: SkipData): SkipData | undefined;
}

export const toCents = (yuan: string | number) => Math.round(Number(yuan) * 100);

const defaultStock = 480;

type Values = Record<string, (string | [name: string, image: string])[]>;

/**
 * An item with one variant for each combination of the values. `describe` gets the index of each value, and gives
 * the price and what else differs.
 */
export function offerOf(
  goods: Goods,
  values: Values = {},
  describe: (...indexes: number[]) => Partial<Variant> = () => ({}),
): Offer {
  const properties = Object.entries(values).map(([name, names], index) => ({
    pid: String(index + 1),
    name,
    values: names.map((value, at) => {
      const [name = "", image] = [value].flat();
      return { vid: String((index + 1) * 100 + at), name, image };
    }),
  }));
  const combinations = properties.reduce<number[][]>(
    (all, { values }) => all.flatMap((start) => values.map((_, at) => [...start, at])),
    [[]],
  );
  const variants = combinations.map((indexes, number): Variant => {
    const chosen = properties.map(({ pid, values }, index) => ({ pid, ...values[indexes[index]!]! }));
    return {
      skuId: properties.length ? `${goods.itemId.slice(-6)}${5000 + number}` : "",
      propPath: chosen.map(({ pid, vid }) => `${pid}:${vid}`).join(";"),
      name: chosen.map(({ name }) => name).join(" "),
      image: chosen.find(({ image }) => image)?.image,
      cents: toCents(goods.price),
      stock: defaultStock,
      ...describe(...indexes),
    };
  });
  return { goods, properties, variants };
}

/** A bundle has one variant for each combination of its parts' variants. */
export function bundleOf(goods: Goods, parts: Offer[]): Offer {
  const combinations = parts.reduce<Variant[][]>(
    (all, { variants }) => all.flatMap((start) => variants.map((variant) => [...start, variant])),
    [[]],
  );
  const names = combinations.map((variants) => variants.flatMap(({ name }) => name || []).join(" + "));
  const offer = offerOf(goods, { 套餐内容: names }, (index) => ({
    cents: combinations[index]!.reduce((sum, { cents }) => sum + cents, 0),
    stock: Math.min(...combinations[index]!.map(({ stock }) => stock ?? defaultStock)),
  }));
  const keyOf = (variants: Variant[]) =>
    variants.map(({ skuId }, index) => parts[index]!.goods.itemId + (skuId && `.${skuId}`)).join("~");
  const skuMap = Object.fromEntries(
    combinations.map((variants, index) => [keyOf(variants), offer.variants[index]!.skuId]),
  );
  return { ...offer, bundle: { parts, skuMap } };
}
