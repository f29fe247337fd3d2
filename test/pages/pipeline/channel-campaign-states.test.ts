// The campaign page before it is opened, after it has ended, and where it is not meant to be seen.
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { campaignIds } from "../../../pages/channel-marketplace/location.ts";
import { pageDataFallbackHost } from "../../../src/shared/settings/page-data.ts";
import { eventually, openMarketplace, type PageOptions, readQrCodes } from "../../support/index.ts";

const { marketplace, newPage, openPage, waitForRecords } = openMarketplace();

const campaign = (id: string) => `https://pages.vendaro.com/act/winter?zvh_pid=${id}`;
/**
 * The same campaign address with the pre-load flag added, so a visit and a pre-load of it share
 * one origin and its localStorage.
 */
const preloadUrl = `${campaign(campaignIds.running)}&_bzq_preload=true`;
const inApp: PageOptions = { device: "android", app: "app" };

const ready = (page: Page) => page.waitForFunction("window.__prerender?.ready");
const attach = (page: Page) => page.getByRole("button", { name: "Open the campaign" }).tap();
/** Without the settings that one page in 99 reports. */
const describeRecords = () =>
  marketplace.records.all
    .map((record) => JSON.stringify(record))
    .filter((record) => !record.includes("/m.i.c"));
/**
 * Matches on the serialised record, so the value has to be the string "2001" and not a number.
 */
const pageViews = () => describeRecords().filter((record) => record.includes('"functype":"2001"'));

test.each(["android", "iphone"] as const)(
  "pre-loaded on an %s it sends nothing; opened, it goes live",
  async (device) => {
    const page = await openPage(preloadUrl, { ...inApp, device });
    await ready(page);
    expect(await page.locator("#root").textContent()).toContain("今日必抢");
    expect(page.requestedUrls.filter((url) => /pagerecommendservice/i.test(url))).toEqual([]);
    expect(describeRecords()).toEqual([]);

    // The handle is taken before the attach. If going live rendered the hero anew, this element
    // would be disconnected, and the count of one below rules out a second hero beside it.
    const hero = await page.locator(".hero img").elementHandle();
    await attach(page);
    // Each attempt scrolls on by 1500 px before it counts, which gives a floor further down the
    // chance to be rendered.
    await eventually(() => page.mouse.wheel(0, 1500).then(() => page.getByText("大牌到家").count())).toBe(1);
    expect(await hero?.evaluate(({ isConnected }) => isConnected)).toBe(true);
    expect(await page.locator(".hero").count()).toBe(1);
    // Attaching rewrites the address without leaving the page: the pre-load flag loses its value
    // but stays, and the spm of the opening click is added.
    expect(page.url()).toBe(`${campaign(campaignIds.running)}&_bzq_preload&spm=a2141.home.banner.d1`);
    await eventually(pageViews).toHaveLength(1);
    expect(await page.evaluate("__perf")).toMatchObject({ vtime: 1, isprr: 1, prrdom: 1 });
    const [trace] = await waitForRecords({ path: "/-/container/log/BZQPerformance.onProperty" });
    expect(JSON.stringify(trace)).toContain("hcIsPrenderSnap");
    expect(page.errors).toEqual([]);
  },
);

test("a visit in the app leaves the snapshot for the next pre-load, whose content gives way to live data", async () => {
  const page = await openPage(campaign(campaignIds.running), inApp);
  await page.waitForFunction("window.__prerender?.snapSaved");
  // The altered subtitle exists nowhere but in the stored snapshot, so seeing it later proves
  // where the content came from. The wait for `snapSaved` must come first, as there would be no
  // string to replace otherwise.
  await page.evaluate(() => {
    localStorage.ark_page_data = localStorage.ark_page_data.replace("年货从产地来", "上次的副标题");
  });
  // With the fallback host dropped, the live subtitle that replaces the old one has to come from
  // another source.
  marketplace.faults.set(pageDataFallbackHost, { silent: "drop" });
  await page.goto(preloadUrl);
  await ready(page);
  expect(await page.locator(".hero").textContent()).toContain("上次的副标题");
  await attach(page);
  await eventually(() => page.locator(".hero").textContent()).toContain("年货从产地来");
});

test("an attach before the page is ready is reported and changes nothing; the app then loads the page anew", async () => {
  const page = await newPage(inApp);
  // Runs ahead of the page's own scripts, so errors that are reported early are collected too.
  await page.addInitScript(
    `errors = []; addEventListener("pushTubeError", (event) => errors.push(event.detail))`,
  );
  // Holding back the component library keeps the page from becoming ready until `release` is
  // called.
  const release = marketplace.faults.hold("vyxa-components");
  await page.goto(preloadUrl, { waitUntil: "commit" });
  await page.waitForFunction("window.__prerender?.snapSaved");
  // The event is dispatched by hand because this attach has to arrive while the page is still
  // unready.
  await page.evaluate(() =>
    document.dispatchEvent(new CustomEvent("BZQ.Event.Preload.Attach", { detail: { url: location.href } })),
  );
  // The whole list is compared, so a second error would fail the test as well. The flag that is
  // still true shows that the page has not gone live.
  expect(await page.evaluate("[errors, __disableSendSpm]")).toEqual([
    [{ code: "tubes_prender-ability_render", message: "page not ready", data: ["rundefinedaundefined"] }],
    true,
  ]);
  await attach(page);
  // Here the flag vanishes from the address altogether, unlike the attach of a ready page, which
  // keeps it without a value. That tells a new load from a page that goes live in place.
  await eventually(() => page.url()).not.toContain("_bzq_preload");
  release();
  await eventually(pageViews).toHaveLength(1);
});

// Each row holds the visitor, the page options and the address that the visit must end on. In the
// app's address the inner query is encoded twice: %253D becomes %3D after one decoding and "="
// after the second.
test.each<[string, PageOptions, string]>([
  [
    "a phone's browser",
    {},
    "https://pages.lumeria.com/wow/a/act/lumeria/dailygroup/2035/wupr?zvh_pid=daily-211925&page_offline=8790&spm=a2e0b.offline",
  ],
  ["a PC", { device: "desktop" }, "https://www.lumeria.com/?page_offline=8790&spm=a2e0b.offline"],
  [
    "the app",
    inApp,
    "https://miniapp.vendaro.com/?_movrel_appid=3000000041176203&page_offline=8790&query=spm%253Da2e0b.offline",
  ],
])("an ended campaign leads on from %s", async (_, options, destination) => {
  // The page navigates away by itself, so the test waits for no more than the commit before it
  // watches the address.
  const page = await openPage(campaign(campaignIds.ended), { ...options, waitUntil: "commit" });
  await eventually(() => page.url()).toBe(destination);
  await page.waitForLoadState();
  // A right address alone would also fit an empty page; more than ten links show that the
  // destination has content.
  await eventually(() => page.locator("a").count()).toBeGreaterThan(10);
});

test("a page for the app shows a PC the code of its URL, and a phone its floors", async () => {
  const url = campaign(campaignIds.appOnly);
  const pc = await openPage(url, { device: "desktop" });
  const code = pc.getByAltText("qr_code");
  // `decode` settles once the image has been loaded and decoded, and rejects for a broken one, so
  // the code is not read from an unfinished picture.
  await code.evaluate((image: HTMLImageElement) => image.decode());
  expect(await readQrCodes(pc)).toEqual([url]);
  // The code takes the place of the content on a PC: no floor may be rendered beside it.
  expect(await pc.locator("[mod-name]").count()).toBe(0);

  const phone = await openPage(url);
  await phone.getByText("今日必抢").waitFor();
});
