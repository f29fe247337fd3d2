// What cart and buy both send.
import { openPlatformHost } from "../../shared/settings/item-detail";
import { secureScheme } from "../../shared/settings/url-parts";
import { joinPairs } from "../../shared/urls/query";
import { encodeText } from "../../shared/values/text-encoding";
import { isSet } from "../kit";
import type { Order } from "../model/order";
import type { Id, Params } from "../model/sku-types";
import { chargedServices } from "../model/values/services";
import { channelParams, trackingFields } from "./tracking";

/**
 * Fields that aren't declared here, such as `divisionCode` or `customIsv`, come in through
 * `Params`. `exParams` is an object inside the order; an entry there and a field of the same name
 * beside it are two separate values.
 */
export interface OrderParams extends Params {
  itemId?: Id;
  skuId?: Id;
  quantity: number;
  /** "service|option-service|option" */
  service?: string;
  exParams: Params;
}

export const customizationUrl = `${secureScheme}//${openPlatformHost}/order/wapCustomization.htm`;

/**
 * Null and undefined reach the encoder as an empty string; 0 and false are passed on as they are.
 */
export const encodeParams = (params: Params) => joinPairs(params, (value) => encodeText(value ?? ""));

/**
 * `service` joins id and value of each chosen service: { 4: 0 } gives "4|0", and { 1: 0, 4: 1 }
 * gives "1|0-4|1".
 */
export function orderParams(order: Order): OrderParams {
  const { item, selectedSku, selectedService, currentService, userInfo } = order;
  const params: OrderParams = {
    itemId: item.itemId,
    exParams: extraParams(order),
    ...(selectedSku && { skuId: selectedSku.skuId }),
    ...(selectedService && {
      service: Object.entries(selectedService)
        .map((entry) => entry.join("|"))
        .join("-"),
    }),
    quantity: order.amount,
    divisionCode: order.areaId,
    ...trackingFields(),
    ...(userInfo && { userId: userInfo.userId }),
  };
  // Written in both places, so that readers of the fields and of the extra parameters find the
  // same 1 or 0.
  if (order.feature.isvService) {
    const isOutside = chargedServices(currentService, selectedService).some(({ isvService }) => isvService);
    params.customIsv = params.exParams.customIsv = isOutside ? 1 : 0;
  }
  // Has to follow the block above, whose 0 it replaces in the order's own field.
  if (isSet(order.isCustomService)) params.customIsv = 1;
  return params;
}

function extraParams({ currentInstallment: plan, addressId, etm, etParams }: Order): Params {
  // By post, the shop's fields are sent empty, even if `etParams` still hold a shop.
  const pickupShop = etm === "post" ? { etShopId: "", etShopName: "" } : etParams;
  return {
    ...(plan.count && { installmentPay: true, installmentNum: plan.count, installmentRate: plan.ratio }),
    ...(addressId && { addressId: String(addressId) }),
    ...(etm !== null && { etm }),
    ...(etm !== null && pickupShop && { etShopId: pickupShop.etShopId, etShopName: pickupShop.etShopName }),
    ...channelParams(),
  };
}

/** The order parameters under those of the server and the page's modules. */
export const withBuyParams = (
  params: OrderParams,
  { detailData, trade, feTrade }: Pick<Order, "detailData" | "trade" | "feTrade">,
): OrderParams => ({ ...params, ...detailData.trade?.tradeParams, ...trade.buyParam, ...feTrade.buyParams });
