/*
 * Drives a desktop browser through the PC channel and the landing page, both served by one
 * simulated marketplace. Tests open a page, act on it by keyboard, mouse or script, and then read
 * its DOM, the addresses it requested or the records that reached the marketplace. Faults and
 * holds on the marketplace are put in place before the page opens, because they must already apply
 * to its first requests. Where timing matters, the page's clock is stopped and moved by hand.
 */
import { expect, test } from "vitest";
import { eventually, openMarketplace } from "../../../support/index.ts";

const { marketplace, openPage, waitForRecords } = openMarketplace();

const channelUrl = "https://pages.lumeria.com/wow/jinkou/act/pc";
const landingUrl = "https://landing.vendaro.com/dealora/selection";

test("the PC channel's flyouts open by keyboard too", async () => {
  const page = await openPage(channelUrl, { device: "desktop" });
  const flyout = page.locator(".lmr-green .double");
  await page.locator(".lmr-green .cat-1").focus();
  // Only the number of entries matters: three presses of Tab from the focused category. The
  // strings name the stop that each press should reach, so the third lands on the flyout's first
  // link.
  for (const _ of ["the last quick link", "the close button", "the first link"])
    await page.keyboard.press("Tab");
  expect(
    await flyout
      .locator("a")
      .first()
      .evaluate((link) => link === document.activeElement),
  ).toBe(true);
  await page.locator(".lmr-pink .cat-0").focus();
  expect(await flyout.isVisible()).toBe(false);
});

test("the PC channel's flyouts, banner and brand pages follow the mouse", async () => {
  const page = await openPage(channelUrl, { device: "desktop", clock: "running" });
  await page.locator(".link-group").first().waitFor();
  // From here timers run only through `runFor`, so the slider positions read below can't change
  // between a click and its check.
  await page.clock.pauseAt(60_000);

  const flyout = page.locator(".lmr-green .double");
  await page.getByRole("heading", { name: "食品保健" }).hover();
  await flyout.getByLabel("关闭").click();
  expect(await flyout.isVisible()).toBe(false);

  // Gives the zero-based index of the first slider's current dot, or -1 if no dot is current.
  // `first()` is needed because a selector such as `.brands` can match several sliders.
  const currentOf = (slider: string) =>
    page
      .locator(`${slider} .dots`)
      .first()
      .evaluate(({ children }) => [...children].findIndex((dot) => dot.matches(".current")));
  const banner = ".mosaiko-hk-banner-pc-vyxa-slider";
  await page.locator(banner).getByLabel("第1页").click();
  // Going back from the first page wraps round, from index 0 to 2. The event is dispatched
  // directly, so the button needn't be visible or under the mouse.
  await page.getByLabel("上一张").dispatchEvent("click");
  expect(await currentOf(banner)).toBe(2);
  // Five seconds on the page's clock turn the banner one page forward, from index 2 round to 0.
  await page.clock.runFor(5000);
  expect(await currentOf(banner)).toBe(0);

  await page.locator(".brands").first().getByLabel("第2页").click();
  // The dot moves only after a delay. The stopped clock holds the state before it, so index 0 can
  // be read first, and 1 once 600 ms have run.
  expect(await currentOf(".brands")).toBe(0);
  await page.clock.runFor(600);
  expect(await currentOf(".brands")).toBe(1);
  expect(page.errors).toEqual([]);
});

test("without the PC channel's banner, the open categories still cover nothing", async () => {
  marketplace.faults.set("hk-banner-pc", { response: { status: 500, body: "" } });
  const page = await openPage(channelUrl, { device: "desktop" });
  const column = await page.locator(".lmr-hk-category").boundingBox();
  const heading = await page.getByRole("heading", { name: /^环球生鲜/ }).boundingBox();
  // The heading must start at or below the column's lower edge: a column at y 200 that is 480 high
  // needs a heading at 680 or more. A box is null for an invisible element, so the test also fails
  // if either one is missing.
  expect(heading!.y).toBeGreaterThanOrEqual(column!.y + column!.height);
});

