// Services that are sold with the item, such as gift wrapping. A service is chosen whole, or by one of its options.
import { flatMap } from "../../../shared/values/arrays";
import { cloneJson } from "../../../shared/values/parse-json";
import { isSet, withoutNulls } from "../../kit";
import type { Feature } from "../documents";
import type { ProductValues } from "../named-values";
import type { Product } from "../product";
import { sameId } from "../sku-pairs";
import type { Id, Service, ServiceChoice, ServiceOption, Services } from "../sku-types";

/** The option id of a service without options. */
export const wholeService = "0";

/**
 * Leads from service id to option id. Null where the item lists no services.
 */
type Selected = ProductValues["selectedService"];

export const serviceIdOf = ({ id, serviceId }: Service) => serviceId ?? id ?? "";
/** Of a service without options, servers leave it out or write null. */
export const optionIdOf = ({ uniqueId }: ServiceOption) => uniqueId ?? wholeService;
const hasOptions = ({ uniqueServices }: Service) => !!uniqueServices?.length;
/**
 * A service without options counts as its own single offer, so callers can loop over both kinds
 * alike and the list is never empty.
 */
const offersOf = (service: Service): ServiceOption[] =>
  service.uniqueServices?.length ? service.uniqueServices : [service];
const isFree = (offer: ServiceOption) => isSet(offer.free) || isSet(offer.isFree);

/**
 * The offer is first adjusted to the SKU, then a choice is preselected from it into
 * `cacheSelectedService`. `selectedService` is that choice reduced to what the current offer still
 * has, and the charges are worked out from it.
 */
export function defineServices(product: Product) {
  const { once, follow } = product.definitions();
  follow("services", ["skipData"], ({ services }) => services ?? null);
  follow("sku2serviceMap", ["services"], (services) => services?.sku2serviceMap ?? {});
  follow("currentService", ["services", "sku2serviceMap", "selectedSku"], (services, bySku, sku) =>
    adjustToSku(services ?? {}, bySku[sku?.skuId ?? 0] ?? []),
  );
  product.add("cacheSelectedService", {
    load(deliver) {
      let previousOffer = "";
      product.onChange("currentService", (services) =>
        product.onLoad(["feature", "selectedSku"], (feature, sku) => {
          // New skip data that offers the same services for the same SKU leaves the buyer's choice alone.
          const offer = JSON.stringify([services, sku?.skuId]);
          // Compared as text, since each `currentService` is a fresh copy and never the same
          // object.
          if (offer === previousOffer) return;
          previousOffer = offer;
          deliver(preselect(services, feature));
        }),
      );
    },
  });
  follow("selectedService", ["currentService", "cacheSelectedService"], effectiveChoice);
  // The last of the charged ones, or an empty object if there are none.
  follow(
    "selectedServiceInfo",
    ["selectedService", "currentService"],
    (selected, services) => chargedServices(services, selected).pop() ?? {},
  );
  once("isCustomService", ["vertical"], (vertical) => vertical.customizationComponent?.autoSelect ?? null);
}

/** Works on a copy, so that no SKU inherits the prices of the one before. */
function adjustToSku(
  { sku2serviceMap: _, ...services }: Services,
  overrides: NonNullable<ProductValues["sku2serviceMap"][Id]>,
) {
  const copy = cloneJson(services);
  for (const service of copy.allServices ?? []) {
    const own = overrides.find((override) => sameId(override?.serviceId, serviceIdOf(service)));
    // The prices belong to the options, so they're kept out of the fields that go onto the
    // service.
    const { serviceSkuPrices: prices, ...fields } = own ?? {};
    Object.assign(service, withoutNulls(fields));
    // Comes after the merge, so that an id from the override counts first.
    service.id ??= service.serviceId;
    for (const option of service.uniqueServices ?? []) {
      const ofSku = prices?.find(({ uniqueId }) => sameId(uniqueId, option.uniqueId));
      Object.assign(option, withoutNulls(ofSku));
    }
  }
  return copy;
}

/**
 * Three rules apply in turn. An offer marked `autoSelect` is checked. With `multiSelect`, free
 * offers are checked too, unless a feature flag forbids it. Without it, and with no offer marked,
 * `standard` below decides. Null means that there are no services to choose from.
 */
function preselect({ allServices, multiSelect, serviceType }: Services, feature: Feature) {
  if (!allServices) return null;
  const choice: ServiceChoice = {};
  const write = (service: Service, offer: ServiceOption, checked: boolean) => {
    choice[serviceIdOf(service)] = { key: serviceIdOf(service), value: optionIdOf(offer), checked };
  };
  const picksFree = !feature.isvService && !feature.serviceFreeNotSelect;

  for (const service of allServices) {
    for (const offer of offersOf(service)) {
      write(service, offer, isSet(offer.autoSelect) || (isSet(multiSelect) && picksFree && isFree(offer)));
      // Services after this one get no entry, which `effectiveChoice` takes as not chosen.
      if (isSet(offer.autoSelect) && !isSet(multiSelect)) return choice;
    }
  }
  if (isSet(multiSelect)) return choice;

  // With the type "house", the first service qualifies without being free, provided it has no
  // options.
  const standard = allServices.find(
    (service, index) =>
      offersOf(service).some(isFree) || (serviceType === "house" && !index && !hasOptions(service)),
  );
  // The entry exists: at this point the loop has run to its end and written one for each service.
  if (standard) choice[serviceIdOf(standard)]!.checked = true;
  return choice;
}

function effectiveChoice({ allServices }: Services, choice: ServiceChoice | null): Selected {
  if (!allServices) return null;
  const selected: Record<string, Id> = {};
  for (const service of allServices) {
    const entry = choice?.[serviceIdOf(service)];
    // Only an explicit false deselects: an entry without `checked` counts as chosen.
    if (!entry || entry.checked === false) continue;
    // A service without options may have no `uniqueId`, so the value "0" is accepted here instead
    // of being compared with one.
    const isWhole = !hasOptions(service) && sameId(entry.value, wholeService);
    const offer = offersOf(service).find(({ uniqueId }) => isWhole || sameId(uniqueId, entry.value));
    if (offer) selected[serviceIdOf(service)] = optionIdOf(offer);
  }
  return selected;
}

/** The chosen options, and the services that are chosen whole. */
export const chargedServices = ({ allServices }: Services, selected: Selected) =>
  flatMap(allServices ?? [], (service) =>
    offersOf(service).filter((offer) => sameId(selected?.[serviceIdOf(service)], optionIdOf(offer))),
  );
