/*
 * Models one item of a bundle, with its own properties, SKUs and stock, all derived from the
 * item's data. Choices flow up: when the items have their SKUs, selectBundleSku() joins them into
 * a key of the bundle's map and selects that SKU in the parent. Availability flows down: a value
 * can be chosen if the parent has stock of a bundle SKU that contains it. Keys consist of parts
 * such as "7.a", an item and its SKU, joined by "~".
 */
import { inventoryOf, isInStock } from "./bounds";
import type { ChoiceNames, SkuValues } from "./named-values";
import type { Product } from "./product";
import { type Availability, SkuModel } from "./sku-model";
import { pairsOf, skusOf } from "./sku-pairs";
import type { BundleItemData, BundleSkuMap, Choice, Id, Inventory, SkuBase, SkuCore } from "./sku-types";
import { onlyValues } from "./values/first-choice";
import { listOf, namesOf, selectInfoOf } from "./values/sku-list";

export interface BundleItemValues extends SkuValues {
  itemData: BundleItemData;
  bundleSkuMap: BundleSkuMap;
  parent: Product;
  skuBase: SkuBase | null;
  skuCore: SkuCore | null;
  selectedSkuCoreInfo: Pick<Inventory, "quantity">;
  skuSummary: ChoiceNames & Pick<Inventory, "quantity"> & { image?: string; selectInfo: string[] };
}

/** One item of a bundle. The SKUs that are chosen in all of them select the bundle's own. */
export default class BundleItem extends SkuModel<BundleItemValues> {
  constructor(
    private data: BundleItemData,
    private bundleSkuMap: BundleSkuMap,
    private parent: Product,
    /** The combination that is chosen at first, as a key of the map. */
    private firstParts = "",
  ) {
    // The parameter properties are set only once super() has returned, and the values are built
    // from them, so they can't be defined earlier.
    super();
    this.defineValues();
    parent.onLoad("subItems", (subItems) =>
      this.onChange("selectedSku", () => this.selectBundleSku(subItems)),
    );
  }

  /** The bundle's SKUs that contain a SKU with these values, by their keys. */
  onParentSkuList(choice: Choice | null, callback: (skus: Record<string, { skuId?: Id }> | null) => void) {
    this.onSkuList(choice, (skus) => {
      if (!skus) return callback(null);
      // Whole parts are compared, not substrings: "7.1" is found in "7.1~8.3" but not in
      // "7.12~8.3".
      const parts = new Set(skus.map(({ skuId }) => `${this.data.itemId}.${skuId}`));
      const found: Record<string, { skuId?: Id }> = {};
      for (const [key, skuId] of Object.entries(this.bundleSkuMap)) {
        if (key.split("~").some((part) => parts.has(part))) found[key] = { skuId };
      }
      callback(found);
    });
  }

  /**
   * Answers -1 if no bundle SKU contains the choice, 0 if those that do are all out of stock, and
   * 1 if at least one can be had. While the list of SKUs is null, it doesn't answer.
   */
  protected onAvailability(choice: Choice, callback: (availability: Availability) => void) {
    this.parent.onLoad("sku2info", (inventories) =>
      this.onParentSkuList(choice, (found) => {
        if (!found) return;
        const skus = Object.values(found);
        if (!skus.length) callback(-1);
        else callback(skus.some(({ skuId }) => skuId && isInStock(inventoryOf(inventories, skuId))) ? 1 : 0);
      }),
    );
  }

  private defineValues() {
    const { fixed, once, follow } = this.definitions();
    fixed("itemData", this.data);
    fixed("bundleSkuMap", this.bundleSkuMap);
    fixed("parent", this.parent);
    once("skuBase", ["itemData"], ({ skuBase }) => skuBase ?? null);
    once("skuCore", ["itemData"], ({ skuCore }) => skuCore ?? null);
    once("skuProps", ["skuBase"], (base) => base?.props ?? null);
    once("skuMaps", ["skuBase"], skusOf);
    once("sku2info", ["skuCore"], (core) => core?.sku2info ?? null);
    once("skuList", ["skuProps"], listOf);

    // Delivers an empty choice at once, then fills it when the SKUs and properties are there. A
    // sole SKU wins over the one named in `firstParts`; with neither, onlyValues() picks from the
    // properties.
    this.add("selectedSkuProp", {
      load: (deliver) => {
        deliver({});
        this.onLoad(["skuMaps", "skuProps"], (skus, properties) => {
          const parts = this.firstParts.split("~");
          const linked = skus?.find(({ skuId }) => parts.includes(`${this.data.itemId}.${skuId}`));
          const first = skus?.length === 1 ? skus[0] : linked;
          const choice = first ? pairsOf(first) : onlyValues(properties ?? []);
          for (const [pid, vid] of Object.entries(choice)) this.selectSkuProp(pid, vid);
        });
      },
    });

    // Falls back to entry 0, the whole item, until a SKU is chosen or if that SKU isn't listed. A
    // null quantity counts as unlimited.
    follow("selectedSkuCoreInfo", ["sku2info", "selectedSku"], (inventories, sku) => ({
      quantity: ((sku && inventories?.[sku.skuId]) || inventories?.[0])?.quantity ?? null,
    }));
    follow(
      "skuSummary",
      ["skuProps", "selectedSkuProp", "selectedSkuCoreInfo"],
      (properties, choice, { quantity }) => {
        const names = namesOf(properties, choice);
        return {
          image: this.data.itemImages?.mainImage,
          quantity,
          selectInfo: selectInfoOf(names),
          ...names,
        };
      },
    );
  }

  private selectBundleSku(subItems: BundleItem[]) {
    // An item without SKUs adds its bare id, so "7.a" and an item 8 give "7.a~8". The order of the
    // items must match the order in the map's keys. One item that still lacks its SKU clears the
    // parent's selection.
    this.onMap(
      subItems,
      ["itemData", "skuMaps", "selectedSku"],
      ({ itemId }, skus, sku) => (skus ? sku && `${itemId}.${sku.skuId}` : String(itemId)),
      (parts) => this.parent.selectSkuId(parts.includes(null) ? null : this.bundleSkuMap[parts.join("~")]),
    );
  }
}
