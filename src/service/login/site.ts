import { marketplaceDomain, marketplaceTestDomain } from "../../shared/settings/sites";
import { portSuffix } from "../../shared/settings/url-parts";

const domains = `${marketplaceTestDomain}|${marketplaceDomain}`.replace(/\./g, "\\.");

/** The marketplace's domain and environment whose account service signs in the visitors of a host. */
export function accountSite(hostname: string) {
  const site = new RegExp(`(?:^|([^.]*)\\.)(${domains})`);
  const [, label = "", mainDomain = marketplaceDomain] = site.exec(hostname.toLowerCase()) ?? [];
  if (mainDomain === marketplaceTestDomain) return { mainDomain, subDomain: "waptest" };
  return { mainDomain, subDomain: /^(wapa|waptest)$/.test(label) ? label : "m" };
}

/** A host of the marketplace's phone sites. */
export const siteHost = (name: string, subDomain: string, mainDomain: string) =>
  `${name}.${subDomain}.${mainDomain}${portSuffix}`;
