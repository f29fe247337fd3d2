/*
 * Turns a list of parts into boxes inside the description's card, in the order of the list. For
 * each part, `drawPart` first builds the markup that its `key` calls for and then passes the box
 * to the matching `initView`, which works on that markup. A part with an unknown key leaves its
 * box empty.
 */
import type { RecommendedItem } from "../column/recommended-item";
import { div, element, lazyImage } from "../kit";
import * as customImages from "./custom-images";
import * as imagesAndText from "./images-and-text";
import { loadDescription, type RendererOptions } from "./load-description";
import * as shopList from "./shop-list";

interface ImageItem {
  image?: string;
  title?: string;
  text?: string;
}

/**
 * Checking `key` tells the compiler which kind of `data` a part has.
 */
type Part =
  | { key: "custommodule" | "wpimagetext"; data?: ImageItem[] }
  | { key: "shoprecommend"; title?: string; data?: RecommendedItem[] };

export interface MallDescription {
  modules?: Part[];
}

/** The description of a mall seller: a list of parts, each drawn by its own module. */
export default class MallRenderer {
  constructor(options: RendererOptions) {
    loadDescription<MallDescription>(options, (card, { modules = [] }) => {
      for (const part of modules) drawPart(card.appendChild(div("desc-part")), part);
    });
  }
}

function drawPart(place: HTMLElement, part: Part) {
  if (part.key === "shoprecommend") {
    // The wrap has to exist before `initView`, which looks it up by class and fills it.
    place.append(element("h3", {}, part.title || "店铺推荐"), div("mui-shoprecommend-wrap"));
    shopList.initView(place, part);
  } else if (part.key === "custommodule") {
    for (const { image, title } of part.data ?? [])
      place.append(div("mui-custommodule-item unloaded", lazyImage(image, title)));
    customImages.initView(place, part);
  } else if (part.key === "wpimagetext") {
    for (const { image, title, text } of part.data ?? []) {
      // An entry without an image gets no item at all, so no box is left waiting as "unloaded".
      const imageBox = image && div("mui-wpimagetext-item unloaded", lazyImage(image));
      place.append(
        div("mui-wpimagetext", title && element("h3", {}, title), text && element("p", {}, text), imageBox),
      );
    }
    imagesAndText.initView(place, part);
  }
}
