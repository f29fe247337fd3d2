// Leading visitors into the apps: who serves the scripts, how the apps are reached, and where they can be had.
import { imageHost } from "./images";
import { mallDomain } from "./sites";
import { secureScheme } from "./url-parts";

export const wakeScriptHost = "callbeam.vendaro.com";
/** Names the library in its error reports. */
export const wakeOriginUrl = "https://callbeam.vendaro.com/sdk";
export const uaCollectorUrl = "//sec.orvqcdn.com/ua/collector.js";
export const smartBannerLoaderPath = "/mvndq/lib-smartbanner-plus-loader/smartbanner-loader.js";

export const marketplaceMobileHost = "m.vendaro.com";
export const marketplaceMobileHomePath = "/index.htm";
export const mallMobileHost = "m.lumeria.com";
export const mallMobileApiHost = "api.m.lumeria.com";
export const mallMobileSearchHost = "list.m.lumeria.com";

/** Pages below these fetch the marketplace's token before they offer its app. */
export const tokenJumpDomains = [mallDomain, "lumeria.hk"];
export const signInPageHosts = [
  "login.vendaro.com",
  "login.m.vendaro.com",
  "login.wapa.vendaro.com",
  "login.lumeria.com",
  "login.m.lumeria.com",
  "login.wapa.lumeria.com",
];
export const adClickHost = "s.click.adlume.com";
export const adLandingHosts = ["landing.adlume.com", "pre-landing.adlume.com"];

// The marketplace's app
export const marketplaceAppPackage = "com.vendaro.vendaro";
export const marketplaceOpenPage = "m.vendaro.com/vndqopen/index.html";
export const marketplaceUniversalLink = "ulk.vendaro.com/open";
export const marketplaceDownloadUrl = `${secureScheme}//app.vendaro.com/download`;
export const marketplaceIPhoneStoreUrl = `${secureScheme}//apps.apple.com/cn/app/id6401927401`;
export const marketplaceIPadStoreUrl = `${secureScheme}//apps.apple.com/cn/app/id6401927402`;
export const marketplaceAndroidDownloadUrl = `${secureScheme}//download.vendaro.com/android/vendaro.apk`;

// The mall's app
export const mallAppPackage = "com.lumeria.wireless";
export const mallAppStoreUrl = `${secureScheme}//apps.apple.com/cn/app/id6401927403`;
export const mallAndroidDownloadUrl = `${secureScheme}//download.lumeria.com/android/lumeria.apk`;
/** An outside market, whose pages the chat app does open. */
export const appMarketUrl = `${secureScheme}//market.appgrove.com/detail`;

// The other apps
export const liteAppPackage = "com.vendaro.lite";
export const liteOpenPage = "m.vendaro.com/vndqlite/index.html";
export const foodAppPackage = "com.dishgo.mobile";
export const liveAppStoreUrl = `${secureScheme}//apps.apple.com/cn/app/id6401927404`;
/** The payment app's web view, as one of its built-in apps. */
export const paymentWebContainerId = "20000418";

export const wakeImageFolder = "app-wake";
export const wakeImageUrl = (name: string) => `//${imageHost}/${wakeImageFolder}/${name}.svg`;
