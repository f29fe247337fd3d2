/*
 * Opens the merchant recruitment home under several addresses, languages and hosts, and checks
 * what it shows when styles, scripts, modules or data are late, broken or absent. Faults are set
 * on the shared marketplace before the page is opened, since they have to meet its first requests.
 * Tests with data of their own open the address that serveHome returns, the others use the regular
 * site. Where time matters, the page runs on a clock that the test can push forward.
 */
import { expect, test } from "vitest";
import { pagePlatformPreHost, pageUrlCodeMap } from "../../../src/shared/settings/merchant.ts";
import type { TestPage } from "../../support/browser.ts";
import { eventually, inTime, openMarketplace, touchDrag } from "../../support/index.ts";
import { currentDot, markup, openedBy, recruitmentSite, scriptUrl, serveHome } from "./support.ts";

const { marketplace, newPage, openPage } = openMarketplace();

const casesApi = "gatx.lmg.seller.core.portal.first.list";
const pagesPath = "/wow/z/import/hippalon-no-head";
/** Without the clones at the ends of a loop. */
const slide = ".item:not([cloned])";
const textsOf = (page: TestPage, selector: string) => page.locator(selector).allTextContents();

/**
 * The footer is awaited first, so that the list isn't read half built. The name comes from the
 * second class, so the order of classes matters: "recruit-section recruit-modes" gives "modes".
 */
async function sectionsOf(page: TestPage) {
  await page.locator(".recruit-footer").waitFor();
  const sections = page.locator(".recruit-section");
  return sections.evaluateAll((all) => all.map(({ classList }) => classList[1]?.replace("recruit-", "")));
}

test("the built-in configuration fills all six sections", async () => {
  const page = await openPage(`${recruitmentSite}/?lang=zh`);
  expect(await sectionsOf(page)).toEqual(["introduction", "modes", "steps", "chooser", "cases", "knowledge"]);
  expect(await textsOf(page, "h1")).toEqual(["海外品牌进入中国的第一站"]);
  // A browser that breaks Chinese does so within words.
  const lines = await page.locator("h1").evaluate((heading) => {
    // A range over text yields one rectangle for each line it covers, so a count of 1 means that
    // the heading did not wrap.
    const text = document.createRange();
    text.selectNodeContents(heading);
    return text.getClientRects().length;
  });
  expect(lines).toBe(1);
  expect(page.logs).toContain("使用内置配置");
});

test("what needs a late style sheet holds up nothing else, and follows whole", async () => {
  const page = await newPage({ clock: "running" });
  const release = marketplace.faults.hold("widgets.css");
  // Waiting for the load event would block here, since the held style sheet delays it. With
  // "commit" the test goes on as soon as the response has begun.
  await page.goto(`${recruitmentSite}/?lang=zh`, { waitUntil: "commit" });
  await inTime(page, () => page.locator(".recruit-footer").count()).toBe(1);
  // Twelve seconds on the page's clock pass with the style sheet still held. After its release all
  // six sections have to be there, so a long wait must not make the page give one up for good.
  await page.clock.runFor(12_000);
  release();
  await eventually(() => sectionsOf(page)).toHaveLength(6);
});

test.each([{ silent: "hang" }, { response: { status: 503 } }] as const)(
  "without any style sheet, all sections are there to read: %o",
  async (fault) => {
    const page = await newPage({ clock: "running" });
    marketplace.faults.set(".css", fault);
    await page.goto(`${recruitmentSite}/?lang=zh`, { waitUntil: "commit" });
    await inTime(page, () => page.locator(".recruit-section").count()).toBe(6);
  },
);

test("the site shows whose it is before any of its code has come", async () => {
  const page = await newPage();
  marketplace.faults.hold(".js");
  await page.goto(`${recruitmentSite}/?lang=zh`, { waitUntil: "commit" });
  // Until something is painted this is undefined, which fails the comparison and makes it try
  // again. The time counts from the start of the navigation.
  const paintedAt = () =>
    page.evaluate(() => performance.getEntriesByName("first-contentful-paint")[0]?.startTime);
  // After 17 s it says that it can't be shown.
  await eventually(paintedAt).toBeLessThan(15_000);
});

test("without the home module, nothing is left of what stood there before", async () => {
  marketplace.faults.set("zhaoshang-update-cn-main", { silent: "drop" });
  const page = await openPage(`${recruitmentSite}/?lang=zh`, { device: "android" });
  await page.locator(".recruit-footer").waitFor();
  // What stood there ends above the foot of the screen.
  const colorAt = (y: number) => page.screenshot({ clip: { x: 100, y, width: 8, height: 8 } });
  // Equal images mean the same plain background at both heights. Any remainder at 600 would differ
  // from the empty area at 800.
  expect((await colorAt(600)).equals(await colorAt(800))).toBe(true);
});

