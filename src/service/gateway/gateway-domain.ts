import { pageBuilderHost } from "../../shared/settings/gateway";
import {
  globalMallDomain,
  intranetDomain,
  mallDomain,
  marketplaceDomain,
  marketplaceTestDomain,
} from "../../shared/settings/sites";
import { topLevelDomain } from "../../shared/settings/url-parts";
import { isWithinDomain } from "../../shared/urls/domains";

const domains = [marketplaceTestDomain, marketplaceDomain, mallDomain, globalMallDomain, intranetDomain];
const knownHost = new RegExp(`([^.]*)\\.?(${domains.join("|").replace(/\./g, "\\.")})`);

/** The parts of the gateway's host name that serve the pages of a host. */
export function gatewayDomain(host: string) {
  const [, label = "", mainDomain = marketplaceDomain] = knownHost.exec(host) ?? [];
  const isTest = mainDomain === marketplaceTestDomain;
  let subDomain = /^(waptest|wapa)$/.test(label) ? label : "m";
  if (isTest && /^(x|daily)$/.test(label)) subDomain = "waptest";
  if ((isTest && label === "demo") || (mainDomain === intranetDomain && label === "mosaiko")) {
    subDomain = label;
  }
  return { mainDomain, subDomain, prefix: isTest && subDomain === "waptest" ? "acs" : "h5api" };
}

/** The page's host name; a page that the page builder writes into a frame has the builder's. */
export function pageHost() {
  if (location.hostname) return location.hostname;
  try {
    const { host } = parent.location;
    if (host.includes(pageBuilderHost)) return host;
  } catch {
    // The parent belongs to another site.
  }
  return "";
}

/**
 * The domain under which a host's cookies are shared. Outside ".com" that is the gateway's, if the host lies below
 * it. Other national domains such as "a.b.hk" have three labels; `nationalHosts` matches the hosts that have one.
 */
export function cookieDomain(host: string, nationalHosts: RegExp, mainDomain = "") {
  const labels = host.split(".");
  const isNational = !host.endsWith(topLevelDomain);
  if (isNational && mainDomain && isWithinDomain(host, mainDomain)) return mainDomain;
  if (!isNational || !nationalHosts.test(host)) return labels.slice(-2).join(".");
  return labels.slice(labels.length > 3 ? 1 : 0).join(".");
}
