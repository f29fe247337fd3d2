/*
 * Checks that visitors who leave a page and step back find it as they left it, and that late
 * content doesn't push away what they read. The usual path is to open a page, scroll or choose
 * something, go to a robots.txt and step back. An element's distance from the top of the viewport,
 * taken before leaving, is then the measure. After the return this is polled, since the page may
 * still be loading and moving.
 */
import { expect, test } from "vitest";
import { channelPages, urlOf } from "../../pages/channel-cross-border/channel.ts";
import { alliancePagePath, serviceMarketHost } from "../../src/shared/settings/merchant.ts";
import { eventually, openMarketplace, type TestPage } from "../support/index.ts";

const { marketplace, openPage } = openMarketplace();

const campaignUrl = "https://pages.vendaro.com/act/winter?force_no_cbmq=true";
const importChannelUrl = "https://pages.lumeria.com/wow/jinkou/act/index";

/**
 * Measured from the viewport, not the document: equal values mean the same place on the screen,
 * even if the page's height has changed. Rounding drops differences of a fraction of a pixel.
 */
const topOf = (page: TestPage, selector: string, position = 0) =>
  page
    .locator(selector)
    .nth(position)
    .evaluate((element) => Math.round(element.getBoundingClientRect().top));

test.each([
  { url: campaignUrl, goods: ".goods", count: 55 },
  { url: `${campaignUrl}&zvh_ssr=off`, goods: ".goods", count: 55 },
  { url: urlOf(channelPages.home), goods: ".goods", count: 20 },
  { url: "https://pages.lumeria.com/wow/act/origin-week", goods: ".goods-row a", count: 28 },
  { url: `${importChannelUrl}?zvh_ssr=off`, goods: ".goods", count: 25 },
])("back to $url, and the visitor is where they were", async ({ url, goods, count }) => {
  const page = await openPage(url, { device: "android" });
  const cards = page.locator(goods);
  // The third card from the end: of 55 goods it has index 52. It is there only once nearly all the
  // goods have come back.
  const position = count - 3;
  // Goods that arrive after the measurement could move the card, so the full count comes first.
  await eventually(() => cards.count()).toBe(count);
  await cards.nth(position).evaluate((card) => card.scrollIntoView({ block: "center" }));
  const before = await topOf(page, goods, position);
  await page.goto("https://www.lumeria.com/robots.txt");
  // Returns as soon as the navigation is committed; the polls below wait for the rest.
  await page.goBack({ waitUntil: "commit" });
  await eventually(() => cards.count()).toBe(count);
  await eventually(() => topOf(page, goods, position)).toBe(before);
});

test("the place is kept without the URL's secrets", async () => {
  const page = await openPage(`${importChannelUrl}?token=s3cretvalue`, { device: "android" });
  const stored = () => page.evaluate(() => JSON.stringify(sessionStorage));
  // Something must have been stored first, or the check for the secret would pass on empty
  // storage.
  await eventually(stored).toContain("visitorPlace");
  expect(await stored()).not.toContain("s3cretvalue");
});

test.each([
  {
    name: "whose tab is open",
    url: urlOf(channelPages.home),
    open: "鲜果",
    opened: "[aria-selected=true]:text('鲜果')",
  },
  {
    name: "whose drawer starts closed",
    url: urlOf(channelPages.discover),
    open: "展开",
    opened: "[aria-expanded=true]",
    afterwards: "[aria-expanded=false]",
  },
])("back to the channel, $name, and what the visitor read is where it was", async (visit) => {
  // The tab is expected to be open again, so `afterwards` falls back to `opened`. The drawer is
  // expected closed, yet its cards must lie where they were.
  const { url, open, opened, afterwards = opened } = visit;
  // So low that what they read isn't there without being asked for.
  const page = await openPage(url, { device: "android", viewport: { width: 390, height: 300 } });
  // One step serves both rows: the drawer's button is found by its label, the tab by its role.
  await page
    .getByLabel(open)
    .or(page.getByRole("tab", { name: open }))
    .click();
  await page.locator(opened).waitFor();
  const cards = page.locator("[role=tabpanel] .goods, #drawer-container .goods");
  const card = cards.nth(8);
  // Each try scrolls the last card into view, which brings more of them, until the one with index
  // 8 exists.
  await eventually(async () => {
    await cards.last().scrollIntoViewIfNeeded();
    return cards.count();
  }).toBeGreaterThan(8);
  await card.evaluate((element) => element.scrollIntoView({ block: "center" }));
  const top = () => card.evaluate((element) => Math.round(element.getBoundingClientRect().top));
  const before = await top();
  await page.goto("https://www.lumeria.com/robots.txt");
  await page.goBack({ waitUntil: "commit" });
  await page.locator(afterwards).waitFor();
  await eventually(top).toBe(before);
});

