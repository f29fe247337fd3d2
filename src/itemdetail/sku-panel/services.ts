/*
 * Builds the panel's choosers for extra services and for payment plans. In both, a tap writes to
 * the product, and the marks follow what the product then reports. They differ in upkeep: service
 * buttons are made anew when the services or the currency change, while plan buttons stay as long
 * as the same numbers of periods are offered, and only their content and marks are renewed.
 */
import { div, element, fill, toYuan } from "../kit";
import type { Product } from "../model/product";
import { sameId } from "../model/sku-pairs";
import type { InstallmentPlan, Service, ServiceOption } from "../model/sku-types";
import { optionIdOf, serviceIdOf } from "../model/values/services";
import { markChosen, option, optionGroup } from "./options";

const note = (text: string) => element("small", {}, text);

export function serviceChooser(product: Product) {
  const root = div("services");
  // Filled by `offerButton` and read by `showChoice`. It is emptied before each rebuild, so that
  // buttons no longer on the page aren't marked.
  let offers: { made: HTMLElement; service: Service; offer: ServiceOption }[] = [];

  function offerButton(service: Service, offer: ServiceOption, currency: string) {
    const id = serviceIdOf(service);
    const made = option(
      (isWanted) =>
        isWanted
          ? product.selectService(id, optionIdOf(offer))
          : product.deselectService(id, optionIdOf(offer)),
      offer.name,
      note(Number(offer.price) ? currency + toYuan(offer.price) : "免费"),
    );
    offers.push({ made, service, offer });
    return made;
  }

  // The selection maps a service's id to the id of its option, as in { 9: "0" }. Without a
  // selection no id is found for any service.
  function showChoice() {
    product.onLoad("selectedService", (selected) => {
      for (const { made, service, offer } of offers)
        markChosen(made, sameId(selected?.[serviceIdOf(service)], optionIdOf(offer)));
    });
  }

  product.onChange(["currentService", "currency"], (services, currency) => {
    const allServices = services.allServices ?? [];
    offers = [];
    const whole = allServices.filter(({ uniqueServices }) => !uniqueServices?.length);
    // Services without options leave `false` in this list; they share one group at the end.
    const groups = allServices.map(
      (service) =>
        !whole.includes(service) &&
        optionGroup(
          service.name ?? "服务",
          service.uniqueServices?.map((offer) => offerButton(service, offer, currency)) ?? [],
        ),
    );
    // A service without options is its own offer, so it is passed in both roles.
    const others = whole.map((service) => offerButton(service, service, currency));
    fill(root, ...groups, others.length > 0 && optionGroup("服务", others));
    // New buttons start out unpressed, so the present choice has to be marked again.
    showChoice();
  });
  product.onChange("selectedService", showChoice);
  return root;
}

/**
 * A missing or zero ratio means no fee, and it is checked before the coupon.
 */
const feeText = ({ ratio, couponVisable }: InstallmentPlan) =>
  !ratio ? "免手续费" : couponVisable ? "可用免息券" : "含手续费";

export function installmentChooser(product: Product) {
  const root = div("installments");
  /** By number of periods. They outlive each change of the price, and so does the focus. */
  const buttons = new Map<unknown, HTMLElement>();

  product.onChange(["installment", "currentInstallment", "currency"], (installment, current, currency) => {
    const plans = installment?.period ?? [];
    // Equal size and no unknown count mean the same set of plans. Going from 3 and 6 periods to 3
    // and 12 keeps the size, but 12 is unknown, so the buttons are rebuilt.
    if (plans.length !== buttons.size || plans.some(({ count }) => !buttons.has(count))) {
      buttons.clear();
      for (const { count } of plans)
        buttons.set(
          count,
          option((isWanted) => product.selectInstallment(isWanted ? count : 0)),
        );
      fill(root, plans.length > 0 && optionGroup("分期付款", Array.from(buttons.values())));
    }
    for (const plan of plans) {
      // The check above has made sure that each plan's count has a button.
      const made = buttons.get(plan.count)!;
      // A variant that isn't sold here has no price.
      const price = plan.price ? `${currency}${plan.price.toFixed(2)}${plan.priceDesc ?? ""} × ` : "";
      fill(made, `${price}${plan.count}期`, note(feeText(plan)));
      markChosen(made, sameId(plan.count, current.count));
    }
  });
  return root;
}
