/*
 * Drives the campaign page in a browser and checks what a visitor gets from it: floors in order,
 * requests, layout, log records and recovery from failures. The tests set faults on the shared
 * `marketplace` before the page asks for the host concerned, and lift them midway where recovery
 * is the point. `floors` reduces the page to a list of names that is compared with `firstScreen`,
 * and log records are polled because they arrive some time after the action that causes them.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { screenDocument } from "../../../devserver/services/page-data/documents.ts";
import { scriptFile } from "../../../devserver/services/page-data/script-file.ts";
import { heroImageUrl } from "../../../pages/channel-marketplace/first-screen.ts";
import { marketplacePagesMonitoringId } from "../../../src/shared/settings/monitoring.ts";
import { pageDataFallbackHost } from "../../../src/shared/settings/page-data.ts";
import { eventually, openMarketplace, type PageOptions } from "../../support/index.ts";

const { marketplace, newPage, openPage, waitForRecords } = openMarketplace();
const url = "http://pages.vendaro.com/act/winter";

/**
 * Returns only once the title of the goods pairs is visible, so callers can read the first screen
 * without polling.
 */
async function openFirstScreen(options?: PageOptions) {
  const page = await openPage(url, options);
  await page.getByText("今日必抢").waitFor();
  return page;
}

/**
 * Each attempt turns the wheel by another 1500 px before it counts, so the page keeps moving while
 * further floors load. One turn wouldn't reach the end of a page that grows.
 */
function scrollToEnd(page: Page) {
  return eventually(() => page.mouse.wheel(0, 1500).then(() => page.getByText("活动说明").count())).toBe(1);
}

/** The modules on the page, from top to bottom; a floor's title goes before its module. */
const floors = (page: Page) =>
  page
    .locator(".mui-mosaiko-module")
    .evaluateAll((containers) =>
      containers.map((container) => container.getAttribute("mod-name") ?? container.textContent),
    );

/**
 * The entry that is no module name is a floor's title: its container has no `mod-name`, so
 * `floors` falls back to the text, with title and subtitle run together.
 */
const firstScreen = [
  "pmod-hero-picture",
  "pmod-notice",
  "pmod-coupon-strip",
  "pmod-category-links",
  "pmod-countdown-text",
  "今日必抢每天十点上新",
  "pmod-goods-pairs",
];

test("shows the first screen; titles and the long list follow while scrolling", async () => {
  const page = await openFirstScreen();
  // Only the start is compared, as later floors may already have been added.
  expect((await floors(page)).slice(0, firstScreen.length)).toEqual(firstScreen);

  await scrollToEnd(page);
  const all = await floors(page);
  // The entry just before the list must be its title. Without the list, `indexOf` gives -1, the
  // lookup gives undefined, and the match fails.
  expect(all[all.indexOf("pmod-goods-list") - 1]).toMatch(/^年货长单/);
  expect(await page.locator("[mod-name=pmod-goods-list] .goods").count()).toBe(14);
  // `scrollHeight - scrollY` is the document's lower edge as seen from the viewport's top. With a
  // height of 5000, scrolled by 4200, and rules that end at 700, 100 px are left below them.
  const roomBelowRulesPx = await page
    .locator(".rules ol")
    .evaluate(
      (rules) => document.documentElement.scrollHeight - scrollY - rules.getBoundingClientRect().bottom,
    );
  const appButtonTopPx = 84;
  expect(roomBelowRulesPx).toBeGreaterThan(appButtonTopPx);
  expect(page.errors).toEqual([]);
});

