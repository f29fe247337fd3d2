/*
 * Decides from a URL's host which image service it belongs to, and swaps that host for another.
 * Both checks compare the parts from splitHost exactly, so a CDN's name in a path or inside a
 * longer host doesn't count.
 */
import {
  imageCdnNames,
  imageGatewaySubdomains,
  mainCdnName,
  nonImageSubdomains,
} from "../../../shared/settings/image-fitting";
import { portSuffix, topLevelDomain } from "../../../shared/settings/url-parts";
import type { FitOptions } from "./options";

const mainCdnPrefix = new RegExp(`^(https?:)?(//)?.*${mainCdnName}\\${topLevelDomain}${portSuffix}`);

function splitHost(url: string) {
  // "//img.orvqcdn.com/a.jpg" gives "img", "orvqcdn" and ".com". The host must end at a slash, a
  // port or the end of the text; without a match all three are empty.
  const [, subdomain = "", name = "", ending = ""] =
    /^(?:https?:)?(?:\/\/)?(?:([\w.-]+)\.)?([\w-]+)(\.[a-z]+)(?::\d+)?(?:\/|$)/.exec(url.toLowerCase()) ?? [];
  return { subdomain, name, ending };
}

export function isGatewayUrl(url: string) {
  const { subdomain, name, ending } = splitHost(url);
  return (
    name === mainCdnName &&
    imageGatewaySubdomains.includes(subdomain) &&
    [topLevelDomain, ".net"].includes(ending)
  );
}

export function isStoreUrl(url: string) {
  const { subdomain, name, ending } = splitHost(url);
  const isExcluded = name === mainCdnName && nonImageSubdomains.split(" ").includes(subdomain);
  return imageCdnNames.includes(name) && [topLevelDomain, ".net", ".sg"].includes(ending) && !isExcluded;
}

/** All images come from one host, so over one connection. */
export function replaceHost(url: string, host: string, { domainCList = mainCdnPrefix }: FitOptions) {
  // A function as replacement keeps any "$" in the host literal.
  return url.replace(domainCList, () => (host.includes("//") ? host : `//${host}`));
}

/** Scaling would stop an animation, and turn a drawing into pixels. */
export const keepsFormat = (url: string, { isForce }: FitOptions) => !isForce && /\.(svg|gif)/.test(url);