test("the English page fails in English", async () => {
  // The module loader itself fails here, so the English message must not depend on any module.
  marketplace.faults.set("rozadere.js", { response: { status: 503 } });
  const page = await openPage(`${recruitmentSite}/en?lang=en`);
  await page.getByRole("alert").getByText("Something went wrong").waitFor();
});

test("partial data shows what there is, markup as text, and no script as a link", async () => {
  // The ## marks separate parts of the subtitle and must not show, so this step reads as the
  // markup followed by "abc".
  const step = { title: markup, subTitle: "a##b##c" };
  // The data mixes usable entries with null, an empty object, a plain number and an area left out.
  // Of the six sections, chooser and knowledge drop out, and the other four are still drawn.
  const home = {
    area1: {
      h5_subList: [{ title: "one" }, null],
      h5SwiperList: [{ link: scriptUrl }],
      data: [{ number: 7 }],
    },
    area3: { data: [{ text1: markup, text6: "unseen", href: scriptUrl, text7_h5: "go" }] },
    area4: { data_mo: Array(7).fill(step), subTitle: [{ title: "first" }], hrefText: "more", href: "/more" },
    area5: {},
    area6: 5,
  };
  marketplace.faults.set(casesApi, { refusal: "sessionExpired" });
  const page = await openPage(serveHome(marketplace, { home }));
  expect(await sectionsOf(page)).toEqual(["introduction", "modes", "steps", "cases"]);
  // The introduction has four places whatever the data holds, so one title and a null give one
  // text and three blanks. The figures likewise fill three places.
  expect(await textsOf(page, `${slide} .recruit-intro li`)).toEqual(["one", "", "", ""]);
  expect(await textsOf(page, ".recruit-figure")).toEqual(["7", "", ""]);
  expect(await textsOf(page, ".recruit-mode")).toEqual([`${markup}go`]);
  // Seven steps are dealt out four to a slide, which leaves three for the second. The section's
  // subtitle and its link text both belong to the first slide.
  const steps = (count: number) => `${markup}abc`.repeat(count);
  expect(await textsOf(page, `.recruit-steps ${slide}`)).toEqual([`first${steps(4)}more`, steps(3)]);
  expect(await page.locator('[href^="javascript"], .recruit-case').count()).toBe(0);
  // The wrapper reports the refusal, and the page goes on.
  await eventually(() => JSON.stringify(marketplace.records.all)).toContain("FAIL_SYS_SESSION_EXPIRED");
  // No status may remain in the section after the refusal, or visitors would be left looking at a
  // notice that never ends.
  expect(await page.locator(".recruit-cases").getByRole("status").count()).toBe(0);
  // Both the markup and the script URL would set this variable if either were ever run.
  expect(await page.evaluate("window.hacked")).toBeUndefined();
  expect(page.errors).toEqual([]);
});

test("a slider moves by itself, by finger, by mouse and by keyboard, which also holds it", async () => {
  const page = await openPage(`${recruitmentSite}/cn?lang=zh`, { device: "android", clock: "running" });
  const slider = page.locator(".recruit-modes .vyxa-slider");
  await slider.locator("[cloned]").first().waitFor({ state: "attached" });
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 60_000);
  // Runs the clock far enough for a move, waits for the dot, then for the row's animations to end.
  // Without that last wait the next gesture could catch the row in motion.
  const expectSlide = async (index: number, afterMs = 400) => {
    await page.clock.runFor(afterMs);
    await eventually(() => currentDot(slider)).toBe(index);
    await slider
      .locator(".scroller")
      .evaluate((row) => Promise.all(row.getAnimations().map((one) => one.finished)));
  };

  await slider.getByRole("button", { name: "3 / 4" }).click();
  await expectSlide(2);
  await touchDrag(slider, { x: -120 });
  await expectSlide(3);
  // Nobody touches the slider for 5200 ms, so it moves on by itself, from the last of four slides
  // round to the first.
  await expectSlide(0, 5200);

  const { x, y } = (await slider.boundingBox()) ?? { x: 0, y: 0 };
  // The mouse pulls the row 150 pixels to the left between pressing and releasing, which leads
  // from index 0 to 1.
  await page.mouse.move(x + 250, y + 50);
  await page.mouse.down();
  await page.mouse.move(x + 100, y + 50);
  await page.mouse.up();
  await expectSlide(1);

  await slider.getByRole("button", { name: "2 / 4" }).press("ArrowLeft");
  // The arrow key leads back to index 0. The 5500 ms are longer than the 5200 that sufficed for a
  // move above, so staying there shows that the keyboard focus holds the slider.
  await expectSlide(0, 5500);
  expect(await page.locator(":focus").getAttribute("aria-label")).toBe("1 / 4");
});

