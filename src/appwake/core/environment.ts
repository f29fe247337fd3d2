import { comparableVersion, detectPlatform } from "../../platform/app-links/phone-platform";
import { isObject } from "../../shared/values/objects";

export type Environment = ReturnType<typeof detectEnvironment>;

/** The system, the browser and the app that show the page. */
export function detectEnvironment(userAgent = navigator.userAgent) {
  const has = (pattern: RegExp) => pattern.test(userAgent);
  const platform = detectPlatform(userAgent);
  const isVendaro = has(/OrvqApp\(VNDQ(-PD)?\/|.VNDQIOS/);
  const isCoinvera = has(/CoinveraClient/);
  const apps = [
    ["vendaro", isVendaro],
    ["coinvera", isCoinvera],
    ["dishgo", has(/OrvqApp\(DSHQ/i)],
    ["svmo", has(/OrvqApp\(KVZO/)],
  ] as const;
  return {
    ...platform,
    version: comparableVersion(platform.systemVersion),
    currentApp: apps.find(([, isCurrent]) => isCurrent)?.[0] ?? "unknownApp",
    isVendaro,
    isLumeria: has(/OrvqApp\(LMR\//),
    isCoinvera,
    isCoinveraMiniProgram: isCoinvera && has(/MiniProgram/i),
    isWechat: has(/MicroMessenger/),
    isTavrix: isObject(window.tavrix),
    isSamsungBrowser: has(/SamsungBrowser/),
    isSamsungDevice: has(/samsung/i),
    isHuaweiBrowser: has(/HuaweiBrowser/i),
    /** Not a web view, which has "Version/" before its "Chrome". */
    isChrome: has(/(Chrome|CriOS)\/[\d.]+/i) && !has(/Version\/[\d.]+\s*Chrome/i),
    ignoresUniversalLinks: has(/BrowzoBrowser|NewsArticle.*News \d+\.\d+/),
  };
}
