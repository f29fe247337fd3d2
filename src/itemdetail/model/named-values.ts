// Every named value of the `Product`, with its type. values/ says how each is computed.
import type BundleItem from "./bundle-item";
import type { TradeResult } from "./buy-checks";
import type * as Doc from "./documents";
import type * as Skus from "./sku-types";
import type { Choice, Id, Numeric, Params, Sku } from "./sku-types";

type Part<Parent, Key extends keyof Parent> = NonNullable<Parent[Key]>;
type Nullable<Fields> = { [Key in keyof Fields]?: Fields[Key] | null };

/** What page modules lay over the server's trade record. */
export type FeTrade = Nullable<
  Pick<Doc.Trade, "buyEnable" | "cartEnable" | "actionEnable" | "hintBanner" | "waitForStart" | "startTime"> &
    Record<"buyText" | "cartText" | "okText" | "infoText" | "depositText" | "actionText", string> &
    Record<"actionUrl" | "buyNowUrl", string> &
    Record<"cartParams" | "cartExParams" | "buyParams" | "buyExParams", Params> &
    Record<"useVnroParams" | "skipNativeTrade", boolean> &
    // These take over a tap, and those the finished request.
    Record<"cartClick" | "buyClick", (event: Event) => void> &
    Record<"cartFun" | "buyFunction" | "buyFun", (params: Params) => void>
>;

export interface SkuList {
  data: { name: string; pid?: Id; list: SkuListEntry[] }[];
}

export interface SkuListEntry extends Partial<Omit<Skus.PropertyValue, "name">> {
  label: string;
  /** "pid:vid" */
  value: string;
  isSelected: boolean;
}

export interface ChoiceNames {
  selectedTextArr: string[];
  /** The properties that are still to be chosen. */
  unSelectedTextArr: string[];
}

/** What a `Product` and the sub-items of a bundle both have. */
export interface SkuValues {
  skuProps: Skus.SkuProperty[] | null;
  skuMaps: Sku[] | null;
  sku2info: Skus.Inventories | null;
  skuList: SkuList;
  selectedSkuProp: Choice;
  selectedSkuList: Sku[] | null;
  selectedSku: Sku | null;
  currentInventory: Skus.Inventory;
}

interface DocumentValues {
  detailData: Doc.DetailData;
  skipData: Doc.SkipData;
  /** "lumeria" on the mall's own page, "miniBuy" where the app around it confirms the order. */
  scene: string;
  wData: Params;
  item: Doc.Item;
  seller: Doc.Seller;
  shopInfo: Doc.Seller & Nullable<Record<"hideDsr" | "hideAllProduct" | "hideShopLink", boolean>>;
  tags: Doc.Tags;
  feature: Doc.Feature;
  modules: Doc.ModuleEntry[];
  bizCode: string;
  jumpUrl: Part<Doc.DetailData, "jumpUrl">;
  apis: Doc.Apis;
  /** `apis`, or none: for what has to work without them. */
  optionalApis: Doc.Apis;
  detailDesc: Part<Doc.DetailData, "detailDesc">;
  props: Doc.ItemProps;
  rate: Doc.ReviewSummary | null;
  traceDatas: Params;
  juData: Params;
  itemTip: Params;
  moduleScene: Params;
  certification: unknown;
  consumerProtection: Part<Doc.SkipData, "consumerProtection">;
  systemTime: number;
  globalSell: Numeric;
  sellCount: Numeric | null;
  "module-adds/index": Pick<Doc.Delivery, "postage" | "sellCount" | "from">;
  isBundleItem: boolean;
  isDezuvad: boolean;
  isDownShelf: boolean;
  isPickupStore: boolean;

  buyer: Params;
  userInfo: Part<Doc.SkipData, "userInfo"> | null;
  /** Null when the page can't tell. */
  isLogin: boolean | null;
  delivery: Doc.Delivery;
  soldArea: Doc.SoldArea;
  areaId: Id | null;
  addressId: Id | null;

  vertical: Doc.Vertical;
  askAll: Part<Doc.Vertical, "askAll">;
  disabledItem: Part<Doc.Vertical, "disabledItem"> | null;
  vqdz: Params;
  meiLiHui: Params;
  pinTuan: Part<Doc.Vertical, "pinTuan"> | null;
  presale: Part<Doc.Vertical, "presale">;
  isPreSale: boolean;
  inter: Part<Doc.Vertical, "inter">;

