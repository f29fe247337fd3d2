/*
 * Offers similar items in a drawer when the product carries a hint that it can't be bought. The
 * empty drawer is placed first; after the page has loaded and the product data is there, the
 * recommendations are fetched and drawn, and taps are bound. Whether it is open is kept in the
 * entry state, which is read on the next start and written at each toggle.
 */
import { getFitUrl } from "../../render/components/image-fitting";
import { keepInEntry, readEntryState } from "../../shared/entry-state";
import { sendImage } from "../../shared/network/beacon";
import { logChecksums, offShelfRecommendationAppId } from "../../shared/settings/item-detail";
import type { App } from "../app/app";
import {
  actsAsButton,
  chevron,
  div,
  element,
  fill,
  getJsonp,
  lazyImage,
  link,
  onTap,
  priceTag,
  recordClick,
  span,
} from "../kit";
import type { Vertical } from "../model/documents";
import { itemTitle, type RecommendedItem } from "./recommended-item";

export interface SimilarItems {
  success?: boolean;
  resultList?: RecommendedItem[];
  /** Counts that the list was shown. */
  acurl?: string;
}

type Hint = NonNullable<Vertical["disabledItem"]>;

const entryKey = "offShelfDrawerIsOpen";
const itemsPerRow = 3;
const imageShare = 0.85;

/** Similar items, in a drawer above the action bar, when this one can't be bought. */
export default function offShelfDrawer(_target: HTMLElement, _config: object, app: App) {
  const drawer = element("div", { id: "s-downshelf" });
  // The drawer starts open unless a stored false says that it was closed; with nothing stored it
  // opens.
  drawer.classList.toggle("opened", readEntryState(entryKey) !== false);
  const bar = document.getElementById("s-actionBar-container");
  // Without the action bar, the drawer is never put into the document.
  bar?.parentNode?.insertBefore(drawer, bar);

  const sources = ["disabledItem", "isDezuvad", "item", "shopInfo", "apis", "price"] as const;
  app.onLoad(() =>
    app.product.onLoad(
      sources,
      async (hint, isDezuvad, { itemId, categoryId }, shop, { longTailUrl }, price) => {
        // Both the hint and the service address are needed, so an item on sale makes no request.
        if (!hint || !longTailUrl) return;
        const query = {
          appId: offShelfRecommendationAppId,
          itemId,
          categoryId,
          sellerId: shop.userId,
          resultSize: 16,
        };
        const { success, resultList, acurl } = (await getJsonp<SimilarItems>(longTailUrl, query)) ?? {};
        if (!resultList?.length) return;
        if (acurl) sendImage(acurl);
        if (!success) return;
        // The price sign comes from the item on the page, with ¥ when it has none.
        const list = div("intros", ...resultList.map((item) => intro(item, price.priceChar || "¥")));
        fill(drawer, div("downshelf-cover"), contentOf(hint, isDezuvad, list));
        // The images are handed over after the list is in the drawer, so the loader gets elements
        // that already have their place.
        app.onDatalazyload((loader) => loader.addElements(list));
        bindTaps(drawer);
      },
    ),
  );
}

function contentOf({ hintText, linkText, linkUrl }: Hint, isDezuvad: boolean, list: Element) {
  return div(
    "downshelf-content",
    element("div", { class: "hd", ...actsAsButton }, hintText || "要不要瞧瞧别的~", chevron()),
    div(
      "bd",
      element("h2", {}, "猜你喜欢"),
      !isDezuvad && linkText && link(linkUrl, { class: "more" }, linkText),
    ),
    div("ft", list),
  );
}

function intro(item: RecommendedItem, currency: string) {
  // The size follows the screen: at a width of 360, it is 360 / 3 × 0.85 = 102 for both sides.
  const sizePx = (screen.width / itemsPerRow) * imageShare;
  const image = div("square", lazyImage(getFitUrl(item.pics, sizePx, sizePx)));
  const title = itemTitle({ ...item, title: item.title?.replace("【Lumeria超市】", "") });
  return div(
    "intro",
    link(item.url, { class: "item-link" }, image, title, span("cart"), priceTag(item.price, currency)),
  );
}

function bindTaps(drawer: HTMLElement) {
  // The header and the cover both toggle. The new state is stored on closing too, since that
  // stored false is what keeps the drawer shut next time.
  onTap(drawer, ".hd, .downshelf-cover", () => {
    // In spite of its name, the collector counts openings under this key.
    const isOpened = drawer.classList.toggle("opened");
    if (isOpened) recordClick("srtv-down-hide", logChecksums.drawerToggle);
    keepInEntry(entryKey, isOpened);
  });
  onTap(drawer, ".bd a", () => recordClick("srtv-down-more", logChecksums.drawerMore));
  onTap(drawer, ".item-link", () => recordClick("srtv-down-clk", logChecksums.drawerItem));
}
