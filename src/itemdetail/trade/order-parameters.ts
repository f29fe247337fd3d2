// What cart and buy both send.
import { query } from "../../service/fetch/query-tool";
import { openPlatformHost } from "../../shared/settings/item-detail";
import { secureScheme } from "../../shared/settings/url-parts";
import { joinPairs } from "../../shared/urls/query";
import { encodeText } from "../../shared/values/text-encoding";
import { queryValue } from "../kit";
import type { ProductValues } from "../model/named-values";
import type { Product } from "../model/product";
import type { Id, Params } from "../model/sku-types";
import { chargedServices } from "../model/values/services";
import { readValues } from "./read-values";

export interface OrderParams extends Params {
  itemId?: Id;
  skuId?: Id;
  quantity: number;
  /** "service|option-service|option" */
  service?: string;
  exParams: Params;
}

export const customizationUrl = `${secureScheme}//${openPlatformHost}/order/wapCustomization.htm`;

export const encodeParams = (params: Params) => joinPairs(params, (value) => encodeText(value ?? ""));

const sources = [
  "item",
  "selectedSku",
  "selectedService",
  "currentService",
  "amount",
  "areaId",
  "addressId",
  "userInfo",
  "currentInstallment",
  "etm",
  "etParams",
  "feature",
  "isCustomService",
] as const;

type Sources = Pick<ProductValues, (typeof sources)[number]>;

export function prepareParam(product: Product, onDone: (params: OrderParams) => void) {
  readValues(product, sources, (values) => {
    const { item, selectedSku, selectedService, currentService, userInfo } = values;
    const params: OrderParams = {
      itemId: item.itemId,
      exParams: extraParams(values),
      ...(selectedSku && { skuId: selectedSku.skuId }),
      ...(selectedService && {
        service: Object.entries(selectedService)
          .map((entry) => entry.join("|"))
          .join("-"),
      }),
      quantity: values.amount,
      divisionCode: values.areaId,
      tks: queryValue("tks"),
      ttid: queryValue("ttid"),
      activityId: queryValue("activityId"),
      from_cashora: queryValue("frm") === "cashora" ? 1 : null,
      ...(userInfo && { userId: userInfo.userId }),
    };
    if (values.feature.isvService) {
      const isOutside = chargedServices(currentService, selectedService).some(({ isvService }) => isvService);
      params.customIsv = params.exParams.customIsv = isOutside ? 1 : 0;
    }
    if (values.isCustomService) params.customIsv = 1;
    onDone(params);
  });
}

function extraParams({ currentInstallment: plan, addressId, etm, etParams }: Sources): Params {
  const pickupShop = etm === "post" ? { etShopId: "", etShopName: "" } : etParams;
  const ybhpss = queryValue("ybhpss");
  return {
    ...(plan.count && { installmentPay: true, installmentNum: plan.count, installmentRate: plan.ratio }),
    ...(addressId && { addressId: String(addressId) }),
    ...(etm !== null && { etm }),
    ...(etm !== null && pickupShop && { etShopId: pickupShop.etShopId, etShopName: pickupShop.etShopName }),
    ...(ybhpss && { ybhpss }),
  };
}

/** The order parameters under those of the server and the page's modules. */
export const withBuyParams = (
  params: OrderParams,
  { detailData, trade, feTrade }: Pick<ProductValues, "detailData" | "trade" | "feTrade">,
): OrderParams => ({ ...params, ...detailData.trade?.tradeParams, ...trade.buyParam, ...feTrade.buyParams });

/** In the embedded flow extra parameters replace the order's own, and a link must not change what is bought. */
const chosenByBuyer = ["itemId", "skuId", "quantity", "service", "serviceId"];

/** The page's query as extra parameters, not decoded. "ex_a=1" also gives `a`; in the embedded flow only that. */
export function queryCopy(scene: string) {
  const copy: Params = {};
  for (const pair of query().split("&")) {
    const [name = "", value, ...more] = pair.split("=");
    if (value === undefined || more.length) continue;
    if (name.startsWith("ex_")) copy[name.slice("ex_".length)] = value;
    if (scene !== "miniBuy") copy[name] = value;
  }
  if (scene === "miniBuy") for (const name of chosenByBuyer) delete copy[name];
  return copy;
}
