/** Tells visitors that are programs by what their browser gives away; "" for a person. */
export function automationMark() {
  const view = window as any;
  if (typeof view.callPhantom === "function" || view._phantom) {
    return "phantomjs_phantom-mark";
  }
  const browser = view.navigator;
  if (browser.webdriver === true || Object.getOwnPropertyNames(browser).includes("webdriver")) {
    return "headless-chrome_webdriver";
  }
  const { userAgent } = browser;
  if (typeof userAgent !== "string") return "unknown_no-ua";
  if (userAgent.includes("HeadlessChrome")) return "headless-chrome_ua";
  return userAgent.includes("PhantomJS") ? "phantomjs_ua" : "";
}
