import { expect, test } from "vitest";
import { DeepLinkTokens } from "../../../devserver/services/app-wake/service.ts";
import {
  eventually,
  inTime,
  openMarketplace,
  type PageOptions,
  setHidden,
  type TestPage,
  userAgents,
} from "../../support/index.ts";
import { androidWebView, appLinks, clipboardOf, wechat } from "./support.ts";

const { marketplace, newPage, openPage, waitForRecords } = openMarketplace();

const pageUrl = "https://m.lumeria.com/download";

/** The page's time stands at 1000. It doesn't wait for `load`, which a page that tries the app first never gets. */
async function open(query: string, options?: PageOptions) {
  const page = await newPage({ device: "android", userAgent: androidWebView, clock: "paused", ...options });
  await page.goto(pageUrl + query, { waitUntil: "commit" });
  await eventually(() => page.evaluate(`!!document.querySelector(".mui-page-cont")`)).toBe(true);
  return page;
}

const iphone: PageOptions = { device: "iphone", userAgent: userAgents.iphone };
const pixels = (page: TestPage) =>
  page.requestedUrls.flatMap((url) => /201505\.1101\.(\d)/.exec(url)?.[1] ?? []);

test("Android: the item in the app, else the channel's package", async () => {
  const query = "type=detail&key=123&beaconry=abc&src=poster";
  const page = await open(`?${query}`);
  await eventually(() => appLinks(page)).toEqual([
    `lumeria://page.lmr/itemDetail?itemId=123&gvlq_sk=5.1000.other.third-abc-0&_ns=1&${query}`,
  ]);
  await inTime(page, () => page.url(), 100).toBe("https://download.lumeria.com/android/lumeria-poster.apk");
  expect(pixels(page)).toEqual(["3", "1", "4"]);
  expect(page.errors).toEqual([]);
});

test("a page that goes out of sight downloads nothing; the help panel opens and closes", async () => {
  // A link to this very page would open it again without end.
  const toItself = "?type=internal&key=https://m.lumeria.com/download";
  const page = await open(toItself);
  await setHidden(page);
  expect(appLinks(page)).toEqual([expect.stringMatching(/^lumeria:\/\/tab.switch\/home/)]);
  await page.clock.runFor(5000);
  await page.getByText("下载遇到问题？").click();
  expect(await page.getByText("重新下载", { exact: true }).getAttribute("href")).toMatch(/\/lumeria\.apk$/);
  await page.getByLabel("关闭").click();
  expect(await page.getByRole("dialog").isVisible()).toBe(false);
  await inTime(page, () => pixels(page)).toEqual(["3", "1", "6"]);
  expect(page.url()).toBe(pageUrl + toItself);
});

test("Chrome: the intent's window shows the page again, and opens no further one", async () => {
  const page = await newPage({ device: "android" });
  await page.context().addInitScript(`const open = window.open;
    window.open = (url) => { console.log(url); return open(url) }`);
  await page.goto(`${pageUrl}?needDownload=0#top`);
  await eventually(() => page.context().pages()[1]?.url()).toBe(`${pageUrl}?needDownload=0&noInvoke#top`);
  await page.context().pages()[1]?.locator(".btn-open").waitFor();
  expect(page.context().pages()).toHaveLength(2);
  expect(page.logs).toContainEqual(
    expect.stringMatching(
      /^intent:\/\/tab.switch\/home\?.*#Intent;scheme=lumeria;package=com.lumeria.wireless;end$/,
    ),
  );
});

test("iOS: the download button copies the token, whatever callback the link names", async () => {
  marketplace.faults.set("apps.apple.com", { response: { status: 204, body: "" } });
  const page = await open("?debug=1&callback=alert&%63allback=alert&key=a%26b", iphone);
  await page.locator(".J_downloadBtn").click();
  expect(marketplace.state(DeepLinkTokens).get(await clipboardOf(page))).toEqual({
    debug: "1",
    key: "a&b",
    callback: "callback",
  });
  await eventually(() => page.requestedUrls).toContain("https://apps.apple.com/cn/app/id6401927403");
});

test("iOS: the page itself follows the app's link, and the visit and the taps are still recorded", async () => {
  const page = await open("?beaconry=a=b%26t=1&clk1=c=d", { ...iphone, clock: undefined });
  await eventually(() => appLinks(page)).toHaveLength(1);
  expect(page.requestedUrls).toContainEqual(
    expect.stringMatching(/\/lumeriaacti\.201505\.1101\.\d\?beaconry=a=b&t=\d{13}&clk1=c=d$/),
  );
  expect(await page.locator("iframe").count()).toBe(0);
  await eventually(() => page.requestedUrls.join()).toContain("/m.gif");
  await page.evaluate(`document.querySelector(".btn-open").click()`);
  expect(await waitForRecords({ path: "/lmrwap.201611.2" })).toMatchObject([
    { entries: [{ beaconry: "a=b" }] },
  ]);
});

