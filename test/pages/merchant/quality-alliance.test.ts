/*
 * Drives the quality alliance site in a browser and checks its navigation, banner, videos, cards
 * and partner logos. The site keeps one address for its screens, so the tests tell a screen by its
 * h1 or its banner, not by the URL. A test's own data has to be registered with the shared
 * marketplace before the page opens, which openSite sees to. The banner tests then stop the page's
 * clock and move it by hand, so that a slide change can be pinned to a millisecond.
 */
import { expect, test } from "vitest";
import { AddedDataPages } from "../../../devserver/services/page-data/api.ts";
import { describeSite } from "../../../devserver/services/quality-alliance/page-data.ts";
import { alliancePagePath, serviceMarketHost } from "../../../src/shared/settings/merchant.ts";
import type { PageOptions, TestPage } from "../../support/browser.ts";
import { eventually, openMarketplace, touchDrag } from "../../support/index.ts";
import { currentDot, markup, openedBy, scriptUrl } from "./support.ts";

const { marketplace, openPage } = openMarketplace();

const place = { host: serviceMarketHost, path: alliancePagePath };
const url = `https://${place.host}${place.path}`;

/**
 * Nothing is registered when data is left out, while an empty object does count as data. The
 * options are spread last, so a test can replace the desktop device.
 */
async function openSite({ data, ...options }: PageOptions & { data?: Record<string, unknown> } = {}) {
  if (data)
    marketplace
      .state(AddedDataPages)
      .add({ ...place, pageKind: "component", describe: () => describeSite(data) });
  const page = await openPage(url, { device: "desktop", ...options });
  await eventually(() => page.locator("#content").getAttribute("style")).toContain("100%");
  return page;
}

/**
 * The title has to match the text of a button directly inside the li exactly, because 加入我们 names
 * both a menu and an entry within it. Returning the submenu keeps the caller's getByText within
 * that one menu.
 */
async function openMenu(page: TestPage, title: string) {
  const entry = page.locator(`nav li:has(> button:text-is("${title}"))`);
  await entry.hover();
  return entry.locator(".alliance-submenu");
}

test("the navigation reaches every screen, also with no data at all, and leaves the URL alone", async () => {
  const page = await openSite({ data: {} });
  expect(await page.locator("h2").allTextContents()).toHaveLength(4);
  for (const [menu, entry, title] of [
    ["关于我们", "使命与愿景", "使命与愿景"],
    ["关于我们", "媒体矩阵", "媒体矩阵"],
    ["关于我们", "组织架构", "组织架构"],
    ["加入我们", "成员介绍", "加入的成员"],
    ["加入我们", "加入我们", "加入我们"],
    ["资源中心", "合作案例", "合作案例"],
  ] as const) {
    await (await openMenu(page, menu)).getByText(entry).click();
    expect(await page.locator("h1").textContent()).toBe(title);
  }
  // This entry opens a window of its own, so the page behind it must still show 合作案例, the last
  // screen of the loop above.
  const service = (await openMenu(page, "我们的服务")).getByText("商品检测");
  expect(await openedBy(service)).toMatch(/\/ser\/list\.htm\?cat_map_id=50103&.*pageSize=30/);
  expect(await page.locator("h1").textContent()).toBe("合作案例");

  // The pointer has to leave the menu first, or hovering would keep it open and hide that focus
  // alone opens nothing.
  await page.mouse.move(0, 500);
  await page.getByRole("button", { name: "加入我们" }).first().focus();
  expect(await page.locator("nav .is-open").count()).toBe(0);
  // Shift+Tab goes back to 关于我们, two Tabs lead through its entries to 媒体矩阵, Enter chooses that,
  // and Escape closes the menu with the focus back on its button.
  for (const key of ["Shift+Tab", "Tab", "Tab", "Enter", "Escape"]) await page.keyboard.press(key);
  expect(await page.locator("h1").textContent()).toBe("媒体矩阵");
  expect(await page.locator(":focus[aria-expanded=false]").textContent()).toBe("关于我们");
  expect([page.url(), page.errors]).toEqual([url, []]);
});

