// The two documents that the server writes into the page. Any part of them can be missing.
import type { Id, Installment, Numeric, Params, Price, Services, SkuBase, SkuCore } from "./sku-types";

type Flags<Name extends string> = Partial<Record<Name, boolean>>;
type Strings<Name extends string> = Partial<Record<Name, string>>;

export interface Item extends Strings<"title" | "subtitle" | "skuText" | "vagueSellCount"> {
  itemId?: Id;
  categoryId?: Id;
  groupId?: Id;
  images?: string[];
  sellCount?: Numeric;
  showShopActivitySize?: Numeric;
  /** How deep the area chooser goes: 2 is the city. */
  extData?: { addressLevel?: Numeric };
}

export interface Seller
  extends Strings<"shopIcon" | "shopName" | "shopUrl" | "allProduct" | "chvqUrl" | "creditLevelIcon"> {
  userId?: Id;
  /** "B" for the mall's sellers, "C" for the marketplace's. */
  shopType?: string;
  sellerType?: string;
  evaluates?: { title?: string; score?: string; level?: Numeric }[];
  certShopList?: { name?: string; image?: string }[];
}

export type Tags = Flags<
  | "isAutoFinancing"
  | "isAreaSell"
  | "isCarCascade"
  | "isCloudShopItem"
  | "isContractPhoneItem"
  | "isCustomizedItem"
  | "isDezuvad"
  | "isDianZiMendian"
  | "isHasQualification"
  | "isHkDirectSale"
  | "isHkItem"
  | "isNABundleItem"
  | "isOrvqcomMasterCard"
  | "isOtcDrug"
  | "isPrescriptionDrug"
  | "isSavingEnergy"
  | "isZhengChe"
  | "showDiscountRecommend"
  | "useTrade30"
>;

export type Feature = { newAddress?: boolean | string } & Flags<
  | "creditBuy"
  | "creditBuyClothes"
  | "creditBuyPhone"
  | "hideFavLink"
  | "isvService"
  | "serviceFreeNotSelect"
  | "showSku"
>;

export type Apis = Flags<"h5OnlyAllowInApp"> &
  Strings<"appointUrl" | "loginUrl" | "longTailUrl" | "newSelectCityApi" | "savingEnery" | "skipEsi">;

export interface ModuleEntry extends Strings<"key" | "version" | "groupId"> {
  data?: unknown;
}

export interface Review
  extends Strings<"headPic" | "headExtraPic" | "displayUserNick" | "userName" | "memberIcon">,
    Strings<"rateContent" | "content" | "rateDate" | "dateTime" | "auctionSku" | "skuInfo"> {
  pics?: string[];
}

export interface ReviewSummary {
  totalCount?: Numeric;
  fuzzyRateCount?: Numeric;
  keywords?: { word?: string; type?: Numeric; count?: Numeric }[];
  tags?: { tag?: string; posi?: Numeric; count?: Numeric }[];
  rateList?: Review[];
}

export interface ItemProps {
  /** Each is { group name: [{ property name: value }] }. */
  groupProps?: Record<string, Record<string, string>[] | null>[];
  propsList?: { baseProps?: Strings<"key" | "value">[] }[];
}

export interface Tip extends Strings<"class" | "bgColor" | "text" | "buttonText" | "url" | "eventId"> {
  fun?(): void;
}

/** Also arrives as the string "false". */
export type Switch = boolean | string | number | null;

export interface Trade
  extends Strings<"buyText" | "cartText" | "subBuyText" | "buyBeginColor" | "buyEndColor" | "actionText">,
    Strings<"actionUrl" | "redirectUrl" | "buyNowUrl"> {
  buyEnable?: Switch;
  cartEnable?: Switch;
  actionEnable?: Switch;
  tradeType?: Numeric;
  waitForStart?: boolean;
  /** Epoch milliseconds. */
  startTime?: Numeric;
  hintBanner?: Tip | null;
  buyParam?: Params & { addressId?: Id };
  cartParam?: Params;
  outerCartParam?: Params;
}