test("the third try that opens nothing brings a tip", async () => {
  const page = await open("?debug=1&beaconry=abc");
  for (const isShown of [false, false, true]) {
    await page.getByText("打开LumeriaApp", { exact: true }).click();
    await page.clock.runFor(1500);
    expect(await page.getByText("无法打开？").isVisible()).toBe(isShown);
  }
  await page.getByText("确定").tap();
  expect(await page.getByRole("alertdialog").isVisible()).toBe(false);
});

test("in Safari the third try brings the tip too, but one that the system asked about doesn't count", async () => {
  const page = await open("?debug=1", iphone);
  // In a script, since the browser's own input stops at a link that it can't follow.
  const tryOpen = () => page.evaluate(`document.querySelector(".btn-open").click()`);
  const hasTip = () => page.evaluate(`!document.querySelector(".mosaiko-app-download-mask").hidden`);
  await tryOpen();
  await page.evaluate("document.activeElement.blur()");
  for (const isShown of [false, false, true]) {
    await tryOpen();
    await page.clock.runFor(1000);
    expect(await hasTip()).toBe(isShown);
  }
});

test("Chrome: a link can't write the intent's fields, and the download button downloads", async () => {
  const page = await open("?debug=1&type=internal&key=lumeria:;package=x;end;://a", {
    userAgent: userAgents.android,
  });
  await page.evaluate("void (open = (url) => console.log(url))");
  await page.click(".btn-open");
  await page.click(".btn-download");
  await page.waitForURL("https://download.lumeria.com/android/lumeria.apk");
  expect(page.logs.filter((line) => line.startsWith("intent:"))).toEqual([]);
});

test.each(["app", undefined] as const)(
  "in %s a link to a foreign page opens nothing, and says so",
  async (app) => {
    const page = await open("?type=internal&key=https://evil.example/", { app, userAgent: undefined });
    await page.getByRole("alertdialog", { name: "没有可以打开的页面" }).waitFor();
    await page.clock.runFor(5000);
    expect([page.url(), appLinks(page), page.context().pages().length]).toEqual([
      `${pageUrl}?type=internal&key=https://evil.example/`,
      [],
      1,
    ]);
    await page.keyboard.press("Escape");
    expect(await page.getByRole("alertdialog").isVisible()).toBe(false);
  },
);

test("a shop's own app is waited for", async () => {
  const release = marketplace.faults.hold("getLatestDownload");
  const page = await open("?shopId=2081437265");
  await page.clock.runFor(3000);
  release();
  await page.locator('.j_AndroidDownload[href*="seller"]').waitFor({ state: "attached" });
  await inTime(page, () => page.url()).toBe("https://download.lumeria.com/android/seller-2081437265.apk");
});

test("WeChat: the guide, all three pixels, and the outside market", async () => {
  const page = await open("", { userAgent: wechat.android });
  expect(await page.locator(".btn-open").isVisible()).toBe(false);
  for (const sent of [["1"], ["1", "3"], ["1", "3", "5"]]) {
    await eventually(() => pixels(page)).toEqual(sent);
    await page.clock.runFor(100);
  }
  await inTime(page, () => page.url()).toBe(
    "https://market.appgrove.com/detail?pkgname=com.lumeria.wireless",
  );
  expect(appLinks(page)).toEqual([]);
});

test("inside the marketplace's app a shop opens on the web", async () => {
  const page = await openPage(`${pageUrl}?type=shop&key=7`, {
    device: "android",
    app: "app",
    waitUntil: "commit",
  });
  await page.getByText("店铺 7").waitFor();
  expect([page.url(), appLinks(page)]).toEqual(["https://shop7.m.vendaro.com/?cpp=1", []]);
});

test("a PC, which has no package of its own, gets both downloads", async () => {
  const page = await openPage(pageUrl, { device: "desktop" });
  await page.locator(".btn-download").waitFor();
  expect(await page.getByRole("link").allTextContents()).toEqual(["iPhone版", "Android版"]);
});

test("without its scripts the page still offers both downloads", async () => {
  marketplace.faults.set("g.orvqcdn.com", { response: { status: 500 } });
  const page = await openPage(pageUrl, { device: "android" });
  expect(await page.locator("a.btn").allTextContents()).toEqual(["iPhone版", "Android版"]);
  expect(await page.getByRole("button").count()).toBe(0);
  expect(page.errors).toEqual([]);
});
