// What the choice costs. All amounts are in cents, unless a name says otherwise.
import type { Product } from "../product";
import type { InstallmentPlan, Numeric } from "../sku-types";
import { chargedServices } from "./services";

export const toCents = (yuan: Numeric) => (100 * Number(yuan)).toFixed(2);

const numberOf = (value?: Numeric) => Number(value) || 0;

/** Drops all after the second decimal. Binary noise goes first: 100 × 0.29 is 28.999999999999996. */
const cut = (value: number) => Math.floor(Number((value * 100).toFixed(6))) / 100;

export function definePrices(product: Product) {
  const { follow } = product.definitions();
  follow("currentPriceInfo", ["selectedSkuCoreInfo"], ({ price }) => ({
    value: price?.priceMoney,
    priceText: price?.priceText,
  }));

  // Those of another country's shop name their own.
  follow(
    "currency",
    ["selectedSkuCoreInfo", "price"],
    (core, whole) => core.priceChar || core.price?.priceChar || whole.priceChar || "¥",
  );

  follow("buyPrice", ["currentPriceInfo", "3rdExtraInfo"], (own, { price }) =>
    price && Number(price) ? { value: toCents(price), priceText: String(Number(price)) } : { ...own },
  );

  follow(
    "servicePrice",
    ["selectedService", "currentService", "3rdExtraInfo"],
    (selected, services, partner) => {
      if (partner.servicePrice && Number(partner.servicePrice))
        return { value: toCents(partner.servicePrice) };
      const sum = chargedServices(services, selected).reduce(
        (total, { price }) => total + numberOf(price),
        0,
      );
      return { value: sum.toFixed(2) };
    },
  );

  follow(
    "installmentPrice",
    ["buyPrice", "servicePrice", "amount", "limitInfo", "skipData", "selectedSku"],
    (buyPrice, servicePrice, amount, { unitBuy }, { skuVertical }, sku) => {
      const bySku = skuVertical?.installment?.sku2Installment;
      const goodsPrice = numberOf(bySku?.[sku?.skuId ?? 0] ?? buyPrice.value);
      // That of the services alone would look like the whole.
      const unitPrice = goodsPrice && goodsPrice + numberOf(servicePrice.value);
      const value = unitPrice * amount * unitBuy;
      if (bySku && sku) return { value };
      return { value, priceDesc: String(buyPrice.priceText).includes("-") ? "起" : "" };
    },
  );

  follow("installment", ["skipData", "installmentPrice"], ({ skuVertical }, { value, priceDesc }) => {
    // In place, so that `currentInstallment`, which is one of these plans, stays current.
    for (const plan of skuVertical?.installment?.period ?? []) completePlan(plan, value, priceDesc);
    return skuVertical?.installment ?? null;
  });
}

function completePlan(plan: InstallmentPlan, total: number, priceDesc?: string) {
  const count = Number(plan.count);
  const ratio = numberOf(plan.ratio);
  const fee = total * ratio;
  plan.ratio = ratio;
  plan.priceMoney = (cut(total / count) + cut(fee / count)).toFixed(2);
  plan.price = cut(Number(plan.priceMoney) / 100);
  plan.priceDesc = priceDesc;
  plan.couponVisable = !!(plan.coupon && plan.couponPrice) && fee <= Number(plan.couponPrice);
}
