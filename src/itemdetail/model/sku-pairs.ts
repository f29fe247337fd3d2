// "pid:vid" pairs. They are compared whole: 1:2 is neither 1:23 nor 11:2.
import type { Choice, Id, Sku, SkuBase } from "./sku-types";

export const sameId = (a: unknown, b: unknown) => a !== undefined && a !== null && String(a) === String(b);

export function splitAtFirst(text: Id, separator: string): [before: string, after?: string] {
  const [before = "", ...rest] = String(text).split(separator);
  return rest.length ? [before, rest.join(separator)] : [before];
}

/** Pairs with an empty side are left out. */
export function parsePairs(pairs: unknown): Choice {
  const choice: Choice = {};
  for (const pair of typeof pairs === "string" ? pairs.split(";") : []) {
    const [pid, vid] = splitAtFirst(pair, ":");
    if (pid && vid) choice[pid] = vid;
  }
  return choice;
}

export const joinPairs = (choice: Choice) =>
  Object.entries(choice)
    .map((pair) => pair.join(":"))
    .join(";");

/** Each tap asks every SKU once for every value on the panel. */
const parsedPaths = new WeakMap<Sku, Choice>();

export function pairsOf(sku: Sku): Readonly<Choice> {
  let pairs = parsedPaths.get(sku);
  if (!pairs) parsedPaths.set(sku, (pairs = parsePairs(sku.propPath)));
  return pairs;
}

/** Tests whether a SKU has all chosen values. */
export function matching(choice: Choice) {
  const pids = Object.keys(choice);
  const vids = pids.map((pid) => String(choice[pid]));
  return (sku: Sku) => {
    const pairs = pairsOf(sku);
    return pids.every((pid, index) => pairs[pid] === vids[index]);
  };
}

export const isFullyChosen = (sku: Sku, choice: Choice) =>
  Object.entries(pairsOf(sku)).every(([pid, vid]) => sameId(choice[pid], vid));

/** Null for an item without SKUs, which some servers describe by an empty list. */
export const skusOf = (base: SkuBase | null) => (base?.skus?.length ? base.skus : null);

export const findSku = (skus: Sku[] | null, skuId: unknown) => skus?.find((sku) => sameId(sku.skuId, skuId));
