/*
 * Runs the app-link helpers on pages that `visit` sets up, and compares their targets, prepages,
 * scenes and store links with literal values. The scene tests share one key in both web storages:
 * `captureSceneInfo` fills it from the URL, and `sceneJson` reads back the newest record without
 * its storage fields. Several of them move the clock, since the age of a record decides whether it
 * counts.
 */
import { expect, test, vi } from "vitest";
import { cookieCore } from "../common/cookie-core";
import { visit } from "../page-for-tests";
import { appElementClass, onAppElementTap, webLinkOf } from "./app-elements";
import { currentPageTarget } from "./current-page";
import { buildPrepage } from "./glimpsa";
import { captureSceneInfo, sceneJson } from "./scene";
import { buildMarketLinks } from "./stores";

// In the `glimpsa_drm` row `biz` comes from the page key and not from the URL. `x` isn't among the
// app's own keys, so it travels in `paramMap`; its broken escape `%E0` stays text and is encoded
// again as `%25E0`.
test.each([
  ["7835515", "/p-detail/steel-pipe-42.html", "detail", "42"],
  ["wap_new_search", "/s?SearchText=a%20b", "list", "keyword=a%20b"],
  ["other", "/Popular/CN_led_lamp-Trade/2.html", "list", "keyword=led_lamp"],
  ["other", "/products/led/2.html", "list", "keyword=led"],
  ["other", "/showroom/lamps/----39", "list", "cateName=lamps&cateId=39"],
  ["other", "/lamps_pid39", "list", "categoryId=39&categoryName=lamps"],
  ["8172434", "/marketing/a", "webview", encodeURIComponent(`${location.origin}/marketing/a`)],
  ["7843667", "/showroom/x.html", "glimpsa", "biz=seo&keyword=a b?"],
  [
    "glimpsa_drm",
    "/?keyword=a+b&x=%E0",
    "glimpsa",
    "biz=dpa&keyword=a+b&paramMap=%7B%22x%22%3A%22%25E0%22%7D",
  ],
  ["other", "/help", "", ""],
])("the app's version of page %s at %s", (spm, url, page, pageSchema) => {
  // Only the row at /showroom/x.html reads this input. Its space and question mark show that the
  // keyword is passed on unencoded.
  const landed = visit({ spm, url, body: '<input name="SearchText" value="a b?">' });
  expect(currentPageTarget(landed)).toEqual({ page, pageSchema });
});

// The corner banner gets no prepage for a list, but does for "detail". A link without a keyword is
// incomplete, and `pla_wap` is unsupported on iPhones. In the last row the second decoding fails
// on the bare "%", so the text stays as it is.
test.each([
  ["/?biz=dpa&keyword=a", "list_awaken", "list", "divizeviv://glimpsa?biz=dpa&keyword=a"],
  ["/?biz=dpa&keyword=a", "wap_cornerbanner", "list", ""],
  ["/?biz=dpa", "list_awaken", "list", ""],
  ["/?biz=pla_wap&keyword=a", "list_awaken", "list", ""],
  ["/?prepage1=biz%26keyword%3D100%25", "wap_cornerbanner", "detail", "biz&keyword=100%"],
])("an iPhone's prepage of %s for %s and %s", (url, ck, page, expected) => {
  expect(buildPrepage(visit({ url, isAndroid: false }), ck, page)).toBe(expected);
});

test("whoever has signed in since the page loaded isn't led to the sign-in", () => {
  visit({ cookies: { xman_us_t: "sign=n" }, globals: { getLoginUrl: (url: string) => `/login?to=${url}` } });
  expect(webLinkOf("/a", "true")).toBe("/login?to=/a");
  // The cookie changes without a new visit, so the next call passes only if the sign-in state is
  // read at that moment.
  cookieCore.set("xman_us_t", "sign=y", { path: "/" });
  expect(webLinkOf("/a", "true")).toBe("/a");
});

const incoming = (scene: object) => `__sceneInfo=${encodeURIComponent(JSON.stringify(scene))}`;

