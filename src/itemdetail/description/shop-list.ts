/*
 * Fills the wrap with cards, then gives it to the shared lazy loader, which needs the images to be
 * there. Without a wrap nothing is drawn, but `onDone` is still called.
 */
import type { RecommendedItem } from "../column/recommended-item";
import LazyLoader from "../libraries/lazy-loader";
import type { View } from "./image-module";
import shopListTemplate from "./shop-list-template";

/** Items that the seller recommends. */
export function initView(
  element: HTMLElement,
  data: { data?: RecommendedItem[] },
  config?: unknown,
  onDone?: (view: View) => void,
) {
  const wrap = element.querySelector(".mui-shoprecommend-wrap");
  if (wrap) {
    wrap.innerHTML = shopListTemplate({ list: data.data });
    LazyLoader.instance().addElements(wrap);
  }
  onDone?.({ element, data, config });
}
