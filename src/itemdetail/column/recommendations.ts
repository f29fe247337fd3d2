/*
 * Fetches items related to this one and shows them as a slider of panels. The start is deferred,
 * then the item's data and tags decide the service address. The loader checks each response before
 * it is drawn: an empty list sends it to a backup address taken from that same response. A final
 * failure shows a notice and runs the load again once the browser is online.
 */
import {
  recommendationAppIds,
  recommendationCdnHost,
  recommendationHost,
  sellerWithoutRecommendations,
} from "../../shared/settings/item-detail";
import { joinPairs } from "../../shared/urls/query";
import type { App } from "../app/app";
import { button, closeGaps, div, element, fill, lazyImage, link, onceOnline, priceTag, track } from "../kit";
import { srtv } from "../libraries/data-loader";
import Slider from "../libraries/slider";
import type { DetailData, Tags } from "../model/documents";
import type { Params } from "../model/sku-types";
import { loadImagesLazily, startDeferred } from "./content-module";
import { itemTitle, type RecommendedItem } from "./recommended-item";

export interface Recommendations {
  list?: RecommendedItem[];
  /** Where a list for everybody lies. */
  defaultBottomUrl?: string;
}

const itemsPerPanel = 3;
const cacheDelayMs = 1000;

export default function recommendations(target: HTMLElement, _config: object, app: App) {
  app.product.onLoad("seller", ({ userId }) => {
    // One seller's items get no recommendations: the place is hidden and nothing is requested.
    if (String(userId) === sellerWithoutRecommendations) target.hidden = true;
    else {
      startDeferred(target, app, () =>
        app.product.onLoad(["detailData", "tags"], (detail, tags) => load(target, serviceUrl(detail, tags))),
      );
    }
  });
}

function serviceUrl({ item, seller }: DetailData, tags: Tags) {
  const params: Params = {
    appId: tags.isHkDirectSale ? recommendationAppIds.directSale : recommendationAppIds.default,
    itemId: item?.itemId,
    categoryId: item?.categoryId,
    sellerId: seller?.userId,
    resultSize: tags.isDezuvad ? 18 : 12,
    tag: tags.isHkItem ? "13186" : "",
  };
  // This comes after the defaults and replaces the appId chosen above, so the discount tag wins
  // even over isHkDirectSale.
  if (tags.showDiscountRecommend)
    Object.assign(params, { appId: recommendationAppIds.discounts, wfCode: "96905" });
  // Either of the two tags selects the main host; other items use the CDN host.
  const host = tags.isHkDirectSale || tags.showDiscountRecommend ? recommendationHost : recommendationCdnHost;
  return `//${host}/recommend.htm?${joinPairs(params, (value) => String(value ?? ""))}`;
}

function load(target: HTMLElement, url: string) {
  const wrap = div("scroller-wrap");
  fill(target, div("card", element("h2", {}, "看了又看"), wrap));
  // The loader holds this same object, so the url that dataVerify writes into it later reaches the
  // loader. It has to be changed in place, not replaced.
  const backup: { jsonpCallback: string; url?: string } = { jsonpCallback: "detail_recommend_backUp" };
  let slider: Slider | undefined;

  srtv<Recommendations | null>({
    url,
    localCacheType: "localStorage",
    cacheDelayTime: cacheDelayMs,
    multipleCallback: true,
    backup,
    // Gaps are closed before the list is looked at, and a null response counts as empty.
    dataVerify(response) {
      closeGaps(response);
      if (response?.list?.length) return true;
      backup.url = response?.defaultBottomUrl;
      // Not `false`, with which the empty response would be drawn.
      return "";
    },
    success(response) {
      // A later success replaces the panels, so the slider bound to the old ones is destroyed
      // first.
      slider?.destroy();
      fill(wrap, ...panelsOf(response?.list ?? []));
      // The timeout runs after this callback, when the slider has been built around the new
      // panels.
      setTimeout(() => loadImagesLazily(target, { size: "320x320" }));
      slider = new Slider(wrap, {
        scroller: ".recommend-scroller",
        bindTrigger: true,
        transitionDuration: 100,
      });
    },
    error() {
      fill(wrap, div("ui-error notice", "很抱歉，找不到相关的商品"));
      track("jsonp.err", "bat", { type: "error", msg: url });
      // The new load fills the target afresh, which removes the notice.
      onceOnline(() => load(target, url));
    },
  });
}

function panelsOf(items: RecommendedItem[]) {
  // Seven items make ceil(7 / 3) = 3 panels, holding three, three and one. No items make none.
  const panels = Array.from({ length: Math.ceil(items.length / itemsPerPanel) }, (_, index) =>
    div("panel", ...items.slice(index * itemsPerPanel, (index + 1) * itemsPerPanel).map(itemCard)),
  );
  // Each button matches the panel of the same index, and the first starts as current. A single
  // panel gets no buttons.
  const triggers = panels.map((_, index) =>
    button({ class: !index && "current", "aria-label": `第${index + 1}页` }),
  );
  return [div("recommend-scroller", ...panels), panels.length > 1 && div("nav", ...triggers)];
}

function itemCard(item: RecommendedItem) {
  const { url, img, title, price, marketPrice } = item;
  // Prices are compared as numbers, so "10.0" and "10.00" count as equal and no struck-out price
  // is shown.
  const formerPrice =
    marketPrice && Number(marketPrice) !== Number(price) && element("s", {}, `¥${marketPrice}`);
  const prices = div("prices", formerPrice, priceTag(price));
  return link(url, { class: "item" }, div("square", lazyImage(img, title)), itemTitle(item), prices);
}
