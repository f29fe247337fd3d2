/*
 * Opens the activity page and the channel page as a phone browser or an app would, and checks
 * loading, logging, stored data, failures, touch and the calls made to the app. The table `pages`
 * runs the shared tests once for each address, while the later tests deal with what is peculiar to
 * one page. Requests are held, failed or left hanging through the marketplace's faults, and the
 * page's effects are read from its DOM or from the marketplace's records. Much of the work happens
 * some time after an action, so most results are polled with `eventually` or awaited as records.
 */
import { expect, test } from "vitest";
import { AddedDataPages } from "../../../../devserver/services/page-data/api.ts";
import { findDataPage } from "../../../../devserver/services/page-data/data-pages.ts";
import { userAgents } from "../../../support/browser.ts";
import { eventually, openMarketplace, setHidden, touchDrag } from "../../../support/index.ts";
import { beforeTimeouts } from "./support.ts";

const { marketplace, newPage, openPage, waitForRecords } = openMarketplace();

const activityUrl = "https://pages.lumeria.com/wow/act/origin-week";
const channelUrl = "https://pages.lumeria.com/wow/jinkou/act/index";

/**
 * `count` is the number of goods once the page is complete, and `logkey` is the path at which
 * their exposures and clicks are recorded.
 */
const pages = [
  { url: activityUrl, goods: ".goods-row a", count: 28, logkey: "/activity.goods" },
  { url: `${channelUrl}?zvh_ssr=off`, goods: ".goods", count: 25, logkey: "/campaign.pairs" },
];

/**
 * Reads the records afresh at each call, so that `eventually` can poll it while entries are still
 * arriving.
 */
const kindsAt = (path: string) =>
  marketplace.records.find({ path }).flatMap(({ entries }) => entries.map(({ gmkey }) => gmkey));

test.each(pages)(
  "$url fills up, logs the visit, and opens again without its data",
  async ({ url, goods, count, logkey }) => {
    // The held banners keep the page from finishing its load, which leaves it on its first screen:
    // at most 8 cards now, and the full count after the release. For the same reason the page is
    // opened with "commit", not with a wait for the load.
    const finishLoading = marketplace.faults.hold("/banners/");
    const page = await openPage(url, { device: "android", waitUntil: "commit" });
    const cards = page.locator(goods);
    await cards.first().waitFor();
    expect(await cards.count()).toBeLessThanOrEqual(8);
    finishLoading();
    await eventually(() => cards.count()).toBe(count);

    await cards.first().scrollIntoViewIfNeeded();
    await eventually(() => kindsAt(logkey)).toContain("EXP");
    // Keeps the tapped link from leaving the page, so its click can be logged and the page
    // reloaded below. The listener is on the window and so runs after handlers on the link itself.
    await page.evaluate(() => addEventListener("click", (event) => event.preventDefault()));
    await cards.first().click();
    await eventually(() => kindsAt(logkey)).toContain("CLK");
    await waitForRecords({ path: "/m.gif" });
    await waitForRecords({ path: "/hippalon.perf.fs" });

    // From now on these requests get no answer at all, not even an error, so the cards after the
    // reload can't come from a fresh response.
    marketplace.faults.set("h5api", { silent: "hang" });
    marketplace.faults.set("jumbrel.orvqcdn.com", { silent: "hang" });
    await page.reload();
    await cards.first().waitFor();
    expect(page.errors).toEqual([]);
  },
);