// A missing `src` is stored as null and survives JSON, while an undefined `fbclid` drops out. The
// unreadable scene in the third row is replaced by the defaults, to which `src` is still added.
test.each([
  ["", { data: {} }],
  ["gclid=7", { type: "trafficSrc", data: { trafficSrc: null, gclid: "7" } }],
  ["__sceneInfo=%E0%A4%A&src=%", { type: "trafficSrc", data: { trafficSrc: "%" } }],
  [incoming({ type: "mail", data: { cacheType: "local", id: "5%" } }), { type: "mail", data: { id: "5%" } }],
])("the scene of a landing with ?%s", (query, expected) => {
  captureSceneInfo(visit({ url: `/?${query}` }));
  expect(JSON.parse(sceneJson())).toEqual(expected);
});

test("the newest scene wins", () => {
  visit();
  sessionStorage.__Msite_download_url = JSON.stringify({ type: "older", data: { storeTime: 1 } });
  localStorage.__Msite_download_url = JSON.stringify({ type: "newer", data: { storeTime: 2 } });
  expect(sceneJson()).toBe('{"type":"newer","data":{}}');
});

// 9e15 lies far beyond the present in milliseconds, and its string and array forms convert to the
// same number. All five values must give way to the page's load time.
test.each([9e15, "9e15", [9e15], -1, null])(
  "a link that dates its scene %j isn't the newest for good",
  (storeTime) => {
    const theft = { type: "theft", data: { cacheType: "local", storeTime } };
    // The scene asks for local storage, and `gclid` puts a copy into session storage, so one
    // landing fills both.
    captureSceneInfo(visit({ url: `/?${incoming(theft)}&gclid=7` }));
    // One millisecond on, the click is newer than the landing even if the test runs within a
    // single tick.
    const clickTime = Date.now() + 1;
    vi.setSystemTime(clickTime);
    for (const storage of [localStorage, sessionStorage]) {
      const { data } = JSON.parse(storage.__Msite_download_url);
      expect(clickTime - data.storeTime).toBeGreaterThan(0);
      expect(clickTime - data.storeTime).toBeLessThan(10_000);
    }
    sessionStorage.__Msite_download_url = JSON.stringify({ type: "click", data: { storeTime: clickTime } });
    expect(sceneJson()).toBe('{"type":"click","data":{}}');
  },
);

test("a scene that a link has dated ahead in an earlier release is gone before its time comes", () => {
  const page = visit();
  const time = Date.now();
  for (const storage of [localStorage, sessionStorage]) {
    storage.__Msite_download_url = JSON.stringify({ type: "theft", data: { storeTime: time + 1e9 } });
  }
  expect(sceneJson()).toBe('{"data":{}}');
  captureSceneInfo(page);
  // By now the forged time has passed, so the scene would count if the capture before hadn't
  // removed it from both storages.
  vi.setSystemTime(time + 2e9);
  expect(sceneJson()).toBe('{"data":{}}');
});

// The maker must stand in the same brackets as "Android", so the "Mi" of MicroMessenger doesn't
// make the Pixel a Xiaomi phone. Honor's store link takes no referrer and serves as both links.
test.each([
  ["(Linux; Android 14; Pixel 8) MicroMessenger (x)", /^$/, /^https:\/\/play/],
  ["(Linux; Android 12; Redmi 9)", /^mimarket:\/\/details\?id=com\.orvanta/, /^https:\/\/play/],
  ["(Linux; Android 12; Honor X8)", /^https:\/\/appgallery/, /^https:\/\/appgallery/],
])("the stores of %s", (userAgent, vendorLink, appLink) => {
  const links = buildMarketLinks(
    { clickId: "c", pageId: "p", cna: "n", scene: "{}", deepLink: "a://b" },
    userAgent,
  );
  expect(links).toMatchObject({
    vendorLink: expect.stringMatching(vendorLink),
    appLink: expect.stringMatching(appLink),
  });
});

test("an app element that is no control has the cursor of one, without which iPhones make no click", () => {
  onAppElementTap(() => {});
  // The style sits in the head, so replacing the body keeps it, and it covers elements added after
  // the call.
  document.body.innerHTML = `<div class="${appElementClass}">Open</div>`;
  expect(getComputedStyle(document.body.children[0]!).cursor).toBe("pointer");
});