test("each load starts on the home screen, also for who comes back", async () => {
  const page = await openSite();
  // Going back may restore the old page with its state, which a reload doesn't do, so both ways
  // are tried.
  const comeBack = async () => {
    await page.goto(`https://${place.host}/ser/list.htm`);
    await page.goBack();
  };
  for (const load of [() => page.reload(), comeBack]) {
    await (await openMenu(page, "关于我们")).getByText("媒体矩阵").click();
    await page.locator("h1").waitFor();
    await load();
    await page.locator(".alliance-banner").waitFor();
  }
});

test("nothing jumps while the page loads", async () => {
  const page = await openSite();
  await page.waitForLoadState();
  const shifts = await page.evaluate(async () => {
    // The last one counts once it has been painted.
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
    // The callback stays empty because takeRecords fetches the entries directly. With buffered
    // set, shifts from before the observer existed count too.
    const observer = new PerformanceObserver(() => {});
    observer.observe({ type: "layout-shift", buffered: true });
    return observer.takeRecords().map((entry) => entry.toJSON());
  });
  expect(shifts).toEqual([]);
});

test("the banner loops, halts under the pointer and the keyboard, and starts anew", async () => {
  const page = await openSite({ clock: "running", hasTouch: true });
  const banner = page.locator(".alliance-banner");
  await banner.locator("[cloned]").first().waitFor({ state: "attached" });
  // A pause needs a moment that is still ahead, hence the minute added to the page's own time.
  // From here on timers fire just when slideAfter runs the clock.
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 60_000);
  const slideAfter = async (ms: number) => {
    await page.clock.runFor(ms);
    return currentDot(banner);
  };
  expect(await banner.getByRole("button").count()).toBe(3);
  await banner.getByRole("button", { name: "3 / 3" }).click();
  await page.keyboard.press("Shift");
  // Neither the click nor the Shift key halts the loop: the third dot (index 2) stays filled for
  // 2999 ms, and one more millisecond completes the interval of 3000 and wraps to index 0.
  expect(await slideAfter(2999)).toBe(2);
  expect(await slideAfter(1)).toBe(0);
  // The pointer now rests on the banner, so 4000 ms pass without the change that was due after
  // 3000. Once it has left, a full interval leads to index 1.
  await page.mouse.move(600, 300);
  expect(await slideAfter(4000)).toBe(0);
  await page.mouse.move(600, 700);
  expect(await slideAfter(3000)).toBe(1);
  // The drag to the left shows the next slide without any time passing. The tap after it must not
  // halt the loop, which goes from 2 to 0 within 4000 ms.
  await touchDrag(banner, { x: -200 });
  expect(await slideAfter(0)).toBe(2);
  await banner.tap();
  expect(await slideAfter(4000)).toBe(0);

  // Tab moves the focus on from the first dot, and that keyboard focus holds the banner. A pointer
  // that comes and goes must not release it, so index 0 stays.
  await banner.getByRole("button", { name: "1 / 3" }).press("Tab");
  await page.mouse.move(600, 300);
  await page.mouse.move(600, 700);
  expect(await slideAfter(4000)).toBe(0);

  await (await openMenu(page, "资源中心")).getByText("合作案例").click();
  // The window grows while another screen is shown. The root font size follows with a delay, so it
  // is awaited before the banner is built again and measured.
  await page.setViewportSize({ width: 1920, height: 900 });
  await eventually(() => page.evaluate("document.documentElement.style.fontSize")).toBe("100px");
  await page.getByRole("button", { name: "首页" }).click();
  expect(await slideAfter(0)).toBe(0);
  expect((await banner.boundingBox())?.height).toBe(717);
});

