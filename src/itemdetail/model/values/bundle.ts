/*
 * Loads the parts of a bundle and sums up in one line what is chosen in them. The parts are
 * requested once the item and the selected SKU are there, and a failed request yields an empty
 * list. When the summary of one part changes, the texts of all parts are gathered again and
 * delivered as one summary.
 */
import { flatten } from "../../../shared/values/arrays";
import { isTrue } from "../../../shared/values/flags";
import { closeGaps, gateway, mallTtid, track } from "../../kit";
import BundleItem from "../bundle-item";
import type { Product } from "../product";
import { sameId } from "../sku-pairs";
import type { BundleItemData, BundleSkuMap, Id } from "../sku-types";
import { selectInfoOf } from "./sku-list";

export interface BundleResponse {
  success?: boolean | string;
  bundleItemList?: BundleItemData[];
  bundleSkuMap?: BundleSkuMap;
}

export function defineBundle(product: Product) {
  product.add("subItems", {
    load: (deliver) =>
      // A SKU is chosen already when the buyer has come back to the page.
      product.onLoad(["item", "selectedSku"], ({ itemId }, sku) =>
        loadSubItems(product, itemId, sku?.skuId).then(deliver),
      ),
  });

  product.add("subItemsSkuSummary", {
    load: (deliver) =>
      product.onLoad("subItems", (subItems) => {
        const summarise = () =>
          product.onMap(
            subItems,
            ["skuSummary"],
            (summary) => summary,
            (summaries) => {
              // One open property in one part turns the whole line into a prompt. If no part has
              // any text, the general prompt below is used.
              const selectInfo = selectInfoOf({
                selectedTextArr: flatten(summaries.map((summary) => summary.selectedTextArr)),
                unSelectedTextArr: flatten(summaries.map((summary) => summary.unSelectedTextArr)),
              });
              deliver({ selectInfo: selectInfo.length ? selectInfo : ["选择组合套餐"] });
            },
          );
        for (const subItem of subItems) subItem.onChange("skuSummary", summarise);
      }),
  });
}

async function loadSubItems(product: Product, itemId?: Id, firstSku?: Id) {
  const request = { api: "gatx.lumeria.detail.bundleitem", v: "1.0", data: { itemId }, ttid: mallTtid };
  track("gatx.bundleitem.init", "bat");
  try {
    const { data = {} } = await gateway().H5Request<BundleResponse>(request);
    // Its result isn't used: it's called for what it does to `data`, so it has to run before the
    // fields are taken out.
    closeGaps(data);
    const { success, bundleItemList = [], bundleSkuMap = {} } = data;
    // The chosen SKU is looked up backwards, from the map's value to its key. Without a match this
    // stays undefined.
    const firstParts = Object.keys(bundleSkuMap).find((key) => sameId(bundleSkuMap[key], firstSku));
    return isTrue(success)
      ? bundleItemList.map((item) => new BundleItem(item, bundleSkuMap, product, firstParts))
      : [];
  } catch {
    track("gatx.bundleitem.fail", "gatx.bundleitem.init", { type: "error" });
    return [];
  }
}