test("while the data is on its way, fetches all that the first screen needs", async () => {
  const release = marketplace.faults.hold("pagerecommendservice");
  // Waiting for `load` could take as long as the held data. The paused clock keeps the page's own
  // timeouts from running out in the meantime.
  const page = await openPage(`${url}?zvh_ssr=off`, { waitUntil: "commit", clock: "paused" });
  for (const part of [heroImageUrl, "pmod-goods-pairs"]) {
    await eventually(() => page.requestedUrls).toContainEqual(expect.stringContaining(part));
  }
  // With the CDN hanging from here on, any further file would keep the page blank.
  await eventually(() => page.evaluate("!!rozadere.require('@orvq/pmod-goods-pairs/index')")).toBe(true);
  marketplace.faults.set("g.orvqcdn.com/@orvq", { silent: "hang" });
  // Released only after the CDN hangs; the other way round, a file asked for late could still slip
  // through.
  release();
  await page.getByText("今日必抢").waitFor();
});

test("on a wide screen all coupons fit, and the page has an outline for screen readers", async () => {
  const page = await openFirstScreen({ device: "desktop" });
  const overflows = await page
    .locator(".coupons, .coupon")
    .evaluateAll((boxes) => boxes.map((box) => box.scrollWidth - box.clientWidth));
  // One zero for each strip and coupon, so a missing box fails as well as one whose content is
  // wider than itself.
  expect(overflows).toEqual([0, 0, 0, 0, 0, 0]);

  await scrollToEnd(page);
  const outline = await page.getByRole("main").ariaSnapshot();
  const levels = [...outline.matchAll(/\[level=(\d)\]/g)].map(([, level]) => Number(level));
  expect(levels[0]).toBe(1);
  // Collects headings that skip a level. In 1, 2, 4 the 4 is caught, since it exceeds 2 + 1; going
  // back up, as in 1, 2, 3, 2, is fine. The first heading is compared with 0.
  expect(levels.filter((level, index) => level > (levels[index - 1] ?? 0) + 1)).toEqual([]);
  // White is the one colour with a contrast of 4.5 to spare on the campaign's background.
  expect(
    await page
      .locator(".rules li")
      .first()
      .evaluate((line) => getComputedStyle(line).color),
  ).toBe("rgb(255, 255, 255)");
});

test("a phone that is held sideways while the page loads gets a phone's page, also for when it is turned back", async () => {
  const page = await openPage(url, { device: "iphone", viewport: { width: 844, height: 390 } });
  const goods = page.locator("[mod-name=pmod-goods-pairs] .goods");
  // The third card has to be there, because the tops of three cards are compared below.
  await goods.nth(2).waitFor();
  await page.setViewportSize({ width: 390, height: 844 });
  const requests = page.requestedUrls.filter((one) => one.includes("recommendservice"));
  // Lists the data requests that don't mention a phone, so that a failure shows their URLs.
  expect(requests.filter((one) => !one.includes("phone"))).toEqual([]);
  const tops = await goods.evaluateAll((cards) =>
    cards.slice(0, 3).map((card) => card.getBoundingClientRect().top),
  );
  // Two cards share a row and the third starts the next one, which is the phone's layout.
  expect(tops[0]).toBe(tops[1]);
  expect(tops[2]).toBeGreaterThan(tops[1] ?? 0);
});

/**
 * Reads the records anew at each call, which is what makes it usable inside `eventually`.
 */
const logged = (path: string) => marketplace.records.entries({ path });

test("the collectors hear of the visit, of what was seen, and where a click was", async () => {
  const page = await openFirstScreen();
  // Beacons arrive in any order.
  await eventually(() => logged("/hippalon.module.exp").length).toBeGreaterThan(4);
  await eventually(() => logged("/hippalon.module.exp").map(({ spm }) => spm)).toContain(
    "a2e0b.27188844.345601",
  );
  // An array pattern also fixes the length: a second page view would fail here.
  await eventually(() => logged("/m.gif")).toMatchObject([
    { "spm-cnt": "a2e0b.27188844.0.0", pageName: "Page_WinterFood" },
  ]);
  await waitForRecords({ path: "/hippalon.perf.fs" });
  await eventually(() =>
    JSON.stringify(marketplace.records.find({ path: "/api/v1/jssdk/upload" })),
  ).toContain(marketplacePagesMonitoringId);

  // Listening starts before the click, or the new page could open unnoticed.
  const opened = page.context().waitForEvent("page");
  await page.locator(".goods").nth(1).click();
  // Positions count from 1, so the second card, `nth(1)`, is `d2` here and `pos` "2" in the
  // click's record.
  expect((await opened).url()).toContain("spm=a2e0b.27188844.345606.d2");
  await eventually(() => logged("/campaign.pairs").filter(({ gmkey }) => gmkey === "CLK")).toMatchObject([
    { pos: "2", spm: expect.stringMatching(/^a2e0b\.27188844\./) },
  ]);
});