test("the floating bar shows below the top, and its buttons work", async () => {
  const page = await openPage(channelUrl, { device: "desktop" });
  // A closed dialog is never visible, so the default wait would time out; being in the DOM is
  // enough here.
  await page.locator("dialog").waitFor({ state: "attached" });
  const bar = page.locator(".lmr-hk-top");
  expect(await bar.isVisible()).toBe(false);
  await page.evaluate(() => scrollTo(0, 11));
  await bar.getByText("咖啡茶酒").click();
  // Boxes are measured from the top of the viewport, so a y below 60 means that the click has
  // scrolled the floor up to the top.
  expect((await page.getByRole("heading", { name: /^咖啡茶酒/ }).boundingBox())?.y).toBeLessThan(60);

  const alerts: string[] = [];
  // `push` returns the new length, at least 1, so `dismiss` always runs. A dialog left open would
  // block the page and the click that raised it.
  page.on("dialog", (dialog) => alerts.push(dialog.message()) && dialog.dismiss());
  await bar.getByText("收藏本页").click();
  expect(alerts).toEqual([expect.stringContaining("Ctrl+D")]);

  await bar.getByText("在线咨询").click();
  await page.frameLocator("dialog iframe").getByText("在线客服").waitFor();
  await page.keyboard.press("Escape");
  await bar.getByText("返回顶部").click();
  await bar.waitFor({ state: "hidden" });
});

test("the landing page fills its grids, and loads their images near the viewport", async () => {
  const page = await openPage(`${landingUrl}?refpid=mm_1_2_3`, { device: "desktop" });
  await eventually(() => page.locator("#picks .item-5, #pantry .item-4").count()).toBe(30);
  await page.locator("#picks .pc-items-item-img[src]").first().waitFor();
  expect(await page.locator(".pc-items-item-img").last().getAttribute("src")).toBeNull();
  // The `s` flag lets `.*` run across the line breaks that `innerText` puts between the parts of a
  // card.
  expect(await page.locator(".pc-items-item").first().innerText()).toMatch(
    /月销860件.*领5元券.*¥24\.90¥29\.9/s,
  );
  expect(decodeURIComponent(page.requestedUrls.join())).toContain(
    '{"pNum":0,"pSize":"20","refpid":"mm_1_2_3","qieId":"123"}',
  );
  await waitForRecords({ path: /\.gif$/ });
  expect(page.errors).toEqual([]);
});

test("the landing page is painted while its scripts are on their way, and says so when they fail", async () => {
  const release = marketplace.faults.hold("blokkar2");
  marketplace.faults.set("pc-items", { response: { status: 500 } });
  // Waiting for the load event here would never end, because the held script delays it and is
  // released only further down.
  const page = await openPage(landingUrl, { device: "desktop", waitUntil: "commit" });
  await page.getByText("今日精选").waitFor();
  release();
  await page.waitForLoadState();
  expect(await page.getByRole("alert").count()).toBe(2);
});

test("a grid that is refused or has no settings stays empty, and data never becomes markup", async () => {
  const page = await openPage(`${landingUrl}?refpid=none`, { device: "desktop" });
  await eventually(() => page.locator(".pc-items-list:empty").count()).toBe(2);
  expect(await page.locator(".notice").first().isVisible()).toBe(true);

  const hostile = '"><b id="injected">';
  // `fill` puts the same object in all ten places, which is enough because the test only counts
  // cells. `couponAmount` is an object, to cover a value of the wrong type as well.
  const resultList = Array(10).fill({
    itemName: hostile,
    pic: hostile,
    url: hostile,
    couponAmount: { markup: hostile },
  });
  // Replaces the page's request function with one that answers at once, sets the grid's settings,
  // renders, and returns the number of cells. The script's last expression is the result of
  // `evaluate`.
  const renderCell = (config: string) =>
    page.evaluate(`
      gatxRequest = (params, onSuccess) => onSuccess(${JSON.stringify({ data: { recommend: { resultList } } })});
      picks.dataset.config = ${JSON.stringify(config)};
      new (rozadere.require("pc-items"))("picks").render();
      picks.querySelectorAll("li").length`);
  // Settings that aren't valid JSON give no cells, though data is on offer; the readable ones
  // below give one cell for each of the ten items.
  expect(await renderCell("{")).toBe(0);
  expect(await renderCell('{"floorId":"tou,1"}')).toBe(10);
  // If any of the strings had been parsed as markup, its `<b>` would now exist under this id.
  expect(await page.locator("#injected").count()).toBe(0);
});
