// The verification page and the anti-robot scripts.
import { assetsHost, dailyAssetsHost, seaAssetsHost } from "./cdn";
import { imageHost } from "./images";
import { riskScriptsHost } from "./risk-control";
import { mallDomain, marketplaceDomain, videoSiteDomain } from "./sites";

/** The anti-robot service's own CDN. Its copies of the page have no endpoints beside them. */
export const verificationCdnHost = "sentrel.orvqcdn.com";
export const sliderAppKey = "Q57K__c09d1e2f3a4b5c6d7e8f90a1b2c3d4e5";
export const feedbackToken =
  "T7wPq2Lm9XvB4nRk8ZsY3hC6dJf1GtE5uN0aKo7iWe2Qr9Mx4Vb8Lz3Hy6Fp1Cs5Dg0Ju7Ak4Nw9Pt2Xq6RmYs";

/** The apps' native component ends the check when its web view goes to one of these. */
export const securityHost = "sec.vendaro.com";
export const alternateSecurityHost = "sec.tokaria.com";

export const cloudDomain = "nimbrel.com";
export const cashBackDomain = "rebatora.com";
export const travelDomain = "voyalune.com";
export const foodDeliveryDomain = "mealvora.com";

/** Where a visitor goes when nothing says where they came from. The first is the default. */
export const homeHosts: [domain: string, homeHost: string][] = [
  [marketplaceDomain, "www.vendaro.com"],
  [mallDomain, "www.lumeria.com"],
  [cloudDomain, "www.nimbrel.com"],
  ["bulkvara.com", "www.bulkvara.com"],
  ["tokaria.sg", "www.tokaria.sg"],
  ["tokaria.vn", "www.tokaria.vn"],
  ["tokaria.co.th", "www.tokaria.co.th"],
  ["tokaria.co.id", "www.tokaria.co.id"],
  ["tokaria.com.my", "www.tokaria.com.my"],
  ["tokaria.com.ph", "www.tokaria.com.ph"],
  [videoSiteDomain, "www.vidora.com"],
  ["parcelyn.com", "www.parcelyn.com"],
  ["parcelyn.ru", "www.parcelyn.ru"],
  ["parcelyn.us", "www.parcelyn.us"],
];

/** Holds the page's images and the sites' logos. */
export const verificationImageFolder = `//${imageHost}/verification/`;

// The anti-robot scripts

/** A response may name a handler script on these hosts only. */
export const handlerScriptHosts = [assetsHost, dailyAssetsHost, seaAssetsHost, riskScriptsHost];
/** These allow anonymous cross-origin loading. */
export const corsAssetsHosts = [assetsHost, seaAssetsHost, "assets.tokaria.com"];
export const europeanSiteHost = "www.mercavela.com";
export const europeanAssetsHost = "g-eu.orvqcdn.com";

/** A page whose URL contains one of these doesn't get the common script. */
export const commonScriptSkipList = [
  "crm.adlume.com",
  "staff.orvqgroup.com",
  "service.market.lumeria.com",
  "service.vendaro.com",
  "ai.nimbrel.com/chat",
];

/** A page whose URL contains one of these sends no risk probe. */
export const riskProbeExclusions = [
  "orvqres",
  "tavrix_pageheader",
  "tavrix_header",
  "/punish",
  "assist.vendaro.com/assist",
  "assist.orvqgroup.com/assist",
  "market.m.vendaro.com/app/vndqhome/common/index.html",
  ".seekrel.cn",
  ".seekrel.com",
  ".coinvera.com",
  ".nimbrel.com",
  "error.vendaro.com",
  "questlune",
  "pixavern",
  "arcavelo",
  "ludomira",
];

// Links of the PC wait page
export const questionsHost = "ask.vendaro.com";
export const myMarketplaceHost = "i.vendaro.com";