test("a banner that is alone slides into its own copy every three seconds", async () => {
  const page = await openSite({ data: { banner: [{ text1: "alone" }] }, clock: "running" });
  const row = page.locator(".alliance-banner .scroller");
  await row.locator("[cloned]").first().waitFor({ state: "attached" });
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 60_000);
  // Gives the row's place in window widths: m41 is the horizontal shift in pixels, so -2560 in a
  // window 1280 wide gives 2.
  const position = async (afterMs: number) => {
    await page.clock.runFor(afterMs);
    return row.evaluate(({ style }) => new DOMMatrix(style.transform).m41 / -innerWidth);
  };
  // The clock was paused somewhere within the interval.
  await eventually(() => position(100)).toBe(2);
  // Place 1 is the slide itself and place 2 its copy. Having arrived at 2, the row is back at 1 a
  // second later, and 2000 ms after that at 2 again, which makes 3000 for the round.
  expect(await position(1000)).toBe(1);
  expect(await position(2000)).toBe(2);
  expect(await page.locator(".alliance-banner").getByRole("button").count()).toBe(1);
});

test("a video resumes where it was closed, another starts at its beginning, a broken one says so", async () => {
  const page = await openSite();
  const video = page.locator("video");
  const state = () =>
    video.evaluate(({ paused, currentTime, src }: HTMLVideoElement) => ({ paused, currentTime, src }));
  const card = (number: number) => page.getByRole("button", { name: `播放视频${number}` });
  await card(2).click();
  // Playback has to get past 0 first, or resuming could not be told from starting over.
  await eventually(async () => (await state()).currentTime).toBeGreaterThan(0);
  expect(await video.evaluate(({ style }) => [style.width, style.height])).toEqual(["990px", "528px"]);
  await page.getByRole("button", { name: "关闭" }).click();
  const closed = await state();
  expect(closed.paused).toBe(true);

  // Enter works without a new click because closing gave the focus back to the card.
  await page.keyboard.press("Enter");
  const resumed = await state();
  expect([resumed.paused, resumed.currentTime >= closed.currentTime]).toEqual([false, true]);
  // A click beside the video must not close it; Escape does.
  await page.mouse.click(10, 10);
  expect((await state()).paused).toBe(false);
  await page.keyboard.press("Escape");
  await page.keyboard.press("Enter");
  // The open video has a history entry of its own, so going back closes it instead of leaving the
  // site.
  await eventually(() => page.evaluate("history.state?.covers")).toBe(1);
  await page.goBack();
  await eventually(async () => (await state()).paused).toBe(true);

  // The second video has already advanced by now, so a currentTime of 0 shows that its position
  // isn't carried over to another file.
  marketplace.faults.set("case-1.webm", { response: { status: 404, body: "" } });
  await card(1).click();
  await page.getByText("视频暂时无法播放").waitFor();
  expect(await state()).toMatchObject({ currentTime: 0, src: expect.stringContaining("case-1") });
});

test("cards are grouped by type and take no markup; the partners stop at both ends", async () => {
  // The groups have an order of their own, 3, 1, 2, whatever the order here. A type may be a
  // string, while type 4 and null are left out.
  const quality = [
    { types: "2", title: markup, url: scriptUrl },
    { types: 4, title: "unknown" },
    { types: 1, title: "tall", pic: 'x"); color: red; background: url("y' },
    { types: 3, title: "wide" },
    null,
  ];
  const page = await openSite({ data: { quality, banner: "none" } });
  expect(await page.locator(".alliance-card").allTextContents()).toEqual(["wide", "tall", markup]);
  expect(await page.locator('[href^="javascript"]').count()).toBe(0);
  // The quote in pic would end the url() early and let a color declaration in. An empty color
  // shows that it stayed part of the address.
  expect(await page.locator(".is-tall .alliance-card-picture").evaluate(({ style }) => style.color)).toBe("");

  const offset = () => page.locator(".alliance-logo-window > div").evaluate(({ style }) => style.transform);
  await page.getByRole("button", { name: "上一个" }).click();
  expect(await offset()).toBe("translateX(0%)");
  // Ten clicks are more than the row has steps, so the shift has to stop at its end.
  await page.getByRole("button", { name: "下一个" }).click({ clickCount: 10 });
  expect(await offset()).toBe("translateX(-160%)");
  expect(page.errors).toEqual([]);
});
