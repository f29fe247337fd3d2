// The properties and values as the SKU panel lists them.
import { inventoryOf, isInStock } from "../bounds";
import type { ChoiceNames, SkuList } from "../named-values";
import type { Product } from "../product";
import { isFullyChosen, matching, pairsOf, parsePairs, sameId } from "../sku-pairs";
import type { Choice, SkuProperty } from "../sku-types";

export function defineSkuList(product: Product) {
  const { once, follow } = product.definitions();
  once("skuList", ["skuBase"], ({ props }) => listOf(props));

  // Takes the first selected entry of each property. With 1:11 and 2:22 selected, `currentProps`
  // is 1:11;2:22. Until the choice settles on a SKU, `currentSkuId` is an empty string.
  follow("currentSkuInfo", ["skuBase", "skuList"], ({ skus }, { data }) => {
    const pairs: string[] = [];
    const names: ChoiceNames = { selectedTextArr: [], unSelectedTextArr: [] };
    for (const { name, list } of data) {
      const entry = list.find(({ isSelected }) => isSelected);
      if (entry) {
        pairs.push(entry.value);
        names.selectedTextArr.push(entry.label);
      } else names.unSelectedTextArr.push(name);
    }
    const currentProps = pairs.join(";");
    const choice = parsePairs(currentProps);
    return {
      currentProps,
      ...names,
      currentSkuId: skus?.find((sku) => isFullyChosen(sku, choice))?.skuId ?? "",
    };
  });

  // Marks the values that still lead to a SKU in stock, with keys such as 1:11, the form that
  // `listOf` gives its entries. Each property is tested against the choice in the others only.
  // With red and M chosen, colours need stock in M and sizes need it in red, so the buyer can
  // still swap red for blue.
  follow(
    "canSkuSelected",
    ["skuBase", "currentSkuInfo", "skuCore"],
    (base, { currentProps }, { sku2info }) => {
      const inStock = base.skus?.filter(({ skuId }) => isInStock(inventoryOf(sku2info ?? null, skuId))) ?? [];
      const possible: Record<string, true> = {};
      for (const { pid } of base.props ?? []) {
        // Parsed anew for each property, because the next line removes one from it.
        const others = parsePairs(currentProps);
        delete others[pid];
        for (const sku of inStock.filter(matching(others))) {
          const vid = pairsOf(sku)[pid];
          if (vid) possible[`${pid}:${vid}`] = true;
        }
      }
      return possible;
    },
  );
}

export const listOf = (properties?: SkuProperty[] | null): SkuList => ({
  data: (properties ?? []).map(({ name, pid, values }) => ({
    name,
    pid,
    list: (values ?? []).map(({ name: label, vid, colorValue, cornerIcon, image }) => ({
      label,
      value: `${pid}:${vid}`,
      vid,
      isSelected: false,
      colorValue,
      cornerIcon,
      ...(image && { image }),
    })),
  })),
});

export function namesOf(properties: SkuProperty[] | null, choice: Choice) {
  const names: ChoiceNames = { selectedTextArr: [], unSelectedTextArr: [] };
  for (const { pid, name, values } of properties ?? []) {
    // A chosen value that isn't found goes by the name of its property.
    if (!choice[pid]) names.unSelectedTextArr.push(name);
    else names.selectedTextArr.push(values?.find(({ vid }) => sameId(vid, choice[pid]))?.name ?? name);
  }
  return names;
}

/** The words of the summary line. */
export function selectInfoOf({ selectedTextArr, unSelectedTextArr }: ChoiceNames) {
  // One open property is enough for the prompt, and the chosen ones are left out then. With no
  // properties the result is empty, which the bundle summary replaces with its own prompt.
  if (unSelectedTextArr.length) return ["请选择:", ...unSelectedTextArr];
  return selectedTextArr.length ? ["已选择:", ...selectedTextArr] : [];
}
