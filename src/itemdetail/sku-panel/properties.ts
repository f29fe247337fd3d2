/*
 * Builds the buttons for a SKU's properties and keeps them in step with the model. A tap only
 * writes to the model; the buttons change when the model reports the new choice. In a bundle each
 * sub-item has its own buttons over its own model, while changes of stock are still heard from the
 * product.
 */
import { getFitUrl } from "../../render/components/image-fitting";
import { div, element, fill, retryNotice, span } from "../kit";
import type BundleItem from "../model/bundle-item";
import type { SkuListEntry, SkuValues } from "../model/named-values";
import type { Product } from "../model/product";
import type { SkuModel } from "../model/sku-model";
import { splitAtFirst } from "../model/sku-pairs";
import type { Choice } from "../model/sku-types";
import { markAvailable, markChosen, option, optionGroup } from "./options";

const swatchSizePx = 24;
const thumbnailSizePx = 44;

const thumbnail = (url: string, sizePx: number) =>
  element("img", { src: getFitUrl(url, sizePx, sizePx), alt: "", width: sizePx, height: sizePx });

/**
 * An entry's value is "pid:vid": "1:23" is chosen if the choice holds 23 or "23" under "1".
 * Comparing the whole vid keeps it apart from "1:2".
 */
function isChosen({ value }: SkuListEntry, choice: Choice) {
  const [pid, vid] = splitAtFirst(value, ":");
  return String(choice[pid]) === vid;
}

/** The item's properties or, for a bundle, those of each of its items. */
export function propertyChooser(product: Product) {
  const root = div("properties");
  product.onLoad("isBundleItem", (isBundle) => {
    // For a plain item the product is both the model to choose in and the source of the stock.
    if (!isBundle) return root.append(groupsOf(product, product));
    fill(root, div("notice", "加载中…"));
    product.onLoad("subItems", (subItems) => {
      // An empty list counts as a failed load: the retry notice takes the place of the loading
      // text.
      const failure = !subItems.length && retryNotice("套餐内容加载失败");
      fill(root, failure, ...subItems.map((subItem) => bundlePart(subItem, product)));
    });
  });
  return root;
}

function bundlePart(subItem: BundleItem, product: Product) {
  const part = div("bundle-part");
  // The title and image may come later than the part itself, which is returned empty and filled
  // then. The default covers an item without `itemImages`.
  subItem.onLoad("itemData", ({ title, itemImages: { mainImage } = {} }) =>
    fill(
      part,
      div("name", mainImage && thumbnail(mainImage, thumbnailSizePx), title),
      groupsOf(subItem, product),
    ),
  );
  return part;
}

/** The buttons are made once; a choice only changes their states. */
function groupsOf(model: SkuModel<SkuValues>, product: Product) {
  const root = element("div");
  // Keyed by the entry objects of the list that the buttons were made from. `showChoice` writes
  // copies to the model, so these keys stay as they are.
  const buttons = new Map<SkuListEntry, HTMLElement>();

  function valueButton(entry: SkuListEntry) {
    const { value, label, image, colorValue, cornerIcon } = entry;
    const colour = colorValue && span("colour");
    if (colour) colour.style.backgroundColor = colorValue;
    const made = option(
      (isWanted) => (isWanted ? model.selectSkuProp(value) : model.deselectSkuProp(value)),
      image ? thumbnail(image, swatchSizePx) : colour,
      label,
      cornerIcon && element("img", { class: "corner", src: cornerIcon, alt: "" }),
    );
    buttons.set(entry, made);
    return made;
  }

  function showChoice(choice: Choice) {
    buttons.forEach((made, entry) => {
      markChosen(made, isChosen(entry, choice));
      // The answer comes through a callback, and only an availability of exactly 1 enables the
      // button.
      model.canSelectSkuProp(entry.value, null, (availability) => markAvailable(made, availability === 1));
    });
    // Page modules read the choice from this list too.
    const mark = (entry: SkuListEntry) => ({ ...entry, isSelected: isChosen(entry, choice) });
    model.update("skuList", {
      load: ({ data }, set) => set({ data: data.map((group) => ({ ...group, list: group.list.map(mark) })) }),
    });
  }

  // Not `onChange`, since `showChoice` itself updates `skuList` and would have the buttons rebuilt
  // on each choice.
  model.onLoad("skuList", ({ data }) =>
    fill(root, ...data.map(({ name, list }) => optionGroup(name, list.map(valueButton)))),
  );
  model.onChange("selectedSkuProp", showChoice);
  // The stock that counts is the parent's, also for the items of a bundle.
  product.onChange("sku2info", () => model.onLoad("selectedSkuProp", showChoice));
  return root;
}