test.each(pages)(
  "fresh data leaves whoever has scrolled the stored $url in place",
  async ({ url, goods }) => {
    const page = await openPage(url, { device: "android" });
    await page.locator(goods).first().waitFor();
    // The first visit was served normally. Holding the fresh data only for the reload gives time
    // to scroll the stored goods before it arrives.
    const release = marketplace.faults.hold("pagerecommendservice");
    await page.reload();
    await page.locator(goods).first().waitFor();
    // Returns the position really reached, since the browser limits it to the page's height and a
    // short stored page may stop before 400. More than 50 is required, or staying in place would
    // prove little.
    const scrolled = await page.evaluate(() => {
      scrollTo(0, 400);
      return scrollY;
    });
    expect(scrolled).toBeGreaterThan(50);
    release();
    // The growth of the document shows that the fresh data is in; checking the position earlier
    // would pass without testing anything.
    await eventually(() => page.evaluate(() => document.documentElement.scrollHeight)).toBeGreaterThan(4000);
    // A precision of 0 allows a difference of less than half a pixel.
    expect(await page.evaluate(() => scrollY)).toBeCloseTo(scrolled, 0);
  },
);

test.each(pages)(
  "$url is made of its fallback documents while the gateway is down",
  async ({ url, goods, count }) => {
    // Set before the only visit, so no data from an earlier one can help. The count must still
    // equal that of a page served normally.
    marketplace.faults.set("h5api", { response: { status: 500 } });
    const page = await openPage(url, { device: "android" });
    await eventually(() => page.locator(goods).count()).toBe(count);
    expect(page.errors).toEqual([]);
  },
);

// All files of a row fail together, and each row is a separate visit.
test.each([
  [activityUrl, ["pmod-act-", "pmod-mosaiko-rightnav"]],
  [activityUrl, ["pmod-core-render"]],
  [`${channelUrl}?zvh_ssr=off`, ["g.orvqcdn.com"]],
  [`${channelUrl}?zvh_ssr=off`, ["h5api", "jumbrel.orvqcdn.com"]],
])("%s shows a notice at once without %s", async (url, files) => {
  for (const where of files) marketplace.faults.set(where, { response: { status: 500, body: "" } });
  const page = await openPage(url, { device: "android", clock: "paused" });
  // The notice has to come from the failed request itself, because the paused clock moves only 5
  // ms with each poll.
  await beforeTimeouts(page, () => page.getByRole("alert").count()).toBe(1);
  // Beside the page's bars, and with no empty screen below it.
  expect(await page.evaluate(() => document.documentElement.scrollHeight / innerHeight)).toBeLessThan(1.2);
});

test("the activity page's swiper follows a finger and loops; images and floors come as the visitor goes", async () => {
  const page = await openPage(activityUrl, { device: "android", clock: "running" });
  const slider = page.locator(".pmod-act-slider");
  await eventually(() => page.locator(".goods-row").count()).toBe(14);
  await page.clock.pauseAt(60_000);
  // Only the current dot has a class, so any non-empty `className` marks it.
  const currentDot = () =>
    slider.locator(".dots").evaluate(({ children }) => [...children].findIndex((dot) => dot.className));
  const first = await currentDot();
  for (const steps of [1, 2, 3]) {
    await touchDrag(slider, { x: -150 });
    // Each drag to the left goes one slide on, and the remainder takes the last of three back to
    // the first: starting from 1, the dots are 2, 0 and 1.
    expect(await currentDot()).toBe((first + steps) % 3);
  }
  await page.clock.resume();
  await touchDrag(slider, { y: -100 });
  await eventually(() => page.evaluate(() => scrollY)).toBeGreaterThan(0);

  // Counted from zero, this is the 21st image, far enough down to keep its inline placeholder
  // until the floor's button is pressed.
  const image = page.locator(".goods-row img").nth(20);
  expect(await image.getAttribute("src")).toMatch(/^data:/);
  await page.getByRole("button", { name: "湖海果园" }).click();
  await eventually(() => image.getAttribute("src")).toContain("/goods/");
});

