import { adExchangeDomain } from "../../shared/settings/analytics";
import { intranetDomain, mallDomain, marketplaceDomain, videoSiteDomain } from "../../shared/settings/sites";
import { portSuffix } from "../../shared/settings/url-parts";
import {
  cashBackDomain,
  cloudDomain,
  foodDeliveryDomain,
  travelDomain,
} from "../../shared/settings/verification";
import { imageUrl } from "./images";

type Site = [domain: string, name: string, copyright?: string];

const sites = (year: number): Site[] => [
  [marketplaceDomain, "vendaro", "© Vendaro"],
  [mallDomain, "lumeria", `© 2008-${year} Lumeria`],
  [cloudDomain, "nimbrel", `© 2011-${year} Nimbrel`],
  [cashBackDomain, "rebatora", `© 2012-${year} Rebatora`],
  [adExchangeDomain, "adlume", "© Adlume"],
  [videoSiteDomain, "vidora", `© 2010-${year} Vidora`],
  [travelDomain, "voyalune", "© Voyalune"],
  [foodDeliveryDomain, "mealvora", `© 2014-${year} Mealvora`],
];

/** Notices are served from one place for all sites, so only the referrer tells which site the visitor is on. */
const getHost = (action: string) =>
  action === "wait" || action === "deny" ? document.referrer : location.hostname;

export function getLogoInfo(action: string) {
  const host = getHost(action);
  const year = new Date().getFullYear();
  const group: Site = [intranetDomain, "orvanta", `© 2004-${year} Orvanta Group`];
  const [domain, name, copyright] = sites(year).find(([domain]) => host.includes(domain)) ?? group;
  return { logo: imageUrl(`logo-${name}`), logoLink: `//www.${domain}${portSuffix}/`, copyright };
}
