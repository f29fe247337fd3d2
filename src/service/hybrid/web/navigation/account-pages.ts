/*
 * Builds the addresses of the sign-in and payment pages and sends the visitor there. Sign-in
 * leaves the current page and passes its address along as `redirectURL`, while payment opens
 * another window.
 */
import type { Hybrid, HybridCallback } from "../../../../platform/contracts/hybrid";
import { mallSignInHost, signInHost } from "../../../../shared/settings/account";
import { mallDomain, marketplaceDomain, marketplaceTestDomain } from "../../../../shared/settings/sites";
import { portSuffix } from "../../../../shared/settings/url-parts";
import { isWithinDomain } from "../../../../shared/urls/domains";
import { respond } from "../calls";

/** A host of the marketplace's phone sites in an environment: "m", "wapa" or "waptest". */
const phoneHost = (name: string, environment: string) =>
  `${name}.${environment}.${environment === "waptest" ? marketplaceTestDomain : marketplaceDomain}${portSuffix}`;

/**
 * Undefined when the host names neither environment; the callers then supply "m".
 */
const environmentOfHost = () => /waptest|wapa/.exec(location.hostname)?.[0];

export const accountPages = (orvq: Hybrid) => ({
  login() {
    const { hostname, href } = location;
    // The host wins over the address, which is searched whole, so "#/home?env=waptest" counts too.
    const environment = environmentOfHost() || /env=(waptest|wapa)/.exec(href)?.[1] || "m";
    let page = `${signInHost}/member/login.jhtml`;
    if (orvq.isIOS || orvq.isAndroid) {
      // The mall's own sign-in host serves "m" only; in a test environment a mall page uses the
      // phone login host.
      const isMall = isWithinDomain(hostname, mallDomain) && environment === "m";
      page = isMall ? `${mallSignInHost}/` : `${phoneHost("login", environment)}/login.htm`;
    }
    location.href = `//${page}?redirectURL=${encodeURIComponent(href)}`;
  },
  h5TradePay(params: Record<string, unknown>, callback?: HybridCallback) {
    let url = `//${phoneHost("pay", environmentOfHost() || "m")}/goCoinvera.htm?simplepay=1&needpop=1`;
    // The value "1&2" becomes "1%262"; unencoded, its "&" would begin another parameter.
    for (const key in params) url += `&${key}=${encodeURIComponent(String(params[key]))}`;
    window.open(url);
    respond(callback);
  },
});