test("a floor of the activity page that has nothing to show has no button", async () => {
  const { host, pathname: path } = new URL(activityUrl);
  // Looked up before the replacement is added under the same address, so that `describe` below
  // starts from the original page and not from itself.
  const page = findDataPage(marketplace, activityUrl);
  marketplace.state(AddedDataPages).add({
    host,
    path,
    async describe(device) {
      // The copy keeps the emptied floors out of the object that the original page returned.
      const document = structuredClone((await page?.describe(device)) ?? {});
      // One on the first screen, and one that comes later.
      for (const position of [2, 4]) document.data![String(document.modules?.[position]?.uuid)] = {};
      return document;
    },
  });
  const visit = await openPage(activityUrl, { device: "android" });
  // Normally there are 14 rows; with two floors emptied 4 remain, and the navigation must offer no
  // button for the missing ones.
  await eventually(() => visit.locator(".goods-row").count()).toBe(4);
  await eventually(() => visit.locator("nav button").allTextContents()).toEqual(["田间山货", "活动说明"]);
});

test("in a browser the channel's header has no back button; its menu, sharing and pulling down work", async () => {
  const page = await openPage(channelUrl, { device: "android" });
  // Without this wait the next check could pass merely because the header's code had not been
  // requested yet.
  await eventually(() => page.requestedUrls.join()).toContain("import-top-navigation");
  expect(await page.locator('#gobackBtn:visible, [id="BZQ.Meta.Nav.HideNavBar"]').count()).toBe(0);

  await page.getByLabel("更多").click();
  await page.getByRole("button", { name: "分享" }).click();
  await page.getByText("进口好物：买进口，上Lumeria Global！").waitFor();
  await page.getByRole("button", { name: "关闭" }).click();
  await page.evaluate(() => scrollTo(0, 200));
  await page.locator(".has-background").waitFor();
  expect(await page.locator(".more-wrapper").isVisible()).toBe(false);

  await page.evaluate(() => scrollTo(0, 0));
  // The wait for the load starts together with the drag; started afterwards, it could miss the
  // reload that pulling down causes.
  await Promise.all([page.waitForEvent("load"), touchDrag(page.locator(".import-banner"), { y: 200 })]);
});

test.each([
  ["the app", ""],
  [
    "an old app, which knows no call",
    `__breezel__ = { send: (plugin, method, json, onDone) => onDone(false, { ret: ["HY_NO_HANDLER"] }) }`,
  ],
])("in %s the channel's header takes the place of the title bar", async (_, before) => {
  // A page that hasn't navigated yet is needed, since an init script only affects documents loaded
  // after it is added.
  const page = await newPage({ device: "android", app: "app" });
  await page.addInitScript(before);
  // Gives the history an entry for the header's back button to return to at the end.
  await page.goto(activityUrl);
  await page.goto(channelUrl);
  await page.locator(".goods").first().waitFor();
  const request = page.locator('[id="BZQ.Meta.Nav.HideNavBar"]');
  await eventually(() => request.getAttribute("value")).toBe("true");
  await eventually(() => page.evaluate(() => !!window.onscroll)).toBe(true);
  await page.getByLabel("返回").click();
  await page.waitForURL(activityUrl);
});

test("the mall's app on an iPhone hides its title bar and gets a black status bar", async () => {
  const userAgent = `${userAgents.iphone} OrvqApp(LMR/9.0.0) Breezel/8.5.0`;
  const page = await openPage(channelUrl, { device: "iphone", userAgent, clock: "running" });
  await waitForRecords({ path: /hideTitle/ });
  await waitForRecords({ path: /setTitle/ });
  // Skips two seconds of the page's timers instead of waiting for them before the status bar's
  // call is read.
  await page.clock.fastForward(2000);
  const [call] = await waitForRecords({ path: /setStatusBarStyle/ });
  expect(call!.body).toContain('"style":"black"');

  // The page watches its visibility once the app's operations are there.
  await page.evaluate(
    "new Promise((done) => require(['@orvq/mui-hybrid/index'], (Orvq) => Orvq.ready(() => done())))",
  );
  // Hiding the page and showing it again must make it set the status bar once more, hence the wait
  // for 2 records.
  await setHidden(page);
  await setHidden(page, false);
  await waitForRecords({ path: /setStatusBarStyle/ }, 2);
});
