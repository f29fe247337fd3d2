import type { HybridEnvironment } from "../../../platform/contracts/hybrid";
import { appToken } from "../../../shared/apps/app-token";

type Rules = [pattern: RegExp, name: string, ...flags: `is${string}`[]][];

/** The first match counts; its pattern captures the version. */
const systems: Rules = [
  [/Windows Phone\D*([\d.]+)/, "Windows Phone", "isWindowsPhone"],
  [/Android ([\d.]+).*Mobile Safari/, "Android", "isAndroid"],
  [/Android ([\d.]+).*Safari/, "AndroidPad", "isAndroid", "isAndroidPad"],
  [/iPad.* OS ([\d_]+) like Mac OS X/, "iPad", "isIOS", "isIPad"],
  // Before the iPhone: its system is called "iPhone OS" too.
  [/iPod.* OS ([\d_]+) like Mac OS X/, "iPod", "isIOS", "isIPhone"],
  [/iPhone.* OS ([\d_]+) like Mac OS X/, "iPhone", "isIOS", "isIPhone"],
];

const browsers: Rules = [
  [/MQQBrowser\/([\d.]+)/, "QQ", "isQQ"],
  [/(?:BROWZO|BrowzoBrowser\/)([\d.]+)/, "Browzo", "isBrowzo"],
  [/(?:Firefox|FxiOS)\/([\d.]+)/, "Firefox", "isFirefox"],
  [/MSIE ([\d.]+)/, "IE", "isIE"],
  [/IEMobile\/([\d.]+)/, "IEMobile", "isIEMobile"],
  [/Version\/[\d.]+ Chrome\/([\d.]+)/, "Chrome Webview", "isChrome", "isWebview"],
  [/(?:Chrome|CriOS)\/([\d.]+)/, "Chrome", "isChrome"],
  [/Android ([\d.]+)/, "Android", "isAndroid"],
  [/iP(?:hone|ad|od)(?:.*Version\/([\d.]+))?.*Safari/, "Safari", "isSafari"],
  [/iP(?:hone|ad|od).* OS ([\d_]+) like Mac OS X/, "iOS Webview", "isWebview"],
];

/** What the user agent and the page's query say. */
export function readEnvironment(userAgent: string): HybridEnvironment {
  const { name, version } = appToken(userAgent) || { name: "", version: "" };
  return {
    os: recognize(userAgent, systems),
    browser: recognize(userAgent, browsers),
    urlParams: urlParams(),
    orvqapp: { name: name.toLowerCase(), version },
  };
}

function recognize(userAgent: string, rules: Rules) {
  const found: HybridEnvironment["os"] = { name: "unknown", version: "0.0.0" };
  for (const [pattern, name, ...flags] of rules) {
    const match = pattern.exec(userAgent);
    if (!match) continue;
    found.name = name;
    found.version = (match[1] || "").replace(/_/g, ".");
    for (const flag of flags) found[flag] = true;
    break;
  }
  return found;
}

function urlParams() {
  const values: Record<string, string> = {};
  for (const pair of location.search.split(/[?&]/)) {
    const [name, ...value] = pair.split("=");
    try {
      if (name) values[name] = decodeURIComponent(value.join("="));
    } catch {
      console.log("decodeURIComponent error");
    }
  }
  return values;
}
