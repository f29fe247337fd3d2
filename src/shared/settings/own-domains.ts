import { adExchangeDomain } from "./analytics";
import { b2bDomain } from "./b2b";
import { paymentDomain } from "./payment";
import { globalMallDomain, intranetDomain, pharmacyDomain } from "./sites";
import { cashBackDomain, foodDeliveryDomain, homeHosts, travelDomain } from "./verification";

/** The group's sites. A link may send visitors, or what a page knows of them, to hosts below these only. */
export const ownDomains = [
  ...homeHosts.map(([domain]) => domain),
  globalMallDomain,
  "lumeria.hk",
  pharmacyDomain,
  paymentDomain,
  "chimeo.com",
  intranetDomain,
  adExchangeDomain,
  cashBackDomain,
  travelDomain,
  foodDeliveryDomain,
  b2bDomain,
];
