/*
 * Builds a linked card for each item and returns them as HTML text. The outer `div` just collects
 * them and isn't part of the result.
 */
import { itemTitle, type RecommendedItem } from "../column/recommended-item";
import { div, lazyImage, link, priceTag } from "../kit";

export default function shopListTemplate({ list = [] }: { list?: RecommendedItem[] }) {
  const card = (item: RecommendedItem) =>
    link(
      item.url,
      { class: "item" },
      div("square", lazyImage(item.img)),
      itemTitle(item),
      priceTag(item.price),
    );
  return div("", ...list.map(card)).innerHTML;
}
