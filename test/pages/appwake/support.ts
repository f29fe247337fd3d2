/*
 * Derives user agents for an Android web view and a messenger from the shared ones, and reads what
 * a page gave to the system or the clipboard.
 */
import { type TestPage, userAgents } from "../../support/index.ts";

export const androidWebView = userAgents.android.replace("Chrome/", "Version/4.0 Chrome/");
export const wechat = {
  android: `${androidWebView} MicroMessenger/8.0.49`,
  iphone: userAgents.iphone.replace(/Version.*/, "Mobile/15E148 MicroMessenger/8.0.49"),
};

/** The links that the page has handed to the system. */
export const appLinks = (page: TestPage) => page.requestedUrls.filter((url) => !/^(https?|data):/.test(url));

export async function clipboardOf(page: TestPage) {
  // Without this permission `readText` would be refused.
  await page.context().grantPermissions(["clipboard-read"]);
  return page.evaluate(() => navigator.clipboard.readText());
}
