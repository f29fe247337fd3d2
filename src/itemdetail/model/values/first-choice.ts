/*
 * Works out the opening choice from the page's query, drops the pairs that the item doesn't know,
 * and falls back on properties with a single value when the query names nothing.
 */
import { pageQuery } from "../../kit";
import { findSku, parsePairs, sameId } from "../sku-pairs";
import type { Choice, Sku, SkuProperty } from "../sku-types";

/** What is chosen when the page opens: what its URL says, else all that leaves no choice. */
export function firstChoice(properties: SkuProperty[], skus: Sku[] | null): Choice {
  const { skuId, sku, sku_properties } = pageQuery();
  const linked = findSku(skus, skuId);
  // For the same property, `sku_properties` overrides `sku`.
  const choice = linked ? parsePairs(linked.propPath) : { ...parsePairs(sku), ...parsePairs(sku_properties) };
  // SKUs with images of their own suppress the automatic choice.
  if (!Object.keys(choice).length) return skus?.some(({ images }) => images) ? {} : onlyValues(properties);

  // A pair stays if either its property or its value is known.
  for (const [pid, vid] of Object.entries(choice)) {
    const knowsEither = (property: SkuProperty) =>
      sameId(property.pid, pid) || property.values?.some((value) => sameId(value.vid, vid));
    if (!properties.some(knowsEither)) delete choice[pid];
  }
  return choice;
}

export function onlyValues(properties: SkuProperty[]) {
  const choice: Choice = {};
  for (const { pid, values } of properties) if (values?.length === 1) choice[pid] = String(values[0]!.vid);
  return choice;
}
