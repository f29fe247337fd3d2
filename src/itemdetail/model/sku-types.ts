// What a buyer chooses from, as the servers describe it.

/** Servers write ids and numbers as they please: as numbers or as strings. */
export type Id = string | number;
export type Numeric = string | number;
export type Params = Record<string, unknown>;

/** The chosen value id of each property, by property id. */
export type Choice = Record<string, string>;

export interface PropertyValue {
  vid: Id;
  name: string;
  image?: string;
  colorValue?: string;
  cornerIcon?: string;
}

export interface SkuProperty {
  pid: Id;
  name: string;
  values?: PropertyValue[];
}

export interface Sku {
  skuId: Id;
  /** "pid:vid;pid:vid" */
  propPath?: string;
  images?: string[];
}

export interface SkuBase {
  props?: SkuProperty[];
  skus?: Sku[];
  propAddedInfo?: unknown;
  skuExtra?: { pickupPoints?: { values?: unknown[] } };
}

export interface Price {
  /** In cents. */
  priceMoney?: Numeric;
  /** In yuan, for display; a range such as "29.9-59" before a SKU is chosen. */
  priceText?: string;
  priceChar?: string;
  priceTitle?: string;
}

/** Null, absent and 0 are no limit. */
export interface Limit {
  limit?: Numeric | null;
  limitText?: string;
}

/** Stock and price of one SKU, or of the whole item. */
export interface Inventory extends Limit {
  /** Null is unlimited. */
  quantity?: Numeric | null;
  quantityText?: string;
  price?: Price;
  subPrice?: Price;
  priceChar?: string;
  /** Can be chosen without stock, since stores nearby have it. */
  enableClick?: boolean;
  storeInfo?: { bottomBarText?: string; bottomBarUrl?: string };
  /** Names the coupons that are claimed before a buy. */
  itemApplyParams?: string;
  asac?: string;
}

/** By SKU id; 0 is the item as a whole. */
export type Inventories = Record<Id, Inventory | undefined>;

/** A way to buy, such as on credit. */
export interface Pattern extends Limit {
  selected?: boolean;
  bizId?: Id;
  okBtnText?: string;
  buyUrl?: string;
  buyParams?: Params;
}

export interface SkuCore {
  sku2info?: Inventories;
  /** With `unitBuy`, the item is sold in multiples of that many pieces. */
  skuItem?: { unitBuy?: Numeric; hideQuantity?: boolean; skuH5Url?: string };
  skuBuy?: { buyPattern?: { type?: Pattern[] }; skuPattern?: { type?: Pattern[] } };
}

export interface ServiceOption extends Limit {
  uniqueId?: Id | null;
  name?: string;
  /** In cents. */
  price?: Numeric;
  autoSelect?: boolean | string;
  free?: boolean | string;
  isFree?: boolean | string;
  /** An outside provider's. */
  isvService?: boolean;
}

export interface Service extends ServiceOption {
  id?: Id;
  serviceId?: Id;
  uniqueServices?: ServiceOption[];
}

export interface Services {
  allServices?: Service[];
  multiSelect?: boolean | string;
  mustSelect?: boolean | string;
  serviceType?: string;
  /** What differs for a SKU. */
  sku2serviceMap?: Record<Id, (Service & { serviceSkuPrices?: ServiceOption[] })[] | undefined>;
}

/** By service id. `value` is the option's id; "0" for a service without options. */
export type ServiceChoice = Record<string, { key: Id; value: Id; checked: boolean }>;

export interface InstallmentPlan {
  count?: Numeric;
  /** The fee, as a share of the total. */
  ratio?: Numeric;
  coupon?: unknown;
  couponPrice?: Numeric;
  // Filled in by the model: one period's payment in cents and in yuan.
  priceMoney?: string;
  price?: number;
  priceDesc?: string;
  couponVisable?: boolean;
}

export interface Installment {
  period?: InstallmentPlan[];
  /** The amount to pay by instalments, in cents, by SKU id. */
  sku2Installment?: Record<Id, Numeric | undefined>;
}

export interface BundleItemData {
  itemId: Id;
  title?: string;
  skuBase?: SkuBase;
  skuCore?: SkuCore;
  itemImages?: { mainImage?: string };
}

/** The bundle's SKU ids by combination: "itemId.skuId~itemId", one part for each sub-item. */
export type BundleSkuMap = Record<string, Id | undefined>;
