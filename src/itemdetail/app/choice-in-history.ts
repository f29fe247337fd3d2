// Back from the order page can load the page anew. The history's entry, which no link can write, then gives back what
// the URL doesn't carry.
import { keepInEntry, readEntryState } from "../../shared/entry-state";
import { isBack } from "../kit";
import type { ProductValues } from "../model/named-values";
import type { Product } from "../model/product";
import type { Numeric, ServiceChoice } from "../model/sku-types";

interface KeptChoice {
  amount: number;
  services: ServiceChoice | null;
  periods?: Numeric;
  address: ProductValues["chosenAddress"];
}

const entryKey = "choice";

export function keepChoiceInHistory(product: Product) {
  const kept = readEntryState(entryKey) as KeptChoice | undefined;
  product.returnToAddress(kept?.address);
  if (kept && isBack()) {
    product.update("cacheSelectedService", { value: kept.services });
    product.setAmount(kept.amount);
    product.selectInstallment(kept.periods);
  }
  const names = ["amount", "cacheSelectedService", "currentInstallment", "chosenAddress"] as const;
  const keep = () =>
    product.onLoad(names, (amount, services, { count: periods }, address) => {
      const choice: KeptChoice = { amount, services, periods, address };
      keepInEntry(entryKey, choice);
    });
  product.onChange(names, keep);
  // The panel's entry, which the choice was made on, isn't the page's own.
  window.addEventListener("popstate", keep);
}
