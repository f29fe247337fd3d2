import { expect, test, vi } from "vitest";
import { android, iPhone, openLayer } from "../layer-for-tests";

test.each([
  [android, "Android 13 isAndroid", "Chrome 120.0.0.0 isChrome"],
  [android.replace(" Mobile", ""), "AndroidPad 13 isAndroid isAndroidPad", "Chrome 120.0.0.0 isChrome"],
  [
    android.replace("Chrome", "Version/4.0 Chrome"),
    "Android 13 isAndroid",
    "Chrome Webview 120.0.0.0 isChrome isWebview",
  ],
  [`${android} MQQBrowser/14.2`, "Android 13 isAndroid", "QQ 14.2 isQQ"],
  [iPhone, "iPhone 16.4 isIOS isIPhone", "Safari 16.4 isSafari"],
  [iPhone.replace(/Version.*/, ""), "iPhone 16.4 isIOS isIPhone", "iOS Webview 16.4 isWebview"],
  [iPhone.replace(/iPhone; CPU iPhone/, "iPad; CPU"), "iPad 16.4 isIOS isIPad", "Safari 16.4 isSafari"],
  [iPhone.replace("iPhone;", "iPod touch;"), "iPod 16.4 isIOS isIPhone", "Safari 16.4 isSafari"],
  ["Mozilla/5.0 (Windows NT 10.0) Firefox/121.0", "unknown 0.0.0", "Firefox 121.0 isFirefox"],
  ["curl/8", "unknown 0.0.0", "unknown 0.0.0"],
])("%s", (userAgent, os, browser) => {
  const { env } = openLayer(userAgent);
  const describe = ({ name, version, ...flags }: typeof env.os) =>
    [name, version, ...Object.keys(flags)].join(" ");
  expect([describe(env.os), describe(env.browser)]).toEqual([os, browser]);
});

test("the page's query and the app's token are read", () => {
  vi.spyOn(console, "log").mockImplementation(() => {});
  const { href } = location;
  history.replaceState(null, "", "?a=1%202&b&c=%E0%A4&d=x=y");
  window._ORVQ_HYBRID_LOAD_SYNC = true;
  const { env } = openLayer(`${android} OrvqApp(LMR-PD/2.1.0)`);
  history.replaceState(null, "", href);
  expect(env.urlParams).toEqual({ a: "1 2", b: "", d: "x=y" });
  expect(env.orvqapp).toEqual({ name: "lmr-pd", version: "2.1.0" });
});
