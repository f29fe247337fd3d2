/*
 * Measures real pages on phones lying on their side, on folding phones, on a tablet and on a very
 * narrow screen. Most tests open a page, poll until the content they need has been laid out, and
 * then compare bounding boxes with the viewport. Limits that depend on the screen are derived from
 * the shared size, so changing it moves them too. Where an address carries force_no_cbmq=true, the
 * test is about the page itself; the offer to open the app has a test of its own.
 */
import { expect, test } from "vitest";
import { recruitmentHost } from "../../src/shared/settings/merchant.ts";
import { eventually, inTime, openMarketplace, type TestPage } from "../support/index.ts";

const { newPage, openPage } = openMarketplace();

const size = { width: 844, height: 390 };
/**
 * The screen is turned along with the viewport, so that both report the same 844 by 390.
 */
const onItsSide = { device: "android", viewport: size, screen: size } as const;
const campaignUrl = "http://pages.vendaro.com/act/winter";

// Each row holds an address, the banner's selector and the selector of what comes after it.
test.each([
  [`${campaignUrl}?force_no_cbmq=true`, ".hero", "[mod-name=pmod-coupon-strip]"],
  ["https://pages.lumeria.com/wow/act/origin-week", ".pmod-act-slider", ".p-floor-title"],
  [
    "https://pages.lumeria.com/wow/jinkou/act/index",
    ".import-banner",
    ".pmod-category-links, [mod-name=pmod-category-links]",
  ],
  ["http://pages.lumeria.com/wow/act/weekly-market", ".banner", "#navigator"],
  [`https://${recruitmentHost}/cn?lang=zh`, ".recruit-banner", ".recruit-introduction"],
  ["https://detail.lumeria.com/item.htm?id=680412350017", ".gallery", ".price-line"],
])("%s shows more than its banner", async (url, banner, next) => {
  const page = await openPage(url, onItsSide);
  // Polled because the banner may get its height late. Until it has a box the value is undefined,
  // which doesn't pass either.
  await eventually(async () => (await page.locator(banner).boundingBox())?.height).toBeGreaterThan(150);
  // Three quarters of 390 are 292.5 pixels, which leaves at least the last quarter of the screen's
  // height for other things.
  expect((await page.locator(banner).boundingBox())?.height).toBeLessThan(size.height * 0.75);
  // The top edge of the next part has to lie above 390, so at least its beginning shows without
  // scrolling.
  expect((await page.locator(next).first().boundingBox())?.y).toBeLessThan(size.height);
});

test.each([
  [`${campaignUrl}?force_no_cbmq=true`, "[id$=-floorTitle] [role=heading]"],
  ["https://pages.lumeriaglobal.com/z/import/categories", "[id$=-floorTitle] [role=heading]"],
  ["https://pages.lumeria.com/wow/jinkou/act/index", "[id^=pcom-floor-title] > div > div"],
  [`https://${recruitmentHost}/cn?lang=zh`, ".recruit-modes h2"],
])("the titles on %s leave room for what they are about", async (url, title) => {
  const page = await openPage(url, onItsSide);
  await eventually(async () => (await page.locator(title).first().boundingBox())?.height).toBeGreaterThan(10);
  // A tenth of the height is 39 pixels, the most a title may take up on this screen.
  expect((await page.locator(title).first().boundingBox())?.height).toBeLessThan(size.height / 10);
});

test.each([`${campaignUrl}?force_no_cbmq=true`, "https://pages.lumeria.com/wow/jinkou/act/index"])(
  "the titles on %s stand in the middle",
  async (url) => {
    const page = await openPage(url, onItsSide);
    const title = page.locator("[id^=pcom-floor-title]").first();
    await title.waitFor();
    const { x, width } = (await title.boundingBox())!;
    // The middle is at 422; with 0 digits toBeCloseTo allows a difference of less than half a
    // pixel.
    expect(x + width / 2).toBeCloseTo(size.width / 2, 0);
  },
);

test.each([
  [`${campaignUrl}?force_no_cbmq=true`, "[mod-name=pmod-coupon-strip] a"],
  ["https://pages.lumeria.com/wow/act/origin-week", ".goods-row a"],
  ["https://pages.lumeriaglobal.com/z/import/categories", "[id$=-floorTitle] [role=heading]"],
  ["https://www.coinvera.com/", "h1"],
])("%s keeps its text's size, and none of it behind the notch", async (url, content) => {
  const notchPx = 47;
  // The page is created empty and sent to its address below, so that the insets are in place
  // before anything is laid out.
  const page = await newPage(onItsSide);
  const session = await page.context().newCDPSession(page);
  await session.send("Emulation.setSafeAreaInsetsOverride", { insets: { left: notchPx, right: notchPx } });
  await page.goto(url);
  await page.locator(content).first().waitFor();
  // At 100% the browser doesn't enlarge text by itself when the phone is turned.
  expect(await page.evaluate("getComputedStyle(document.body).textSizeAdjust")).toBe("100%");
  expect((await page.locator(content).first().boundingBox())?.x).toBeGreaterThanOrEqual(notchPx);
});

test("the offer to open the app fits on the screen", async () => {
  const page = await openPage(campaignUrl, { ...onItsSide, clock: "running" });
  const popup = page.locator("#CBMQ_manualPopBox");
  await inTime(page, () => popup.count()).toBe(1);
  const { top, bottom } = await popup.evaluate((box) => {
    // Children can stick out of the popup's own box, so the outermost edges of all its elements
    // are taken.
    const edges = [box, ...box.querySelectorAll("*")].map((element) => element.getBoundingClientRect());
    return {
      top: Math.min(...edges.map((edge) => edge.top)),
      bottom: Math.max(...edges.map((edge) => edge.bottom)),
    };
  });
  expect(top).toBeGreaterThanOrEqual(0);
  expect(bottom).toBeLessThanOrEqual(size.height);
});