export interface Delivery extends Strings<"postage" | "from" | "to" | "completedTo" | "promise"> {
  areaId?: Id;
  sellCount?: Numeric;
}

export interface SoldArea {
  cityData?: { allAreaSold?: boolean; soldAreas?: Id[] };
  regionData?: { soldAreas?: Id[] };
}

export interface Promotion {
  iconText?: string;
  content?: string[];
}

export interface Entrances {
  pinTuanInfo?: unknown;
  pricedCoupon?: unknown;
  double11Banner?: unknown;
  oldForNew?: Strings<"text" | "icon" | "link">;
  coinvera2vnroBanner?: { text?: string };
}

export interface Vertical {
  askAll?: Strings<"linkUrl" | "title"> & {
    showNum?: Numeric;
    modelList?: Strings<"askText" | "answerCountText">[];
  };
  /** Set when the item can't be bought. */
  disabledItem?: Strings<"hintText" | "linkText" | "linkUrl">;
  /** The group-buy channel's record. */
  vqdz?: Params;
  meiLiHui?: Params;
  pinTuan?: { pageType?: Numeric } & Strings<
    "leftButtonTopText" | "leftButtonBottomText" | "rightButtonTopText"
  >;
  presale?: { status?: Numeric } & Strings<"text" | "extraText" | "depositText">;
  inter?: Flags<"suppliedByHkOfficialWebsite"> & Strings<"shopCertificateIcon" | "nationalIcon" | "zoneCode">;
  customizationComponent?: Flags<"autoSelect">;
}

export interface Resource {
  entrances?: Entrances;
  bigPromotion?: Params;
  newBigPromotion?: Params;
  relatedAuctions?: { title?: string; items?: { itemId: Id; current?: boolean; itemNameList?: string[] }[] };
  coupon?: { couponList?: Strings<"title" | "subtitle">[] };
  shopProm?: Promotion[];
}

/** `_DATA_Mdskip`: what changes with the hour, the area and the visitor. */
export interface SkipData {
  item?: Item;
  buyer?: Params;
  userInfo?: { userId?: Id; success?: boolean };
  modules?: ModuleEntry[];
  price?: { price?: Price; priceChar?: string; shopProm?: Promotion[] };
  delivery?: Delivery;
  addressData?: SoldArea;
  skuBase?: SkuBase;
  skuCore?: SkuCore;
  skuVertical?: { installment?: Installment };
  services?: Services;
  trade?: Trade;
  feature?: Feature;
  vertical?: Vertical;
  resource?: Resource;
  consumerProtection?: { items?: Strings<"title" | "desc">[] };
  otherInfo?: { systemTime?: Numeric };
  layout?: { moduleScene?: Params };
  /** Between the two times, in epoch milliseconds, the page gives way to `dyUrl`. */
  dyTimeData?: Partial<Record<"currentTime" | "dyStartTime" | "dyEndTime", Numeric>> & { dyUrl?: string };
  isDownShelf?: boolean;
  juData?: Params;
  itemTip?: Params;
  certification?: unknown;
}

/** What describes the item. */
export interface DetailData {
  /** Takes the place of missing skip data. */
  mock?: SkipData;
  item?: Item;
  seller?: Seller;
  skuBase?: SkuBase;
  props?: ItemProps;
  rate?: ReviewSummary;
  tags?: { enable?: boolean; tags?: Tags };
  modules?: { enable?: boolean; modules?: ModuleEntry[] };
  jumpUrl?: { apis?: Apis };
  traceDatas?: Params;
  detailDesc?: { descUrl?: string };
  isBundleItem?: boolean;
  trade?: Strings<"buyText" | "cartText"> & {
    /** Order URLs by trade type, and "default". */
    tradeConfig?: Record<Id, string | undefined>;
    tradeParams?: Params;
    useNativeTrade?: boolean;
    /** Further names for extra parameters. */
    adaptedTradeParams?: Record<string, string>;
  };
}

/** `_DATA_Detail`: the detail data, bare or wrapped. */
export interface DetailDocument extends DetailData {
  ModuleDatas?: DetailData;
  DetailDesc?: DetailData["detailDesc"];
}
