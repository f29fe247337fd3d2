/*
 * Gathers what the footer knows about its surroundings: page, visitor's settings, device and host.
 * readFooterPage builds one object that the other modules pass along, and FooterPage is derived
 * from it, so a new field there reaches the type by itself. The remaining helpers read the browser
 * or window afresh on each call.
 */
import { attempt } from "../../shared/guarded";
import { b2bDomain } from "../../shared/settings/b2b";
import { mobileSiteOrigin } from "../app-links/strategy-request";
import { cookieCore } from "../common/cookie-core";
import { readPage } from "../common/page";
import { parsePairs } from "../common/pairs";
import { uaParser } from "../common/user-agent/ua-parser";

export const isAndroid = () => /Android/i.test(navigator.userAgent);

export function readFooterPage() {
  const {
    sc_b_locale: language,
    sc_b_site: country,
    sc_b_currency: currency,
  } = parsePairs(cookieCore.get("sc_g_cfg_f"));
  return { ...readPage(isAndroid()), siteConfig: { language, country, currency } };
}

export type FooterPage = ReturnType<typeof readFooterPage>;

export const isPhone = (userAgent = navigator.userAgent) =>
  /iPhone|iPad|iPod/i.test(userAgent) || /\(i[^;]+;( U;)? CPU.+Mac OS X|Android|Adr/.test(userAgent);

/** Hosts of single languages, such as m.french.…, have a fourth label. The app's links don't cover them. */
export const isMainLanguageHost = () => location.hostname.split(".").length === 3;

/**
 * A language host keeps its own origin, since it too starts with "m." and ends with the domain.
 * Other hosts get the mobile site's origin.
 */
export function siteOrigin() {
  const { hostname, origin } = location;
  return hostname.startsWith("m.") && hostname.endsWith(`.${b2bDomain}`) ? origin : mobileSiteOrigin;
}

/** System, device and browser: "msite:Android-14|Google-Pixel 8|Chrome Mobile-126". */
export function uaSummary() {
  const info = attempt(() => uaParser.parse(navigator.userAgent));
  if (!info) return "";
  const { os, device, agent } = info;
  // A missing part is written as "null", so the number of parts stays the same: a system without a
  // version gives "Android-null".
  const join = (first?: string, second?: string) => `${first ?? null}-${second ?? null}`;
  return `msite:${join(os.family, os.major)}|${join(device.brand, device.family)}|${join(agent.family, agent.major)}`;
}

export const msSincePageStart = () => Date.now() - Number(window.__BB_time1);

/**
 * Undefined until the strategy answer is stored, and on pages that don't request one.
 */
export const strategyBucket = () => window.globalFooterEvokeAppSyncData?.bucketName;
