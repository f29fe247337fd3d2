import { element, lazyImage } from "../kit";
import type { Numeric } from "../model/sku-types";

export interface RecommendedItem {
  url?: string;
  img?: string;
  /** The image, in the list for items off the shelf. */
  pics?: string;
  title?: string;
  /** With this, `icon` stands before the title. */
  activityTag?: unknown;
  icon?: string;
  price?: Numeric;
  marketPrice?: Numeric;
}

export const itemTitle = ({ activityTag, icon, title }: RecommendedItem) =>
  element(
    "p",
    { class: "item-title" },
    !!activityTag && icon && lazyImage(icon, "", { class: "inline-icon" }),
    title,
  );