test("a page whose `load` event an app's link has taken is monitored", async () => {
  const page = await newPage();
  // Registered before the page's scripts and for the capture phase, this listener comes first and
  // keeps later `load` listeners on the window from running.
  await page.addInitScript("addEventListener('load', (event) => event.stopImmediatePropagation(), true)");
  await page.goto(url);
  await eventually(() => page.requestedUrls.join()).toContain("vigilo");
});

test("a page that a lost connection has left without data comes once the connection is back", async () => {
  // Both hosts have to fail, since the fallback can supply the page data by itself.
  for (const host of ["pagerecommendservice", pageDataFallbackHost])
    marketplace.faults.set(host, { silent: "drop" });
  const page = await openPage(`${url}?zvh_ssr=off`);
  await page.getByText("服务竟然出错了").waitFor();
  // Cleared before the event, or the attempt that the event sets off would fail like the first.
  marketplace.faults.clear();
  await page.evaluate(() => window.dispatchEvent(new Event("online")));
  await page.getByText("今日必抢").waitFor();
});

test("a module that throws and one that nobody publishes cost the page only themselves", async () => {
  const document = await screenDocument({ device: "phone", excludes: [] });
  const [hero, notice, ...others] = document?.modules ?? [];
  const hourMs = 3_600_000;
  // 25.5 hours from now shows as 01 hours past a full day. Reckoned from the `serverTime` below,
  // which is 5 hours old, 30.5 hours would be left and the timer would start with 06.
  const countdown = { text: "", afterwards: "", endsAt: Date.now() + 25.5 * hourMs };
  const countdownId = others.find(({ fullName }) => fullName.endsWith("countdown-text"))?.uuid;
  // A copy of the hero under its own id, with a name for which there is no code.
  const unknown = { ...hero, uuid: "x", moduleId: "x", fullName: "@orvq/pmod-unknown" };
  marketplace.faults.set("pagerecommendservice", { silent: "drop" });
  // The fallback's file calls a function whose name holds the page's address in base64, in its
  // https form, and the device. The name must match for the page to receive the data.
  marketplace.faults.set(pageDataFallbackHost, {
    response: scriptFile(`callback_${btoa(url.replace("http", "https"))}_device_phone`, {
      ...document,
      hasMoreModules: "false",
      modules: [hero, unknown, notice, ...others],
      data: {
        ...document?.data,
        [String(notice?.uuid)]: { items: null },
        [String(countdownId)]: { countdown },
      },
      sysInfo: { serverTime: Date.now() - 5 * hourMs },
    }),
  });

  const page = await openFirstScreen();
  // The whole list is compared: the unknown module leaves no container, and the notice keeps its
  // own.
  expect(await floors(page)).toEqual(firstScreen);
  expect(await page.locator("[mod-name=pmod-notice]").textContent()).toBe("");
  expect(await page.locator("[mod-name=pmod-coupon-strip]").textContent()).toContain("满99元可用");
  expect(await page.getByRole("timer").textContent(), "by the visitor's clock: the file is old").toMatch(
    /^01/,
  );
  // `items: null` makes the notice throw, and that must stay the only error.
  await eventually(() => page.errors).toHaveLength(1);
});
