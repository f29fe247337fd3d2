import { test } from "vitest";
import { channelPages, urlOf } from "../../pages/channel-cross-border/channel.ts";
import { eventually, openMarketplace, type TestPage } from "../support/index.ts";

const { marketplace, openPage } = openMarketplace();

const campaignUrl = "https://pages.vendaro.com/act/winter?force_no_cbmq=true";
const importChannelUrl = "https://pages.lumeria.com/wow/jinkou/act/index";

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
  const position = count - 3;
  await eventually(() => cards.count()).toBe(count);
  await cards.nth(position).evaluate((card) => card.scrollIntoView({ block: "center" }));
  const before = await topOf(page, goods, position);
  await page.goto("https://www.lumeria.com/robots.txt");
  await page.goBack({ waitUntil: "commit" });
  await eventually(() => cards.count()).toBe(count);
  await eventually(() => topOf(page, goods, position)).toBe(before);
});

test("back to an item, and the visitor is where they were in its description, which loads in view", async () => {
  const page = await openPage("https://detail.lumeria.com/item.htm?id=680412350017", { device: "android" });
  const image = "#desc img";
  await page.locator("#desc").evaluate((description) => description.scrollIntoView());
  await page.locator(image).nth(5).scrollIntoViewIfNeeded();
  const before = await topOf(page, image, 5);
  await page.goto("https://detail.lumeria.com/robots.txt");
  await page.goBack({ waitUntil: "commit" });
  await eventually(() => page.locator(image).count()).toBeGreaterThan(5);
  await eventually(() => topOf(page, image, 5)).toBe(before);
});

test.each([`${campaignUrl}&zvh_ssr=off`, `${importChannelUrl}?zvh_ssr=off`])(
  "on %s a floor whose code comes late doesn't move what the visitor reads",
  async (url) => {
    const release = marketplace.faults.hold("pmod-category-links");
    const page = await openPage(url, { device: "android", waitUntil: "commit" });
    // Safari doesn't keep what is on the screen in place by itself.
    await page.addStyleTag({ content: "* { overflow-anchor: none !important }" });
    const reading = "[mod-name=pmod-goods-pairs]";
    await page.locator(".goods").first().waitFor();
    // The rest comes with the load event, which the late file holds up, or with the visitor's first scroll.
    await page.evaluate(() => scrollTo(0, 50));
    await eventually(() => page.locator(".goods").count()).toBeGreaterThan(12);
    await page
      .locator(reading)
      .first()
      .evaluate((floor) => floor.scrollIntoView());
    const before = await topOf(page, reading);
    release();
    await page.locator("[mod-name=pmod-category-links] a").first().waitFor({ state: "attached" });
    await eventually(() => topOf(page, reading)).toBe(before);
  },
);