test("on a pre-release host the mode chooser, the cases and the menu lead to pre-release pages", async () => {
  const page = await openPage(`${serveHome(marketplace, {}, pagePlatformPreHost)}?lang=zh`, {
    clock: "running",
  });
  const button = page.getByRole("button", { name: "立即查询" });
  // The second click must not add a second message, so exactly one alert is expected.
  await button.dblclick();
  expect(await textsOf(page, "[role=alert]")).toEqual(["请选择模式"]);
  await page.getByLabel("直营品牌站").check();
  const guide = "https://pre-seller.lumeriaglobal.com/import_merchants_helper";
  expect(await openedBy(button)).toBe(`${guide}?type=brand`);
  // An arrow key within a radio group also selects, so the next mode is chosen without a click and
  // the same button leads elsewhere.
  await page.getByLabel("直营品牌站").press("ArrowDown");
  expect(await openedBy(button)).toBe(`${guide}?type=abroad`);

  const base = `//${pagePlatformPreHost}${pagesPath}`;
  expect(await page.locator(`${slide} .recruit-case a`).first().getAttribute("href")).toBe(
    `${base}/CtFEedypnEahcaDJHjpN?zvh_biz=lmr&lang=zh&id=101`,
  );
  await page.getByRole("button", { name: "菜单" }).click();
  expect(await page.getByRole("link", { name: "首页" }).getAttribute("href")).toContain(base);
});

test.each([
  ["/en?slang=en", "Morning Milk：一年卖出百万盒", "Read More >", "招商热线", "Q&A"],
  ["/cn?page_lang=en", "Morning Milk：一年卖出百万盒", "查看完整案例 >", "Merchant Hotline", "Q&A"],
  ["/cn?lang=en", "Morning Milk: a million cartons", "查看完整案例 >", "Merchant Hotline", "Q&A"],
])("on %s each module follows its own rule for the language", async (path, title, link, hotline, consult) => {
  // In these rows the case title turns English just for lang, the hotline for lang and page_lang,
  // and the link text just for the /en address with slang. The first address thus shows a Chinese
  // title above an English link.
  const page = await openPage(recruitmentSite + path);
  const firstCase = page.locator(`${slide} .recruit-case`).first();
  expect(await firstCase.locator("h3").textContent()).toBe(title);
  expect(await firstCase.locator("a").textContent()).toBe(link);
  expect(await firstCase.locator("img").getAttribute("src")).toBe(
    "//portal-img.lumeriaglobal.com/cases/milk.svg?process=image/resize,h_190,m_lfit",
  );
  expect(await page.locator('[href^="tel:"]').textContent()).toContain(hotline);
  expect(await page.locator(".recruit-footer button").first().textContent()).toBe(consult);
});

test("the menu expands one entry at a time, changes the language, and sends the mainland home", async () => {
  const page = await openPage(`${recruitmentSite}/cn?lang=zh`, { device: "android" });
  const tap = (name: string) => page.getByRole("button", { name, exact: true }).tap();
  await page.locator(".recruit-nav").waitFor();
  // The region is set on the running page, so it is lost with the next navigation and has to be
  // set again on the English page. On this Chinese page the menu opens all the same.
  await page.evaluate('g_config.regionID = "CN"');
  await tap("菜单");
  await tap("业务模式");
  expect(await textsOf(page, "nav a")).toEqual(["首页", "平台开店", "官方直营", "直营品牌站", "海外直购"]);
  // Opening the languages closes the business modes: their four links are gone, and two languages
  // stand beside 首页 instead.
  await tap("语言");
  expect(await textsOf(page, "nav a")).toEqual(["首页", "中文", "English"]);
  await page.getByRole("link", { name: "English" }).tap();
  await eventually(() => new URL(page.url()).pathname).toBe(pagesPath + pageUrlCodeMap.en.INDEX);
  await page.getByRole("heading", { name: "Four easy steps" }).waitFor();

  await page.evaluate('g_config.regionID = "CN"');
  await tap("Menu");
  await eventually(() => page.url()).toBe(`${recruitmentSite}/cn`);
  // One step back reaches the Chinese address where the visit began, so the way home has taken the
  // place of the English page in the history.
  await page.goBack();
  expect(page.url()).toBe(`${recruitmentSite}/cn?lang=zh`);
});