test.each([
  { url: "https://detail.lumeria.com/item.htm?id=680412350017", part: "#desc", piece: "#desc img" },
  { url: "https://www.lumeria.com/", part: "#floor-gifts", piece: "#floor-gifts .goods-grid a" },
] as const)(
  "back to $url, and the visitor is where they were in $part, which loads in view",
  async (place) => {
    const { url, part, piece } = place;
    const page = await openPage(url, { device: part === "#desc" ? "android" : "desktop" });
    // The part loads its content only when in view, so it has to be scrolled to before its pieces
    // can be found.
    await page.locator(part).evaluate((element) => element.scrollIntoView());
    await page.locator(piece).nth(5).scrollIntoViewIfNeeded();
    const before = await topOf(page, piece, 5);
    await page.goto("https://detail.lumeria.com/robots.txt");
    await page.goBack({ waitUntil: "commit" });
    await eventually(() => page.locator(piece).count()).toBeGreaterThan(5);
    await eventually(() => topOf(page, piece, 5)).toBe(before);

    // Browsers without scroll anchoring leave it to the page.
    await page.evaluate(() => {
      // With anchoring off, the 100 pixels inserted at the top would move the piece down by 100
      // unless the page scrolls to make up for it.
      document.documentElement.style.setProperty("overflow-anchor", "none");
      document.body.insertAdjacentHTML("afterbegin", '<div style="height: 100px"></div>');
    });
    await eventually(() => topOf(page, piece, 5)).toBe(before);
  },
);

// `chosen` proves that the choice took effect before the visitor leaves. `afterwards` is given
// only where the page starts anew, as with the first tab; the list of demands must come back on
// page 2.
test.each<{ url: string; choose(page: TestPage): Promise<unknown>; chosen: string; afterwards?: string }>([
  {
    url: `https://${serviceMarketHost}${alliancePagePath}`,
    async choose(page) {
      await page.getByRole("button", { name: "关于我们" }).hover();
      await page.getByText("媒体矩阵").click();
    },
    chosen: "h1:text('媒体矩阵')",
    afterwards: ".alliance-banner",
  },
  {
    url: "https://page.chimeo.com/wow/chimeo/default/mobilev2-home",
    choose: (page) => page.getByRole("tab").nth(1).click(),
    chosen: "[role=tab]:nth-child(2)[aria-selected=true]",
    afterwards: "[role=tab]:first-child[aria-selected=true]",
  },
  {
    url: "https://fuwu.vendaro.com/demands",
    // Exact, because page numbers such as 12 contain a 2 as well.
    choose: (page) => page.locator("#pages").getByText("2", { exact: true }).click(),
    chosen: "#pages .active a:text-is('2')",
  },
])(
  "back to $url, which opens what the visitor chose, or starts anew",
  async ({ url, choose, chosen, afterwards = chosen }) => {
    const page = await openPage(url, { device: "desktop" });
    await choose(page);
    await page.locator(chosen).waitFor();
    await page.goto("https://www.lumeria.com/robots.txt");
    await page.goBack({ waitUntil: "commit" });
    await page.locator(afterwards).waitFor();
  },
);

test("a channel tab that no longer exists gives way to the first one", async () => {
  const page = await openPage(urlOf(channelPages.home), { device: "android" });
  // Writes a tab that the page doesn't have into the current history entry, which the step back
  // then returns to.
  await page.evaluate((state) => history.replaceState(state, ""), { channelTab: "gone" });
  await page.goto("https://www.lumeria.com/robots.txt");
  await page.goBack({ waitUntil: "commit" });
  await page.locator("[role=tab][aria-selected=true]").first().waitFor();
});

test.each([`${campaignUrl}&zvh_ssr=off`, `${importChannelUrl}?zvh_ssr=off`])(
  "on %s a floor whose code comes late doesn't move what the visitor reads",
  async (url) => {
    const release = marketplace.faults.hold("pmod-category-links");
    // The held file delays the load event, so waiting for that here would never end before
    // `release`.
    const page = await openPage(url, { device: "android", waitUntil: "commit" });
    // Safari doesn't keep what is on the screen in place by itself.
    await page.addStyleTag({ content: "* { overflow-anchor: none !important }" });
    const reading = "[mod-name=pmod-goods-pairs]";
    await page.locator(".goods").first().waitFor();
    // The rest comes with the load event, which the late file holds up, or with the visitor's first scroll.
    await page.evaluate(() => scrollTo(0, 50));
    // More than 12 goods show that the rest has arrived; otherwise its arrival could move the
    // floor after it was measured.
    await eventually(() => page.locator(".goods").count()).toBeGreaterThan(12);
    await page
      .locator(reading)
      .first()
      .evaluate((floor) => floor.scrollIntoView());
    const before = await topOf(page, reading);
    release();
    // The late floor must be in the document before the comparison, or the position would match
    // simply because nothing had happened yet. It needn't be visible.
    await page.locator("[mod-name=pmod-category-links] a").first().waitFor({ state: "attached" });
    await eventually(() => topOf(page, reading)).toBe(before);
  },
);
