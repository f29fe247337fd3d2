// From the affiliate service's results to what the grid shows.

import { freePostageBadgeImage, sellerBadgeImage } from "../../shared/settings/channel-modules";
import { safeUrl } from "../../shared/urls/safe-url";

type Amount = number | string;

export interface AffiliateItem {
  pic?: string;
  url?: string;
  couponShareUrl?: string;
  /** In yuan, as the prices are. */
  couponAmount?: Amount | null;
  priceAfterCoupon?: Amount;
  promotionPrice?: Amount;
  price?: Amount;
  monthSellCount?: Amount;
  /** The price's selling point. */
  vqdzPriceUspList?: string;
  itemName?: string;
  /** 1 is a seller of the mall. */
  userType?: Amount;
  realPostFee?: Amount | null;
}

export interface GridConfig {
  /** "<kind>,<id>[,<name>]" */
  floorId?: string;
  num?: Amount;
  columns?: Amount;
  sellBgColor?: string | string[];
}

export type GridItem = ReturnType<typeof toGridItem>;

/** The service's results come in sets of five, and one set is too few to show. */
const setSize = 5;
const defaultColumns = 5;
const defaultBadgeColor = "rgba(255, 0, 60, 0.7)";
const tenThousand = 10_000;

const columnsOf = ({ columns }: GridConfig) => Number.parseInt(String(columns), 10) || defaultColumns;

const wholeGroups = <Item>(items: Item[], size: number) =>
  items.slice(0, items.length - (items.length % size));

export const usableResults = (results: AffiliateItem[]) =>
  results.length > setSize ? wholeGroups(results, setSize) : [];

export function toGridItems(results: AffiliateItem[], config: GridConfig) {
  return wholeGroups(results, columnsOf(config)).map((item) => toGridItem(item, config));
}

function toGridItem(item: AffiliateItem, config: GridConfig) {
  const { couponAmount, monthSellCount } = item;
  // Without a promotion, the list price is what the item costs.
  const promotionPrice = item.promotionPrice || item.price;
  const hasCoupon = !!couponAmount;
  const afterCoupon = item.priceAfterCoupon || (Number(promotionPrice) - Number(couponAmount)).toFixed(2);
  const sold = Number(monthSellCount);
  return {
    picture: item.pic,
    title: item.itemName,
    link: safeUrl((hasCoupon && item.couponShareUrl) || item.url),
    coupon: hasCoupon ? couponAmount : undefined,
    price: hasCoupon ? afterCoupon : promotionPrice,
    oldPrice: hasCoupon ? promotionPrice : item.price,
    sales: sold >= tenThousand ? `${(sold / tenThousand).toFixed(2)}万` : monthSellCount,
    salesBackground: String(config.sellBgColor || "") || defaultBadgeColor,
    sellingPoint: item.vqdzPriceUspList || "",
    icon: badgeOf(item),
    rowClass: `item-${columnsOf(config)}`,
  };
}

function badgeOf({ userType, realPostFee }: AffiliateItem) {
  if (Number(userType) === 1) return { src: sellerBadgeImage, label: "商城" };
  if (Number.parseFloat(String(realPostFee)) < 0.01) return { src: freePostageBadgeImage, label: "包邮" };
  return undefined;
}
