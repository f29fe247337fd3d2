import { assetsHost, dailyAssetsHost } from "../../../shared/settings/cdn";
import { marketplaceCartHost, marketplaceHomeHosts, olderStaticHosts } from "../../../shared/settings/mall";
import { marketplaceDomain } from "../../../shared/settings/sites";
import { contentHost, subdomains } from "../../../shared/settings/top-bar";
import { portSuffix } from "../../../shared/settings/url-parts";
import { getHost, isDaily, isHttps } from "./environment";

type Site = keyof typeof subdomains;

/** On the site's host in the page's environment. */
export const siteUrl = (site: Site, path: string, domain = getHost()) =>
  `//${subdomains[site]}${domain}${portSuffix}${path}`;

/** On its production host, also in the test environment. */
export const productionUrl = (site: Site, path: string) => siteUrl(site, path, `.${marketplaceDomain}`);

export const homeUrl = (path: string) => `//${marketplaceHomeHosts[0]}${path}`;

export const contentUrl = (path: string) => `//${contentHost}${path}`;

export const assetUrl = (path: string) => `//${isDaily() ? dailyAssetsHost : assetsHost}${path}`;

/** For the scripts that have no test release, and that plain pages still get from the older host. */
export const olderAssetUrl = (path: string) =>
  `${location.protocol}//${isHttps() ? assetsHost : olderStaticHosts.plain}${path}`;

/** Tells the account page and the cart page that the visitor came from the bar. */
export const fromBarQuery = "ad_id=&am_id=&cm_id=&pm_id=1501036000a02c5c3739";

export const cartPageUrl = `//${marketplaceCartHost}/cart.htm?from=mini&${fromBarQuery}`;
