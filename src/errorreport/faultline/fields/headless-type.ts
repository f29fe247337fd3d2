import { hasOwn } from "../../../shared/values/objects";

declare global {
  interface Window {
    callPhantom?: unknown;
    _phantom?: unknown;
  }
}

/** Which headless browser shows the page, and what gave it away; "" for an ordinary browser. */
export function headlessType() {
  if (typeof window.callPhantom === "function" || window._phantom) return "phantomjs_phantom-mark";
  // Bots hide the flag behind an own property; the real one is on the prototype.
  if (navigator.webdriver === true || hasOwn(navigator, "webdriver")) return "headless-chrome_webdriver";
  const { userAgent } = navigator;
  if (typeof userAgent !== "string") return "unknown_no-ua";
  if (userAgent.includes("HeadlessChrome")) return "headless-chrome_ua";
  return userAgent.includes("PhantomJS") ? "phantomjs_ua" : "";
}
