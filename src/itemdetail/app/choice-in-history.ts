// Back from the order page can load the page anew. The history's entry, which no link can write, then gives back what
// the URL doesn't carry. After a sign-in the page has a new entry, and this tab's storage does that.
import { keepInEntry, readEntryState } from "../../shared/entry-state";
import { isBack, keepForReturn, takeOnReturn } from "../kit";
import type { ProductValues } from "../model/named-values";
import type { Product } from "../model/product";
import type { Id, Numeric, ServiceChoice } from "../model/sku-types";

interface KeptChoice {
  /** A bundle's; that of other items is in the URL. */
  skuId?: Id;
  amount: number;
  services: ServiceChoice | null;
  periods?: Numeric;
  address: ProductValues["chosenAddress"];
}

const entryKey = "choice";
const names = [
  "isBundleItem",
  "selectedSku",
  "amount",
  "cacheSelectedService",
  "currentInstallment",
  "chosenAddress",
] as const;

const onChoice = (product: Product, keep: (choice: KeptChoice) => void) =>
  product.onLoad(names, (isBundle, sku, amount, services, { count: periods }, address) =>
    keep({ ...(isBundle && { skuId: sku?.skuId }), amount, services, periods, address }),
  );

export function keepChoiceInHistory(product: Product) {
  const inEntry = readEntryState(entryKey) as KeptChoice | undefined;
  product.onLoad("item", ({ itemId }) => {
    const beforeSignIn = takeOnReturn("choice", itemId) as KeptChoice | undefined;
    const { skuId, address } = inEntry ?? beforeSignIn ?? {};
    product.returnToAddress(address);
    if (skuId) product.selectSkuId(skuId);
    const kept = isBack() ? inEntry : beforeSignIn;
    if (!kept) return;
    product.update("cacheSelectedService", { value: kept.services });
    product.setAmount(kept.amount);
    product.selectInstallment(kept.periods);
  });
  const keep = () => onChoice(product, (choice) => keepInEntry(entryKey, choice));
  product.onChange(names, keep);
  // The panel's entry, which the choice was made on, isn't the page's own.
  window.addEventListener("popstate", keep);
}

export function keepChoiceForReturn(product: Product) {
  product.onLoad("item", ({ itemId }) =>
    onChoice(product, (choice) => keepForReturn("choice", { itemId: String(itemId), ...choice })),
  );
}