  price: Part<Doc.SkipData, "price">;
  entrances: Doc.Entrances;
  pinTuanInfo: unknown;
  pricedCoupon: unknown;
  double11Banner: unknown;
  bigPromotion: Params;
  newBigPromotion: Params;
  relatedAuctions: Part<Doc.Resource, "relatedAuctions"> | null;
  coupon: Part<Doc.Resource, "coupon"> | null;
  shopProm: Doc.Promotion[] | null;
  trade: Doc.Trade;
}

interface ChoiceValues extends SkuValues {
  skuBase: Skus.SkuBase;
  skuCore: Skus.SkuCore;
  sku2info: Skus.Inventories;
  skuItem: Part<Skus.SkuCore, "skuItem">;
  skuBuy: Part<Skus.SkuCore, "skuBuy">;
  skuExtra: Part<Skus.SkuBase, "skuExtra"> | null;
  propAddedInfo: unknown;
  pickupPoints: unknown[] | null;
  totalQuantity: Numeric;
  selectedBuyPattern: Skus.Pattern;
  selectedSkuPattern: Skus.Pattern;
  skuView: Nullable<
    Record<"hideInstallment" | "hideNumber" | "hideSku" | "hideAddress" | "hideService", boolean>
  >;

  currentSkuInfo: ChoiceNames & { currentProps: string; currentSkuId: Id };
  canSkuSelected: Record<string, true>;
  selectedSkuCoreInfo: Skus.Inventory & Pick<Skus.Price, "priceMoney">;
  selectedSkuPic: { image: string; skuPics: string[] };
  skuSelectedPic: { image?: string };
  carSoldStoreNum: number | null;
  limitInfo: Pick<Skus.Inventory, "quantity" | "limit"> & {
    limitText: string;
    unitBuy: number;
    unitBuyText: string;
  };
  skuSummary: Pick<Skus.Inventory, "price" | "subPrice" | "quantity" | "quantityText"> & {
    image: string;
    hideQuantity?: boolean;
    selectInfo: string[];
  };
  subItems: BundleItem[];
  subItemsSkuSummary: { selectInfo: string[] };

  services: Skus.Services | null;
  sku2serviceMap: Part<Skus.Services, "sku2serviceMap">;
  currentService: Skus.Services;
  cacheSelectedService: Skus.ServiceChoice | null;
  /** Option ids by service id. */
  selectedService: Record<string, Id> | null;
  selectedServiceInfo: Skus.ServiceOption;
  isCustomService: boolean | null;

  /** The sign before all amounts. */
  currency: string;
  // Each `value` is in cents.
  currentPriceInfo: { value?: Numeric; priceText?: string };
  buyPrice: { value?: Numeric; priceText?: string };
  servicePrice: { value: string };
  installmentPrice: { value: number; priceDesc?: string };
  installment: Skus.Installment | null;
}

/** Empty at first; the buyer and page modules fill them. */
interface Slots {
  amount: number;
  /** Null while the server chooses. The id is "" for an area alone. It holds for one buyer in one area. */
  chosenAddress: { addressId: string; whoAndWhere: string } | null;
  currentInstallment: Skus.InstallmentPlan;
  feTrade: FeTrade;
  tradeResult: TradeResult | null;
  /** A partner page's overrides; its prices are in yuan. */
  "3rdExtraInfo": Nullable<Record<"amount" | "servicePrice" | "price", Numeric>>;
  actionBar: Nullable<
    Record<"hideActionBar" | "hideCHVQ" | "hideShop" | "hideFav" | "hideTrade" | "hideCartLink", boolean> &
      Record<"cartLink" | "shopLink", string>
  >;
  /** The page's query; the app writes it back to the URL. */
  state: Params;
  etm: string | null;
  etParams: { etShopId?: Id; etShopName?: string } | null;
  openExParams: Params | null;
  pickupPoint: unknown;
  carSoldStore: { qtys?: Record<Id, Numeric | undefined> } | null;
  carSoldFenqi: unknown;
}

export interface ProductValues extends DocumentValues, ChoiceValues, Slots {}
