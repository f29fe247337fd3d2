import { button, div, element, span } from "../kit";
import { limitOf, maxAmount, stockOf } from "../model/bounds";
import type { ProductValues } from "../model/named-values";
import type { Product } from "../model/product";
import { markAvailable } from "./options";

const maxAmountOf = (limits: ProductValues["limitInfo"]) =>
  Math.floor(Math.min(limitOf(limits), stockOf(limits)) / limits.unitBuy);

export function amountChooser(product: Product) {
  const input = element("input", { id: "J_amount", inputmode: "numeric", pattern: "[0-9]*", maxlength: 6 });
  const hint = span("hint");
  const show = () => product.onLoad("amount", (amount) => (input.value = String(amount)));
  const step = (sign: string, label: string, next: (amount: number, max: number) => number) => {
    const onclick = () =>
      product.onLoad(["amount", "limitInfo"], (amount, limits) =>
        product.setAmount(next(amount, maxAmountOf(limits))),
      );
    return button({ "aria-label": label, onclick }, sign);
  };
  // Another SKU can leave the amount above both its limit and its stock, where the model ignores single steps.
  const less = step("−", "减少数量", (amount, max) => Math.min(amount - 1, max));
  const more = step("+", "增加数量", (amount) => amount + 1);

  // The subtotal follows what is typed. Only what the model would correct waits until the typing has ended.
  input.addEventListener("input", () =>
    product.onLoad("limitInfo", (limits) => {
      const max = Math.min(maxAmountOf(limits), maxAmount);
      if (/^[1-9]\d*$/.test(input.value) && Number(input.value) <= max) product.setAmount(input.value);
    }),
  );
  input.addEventListener("change", () => {
    product.setAmount(input.value);
    // The model may have refused it.
    show();
  });

  product.onChange(["amount", "limitInfo"], (amount, limits) => {
    show();
    markAvailable(less, amount > 1);
    markAvailable(more, amount < maxAmountOf(limits));
    hint.textContent = [limits.limitText, limits.unitBuyText].filter(Boolean).join("，");
  });

  return div(
    "amount",
    element("label", { for: input.id }, "购买数量"),
    hint,
    div("stepper", less, input, more),
  );
}

/** A tap on the buttons ends the typing. If the model then corrects the amount, the buyer sees that before ordering. */
export function confirmTypedAmount(buttons: HTMLElement) {
  let wasCorrected = false;
  buttons.addEventListener("mousedown", () => {
    const field = document.activeElement;
    if (!(field instanceof HTMLInputElement)) return;
    const typed = field.value;
    field.blur();
    wasCorrected = field.value !== typed;
  });
  const holdBack = (event: Event) => {
    if (wasCorrected) event.stopPropagation();
    wasCorrected = false;
  };
  buttons.addEventListener("click", holdBack, true);
}