test.each([
  `${campaignUrl}?force_no_cbmq=true`,
  "https://pages.lumeriaglobal.com/z/import/lmg-vyxa-home/lumeriaimportHomewupr-index",
  "https://pages.lumeriaglobal.com/z/import/categories",
])("%s is laid out anew on a phone that is folded or unfolded", async (url) => {
  const folded = { width: 375, height: 812 };
  const unfolded = { width: 820, height: 1180 };
  // Takes the left edge, the width and the price's inner width of the first nine goods or
  // headings. Rounding hides fractions of a pixel, and an element without a price gives undefined
  // in both layouts.
  const layoutOf = (page: TestPage) =>
    page.locator("#root .goods, #root [role=heading]").evaluateAll((elements) =>
      elements.slice(0, 9).map((element) => {
        const { left, width } = element.getBoundingClientRect();
        return [Math.round(left), Math.round(width), element.querySelector(".price")?.clientWidth];
      }),
    );
  // Each page is opened fresh at its size, so its first layout can serve as the model for the
  // other one after the resize.
  const [small, large] = [
    await openPage(url, { viewport: folded }),
    await openPage(url, { viewport: unfolded }),
  ];
  // More than nine goods make sure that the nine places compared are filled on both pages.
  for (const page of [small, large])
    await eventually(() => page.locator(".goods").count()).toBeGreaterThan(9);
  // Both layouts have to be read before either page is resized, as they are the expected values
  // below.
  const [smallLayout, largeLayout] = [await layoutOf(small), await layoutOf(large)];
  // A missing left edge counts as 0 and so fails the check.
  expect(Math.min(...largeLayout.map(([left = 0]) => left)), "nothing touches the edge").toBeGreaterThan(8);
  await small.setViewportSize(unfolded);
  await large.setViewportSize(folded);
  await eventually(() => layoutOf(small)).toEqual(largeLayout);
  await eventually(() => layoutOf(large)).toEqual(smallLayout);
});

test.each([
  `${campaignUrl}?force_no_cbmq=true`,
  "https://pages.lumeriaglobal.com/z/import/lmg-vyxa-home/lumeriaimportHomewupr-index",
])("%s with long names is no wider than a phone", async (url) => {
  const page = await openPage(url, { device: "android" });
  const titles = "h1, h3, .hero-text p, .category span, .brand p, [role=tab]";
  // Each poll scrolls on by 1500 pixels, so that goods which load on scrolling are included too.
  await eventually(() =>
    page.mouse.wheel(0, 1500).then(() => page.locator(".goods").count()),
  ).toBeGreaterThan(15);
  const widthPx = await page.locator("#root").evaluate((root, names) => {
    // A single word of 25 letters offers no place to break, so a box that can't shrink or cut it
    // makes the page wider.
    for (const name of root.querySelectorAll(names)) name.textContent = "Internationaldelicatessen";
    // The scroll width exceeds the viewport's width as soon as something sticks out on the right.
    return document.documentElement.scrollWidth;
  }, titles);
  expect(widthPx).toBe(page.viewportSize()?.width);
});

test("on a tablet, the import channel's coupons share a row and its categories don't overlap", async () => {
  const page = await openPage("https://pages.lumeria.com/wow/jinkou/act/index", {
    device: "iphone",
    viewport: { width: 820, height: 1180 },
  });
  // Two neighbours are enough to tell whether elements share a row and whether they overlap.
  const boxesOf = (selector: string) =>
    page.locator(selector).evaluateAll((elements) =>
      elements.slice(0, 2).map((element) => {
        const { top, left, right } = element.getBoundingClientRect();
        return { top, left, right };
      }),
    );
  await eventually(() => boxesOf(".coupon")).toHaveLength(2);
  for (const selector of [".coupon", ".category img"]) {
    const [first, second] = await boxesOf(selector);
    // Equal top edges mean the same row. If neither element were there, two undefined values would
    // pass here, but the next check would fail.
    expect(second?.top).toBe(first?.top);
    expect(second?.left).toBeGreaterThan(first?.right ?? 0);
  }
});

test("the import channel's titles grow no further than the page, and are no smaller on a phone's side", async () => {
  const page = await openPage("https://pages.lumeria.com/wow/jinkou/act/index", { device: "desktop" });
  const title = page.getByText("今日到港");
  await title.waitFor();
  const heightPx = (await title.boundingBox())?.height;
  expect(heightPx).toBeLessThan(40);
  await page.setViewportSize(size);
  // The height has to stay exactly the same, which is stricter than being no smaller.
  expect((await title.boundingBox())?.height).toBe(heightPx);
});

test.each([
  ["https://www.civiline.com/", "#platform_access_cnt", /\d/],
  ["https://pages.lumeria.com/wow/act/weekly-market", ".goods-grid small", "已售10万+"],
])("on %s, a number stays on one line, however narrow the phone", async (url, selector, text) => {
  const page = await openPage(url, { device: "android", viewport: { width: 320, height: 568 } });
  // Filtering by text also waits for the number itself, since the element could be there before it
  // is filled in.
  const number = page.locator(selector, { hasText: text }).first();
  await number.waitFor();
  // The element's own box could be a single one even with wrapped text. A range over its contents
  // gives a rectangle for each line, so a number broken in two would count 2.
  const lines = await number.evaluate((element) => {
    const content = document.createRange();
    content.selectNodeContents(element);
    return content.getClientRects().length;
  });
  expect(lines).toBe(1);
});
