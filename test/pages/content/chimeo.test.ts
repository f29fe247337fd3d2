/*
 * Checks the Chimeo home page in a browser: which sections it builds from its data, how menu,
 * tabs, videos and pinned bars react, and what it reports. `openHome` loads the page as served,
 * while `openWith` puts the page script into a nearly empty document, so that a test can choose
 * the data. Faults set on the shared marketplace make requests fail or wait, and its records show
 * what the page has sent. Within a test the steps build on each other, since scroll direction,
 * history and open state carry over.
 */
import { expect, test } from "vitest";
import { Catalog } from "../../../devserver/services/items/catalog.ts";
import { developmentData } from "../../../src/content/api.ts";
import { eventually, openMarketplace, requested, type TestPage } from "../../support/index.ts";

const { marketplace, openPage, openBarePage, waitForRecords } = openMarketplace();

const openHome = () =>
  openPage("https://page.chimeo.com/wow/chimeo/default/mobilev2-home", { device: "iphone" });

const openWith = (before: string, query = "") =>
  openBarePage({
    url: `https://page.chimeo.com/bare${query}`,
    before,
    body: ({ scripts }) =>
      `<main id="root"></main><script src="${scripts("tallyx", "chimeo-official-page")}"></script>`,
  });

/**
 * Gives the sections in document order, by class name without the prefix: `chmz-mod-banner`
 * becomes `banner`. A further class on a section would show up in the result.
 */
const sections = (page: TestPage) =>
  page
    .locator(".home-page > *")
    .evaluateAll((all) => all.map(({ className }) => className.replace("chmz-mod-", "")));

/**
 * Waits for as many records as there are expected keys, and sorts both sides, as the order of
 * arrival isn't fixed. Only what stands before the first `&` counts, so `type=open&x=1` compares
 * as `type=open`.
 */
async function expectClicks(event: string, ...gokeys: string[]) {
  const records = await waitForRecords({ path: `/chimeo-official-page2.mobile.${event}` }, gokeys.length);
  const sent = records.map(({ query }) => new URLSearchParams(query).get("gokey")?.split("&")[0]);
  expect(sent.sort()).toEqual(gokeys.sort());
}

test("a development host shows the development page, unless one of the globals is set", async () => {
  const page = await openWith("", "?localhost");
  const all = ["nav-bar", "official-slogan", "banner", "product", "intro", "security", "footer", "bottom"];
  expect(await sections(page)).toEqual(all);
  expect(await page.locator(".chmz-mod-service").count()).toBe(0);
  expect(await sections(await openWith("$data = {}", "?localhost"))).toEqual(["bottom"]);
});

test("unknown components are skipped, and broken data breaks nothing", async () => {
  // `constructor` is inherited by every plain object, so looking it up in a table without asking
  // for own keys would find a function in place of a component.
  const modules = [
    "nav",
    "unknown",
    "constructor",
    "slogan",
    "banner",
    "superProduct",
    "intro--x",
    "footer",
    "hardware",
  ];
  const components = [
    null,
    { name: "nav" },
    ...modules.map((uuid) => ({ uuid, name: `a--b--${uuid}`, hidden: "true" })),
  ];
  // What an entry lacks is filled in by position: the first has only a key and gets the first
  // tab's default name, the 7 gets the second's, and the third keeps its own. In the banner the
  // null still counts, which makes the link number 2.
  const data = {
    banner: { data: [null, { href: "javascript:alert(1)" }] },
    "intro--x": { data: [{ key: "edu" }, 7, { name: "own" }] },
  };
  const page = await openWith(`$page = ${JSON.stringify({ components })}; $data = ${JSON.stringify(data)}`);
  expect(await sections(page)).toEqual([
    "nav-bar",
    "official-slogan",
    "banner",
    "product",
    "intro",
    "footer",
    "hardware",
    "bottom",
  ]);
  expect(await page.getByRole("tab").allTextContents()).toEqual(["组织数字化", "教育数字化", "own"]);
  expect(await page.locator(".chmz-mod-solution").getAttribute("data-spm")).toBe("solution-edu");
  expect(await page.locator("[data-spm=banner-2]").getAttribute("href")).toBeNull();
  expect(page.errors).toEqual([]);
});

test("without its script, the page says so and still offers the download", async () => {
  marketplace.faults.set("chimeo-official-page", { response: { status: 503 } });
  const notice = (await openHome()).getByRole("status").filter({ hasText: "加载失败" });
  await notice.getByRole("link", { name: "直接下载" }).waitFor();
});

test("the menu opens level by level, and starts closed each time", async () => {
  const page = await openHome();
  const overflow = () => page.evaluate(() => document.body.style.overflow);
  await page.getByText("全部服务").dblclick();
  const menu = page.locator(".nav-modal");
  const { data: entries } = developmentData()[10000];
  const counts = [1, 2, 3].map((level) => menu.locator(`[data-level="${level}"]`).count());
  expect(await Promise.all(counts)).toEqual([7, entries.length, 76]);
  await menu.getByText("组织数字化").tap();
  await menu.getByText("人事管理").tap();
  await menu.getByText("招聘").waitFor();
  expect(await overflow()).toBe("hidden");
  // The open menu has a history entry of its own. Going back before it exists would leave the page
  // instead of closing the menu.
  await eventually(() => page.evaluate("history.state?.covers")).toBe(1);
  await page.goBack();
  await menu.waitFor({ state: "detached" });
  expect(await overflow()).toBe("auto");
  await page.getByText("全部服务").dblclick();
  await page.getByText("收起").dblclick();
  // Three double clicks and one step back make four records: the second click of a pair isn't
  // reported, while closing by the back button is.
  await expectClicks("menu", "type=open", "type=open", "type=close", "type=close");
  expect(await overflow()).toBe("auto");

  await page.getByText("全部服务").tap();
  expect(await menu.locator(".menu-list-active").count()).toBe(0);
  await menu.locator(".lang-selected").tap();
  await menu.getByText("日本語").tap();
  await page.waitForURL(/www\.chimeo\.com\/en$/);
});

test("whoever comes back from another language can choose it again", async () => {
  const page = await openHome();
  // A browser stays on its page when a navigation is answered with 204, so the same page can be
  // asked for the language again.
  marketplace.faults.set("www.chimeo.com/en", { response: { status: 204, body: "" } });
  await page.locator(".lang-selected").tap();
  for (const visits of [1, 2]) {
    await page.getByText("English").tap();
    await eventually(() => requested(page, "www.chimeo.com/en")).toHaveLength(visits);
    // This is how a browser announces a page restored from its back/forward cache.
    await page.evaluate('dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }))');
  }
});

test("every hardware link names an item that the mall sells", async () => {
  const page = await openHome();
  await page.getByText("全部服务").tap();
  const ids = await page
    .locator('a[href*="/item.htm"]')
    .evaluateAll((links: HTMLAnchorElement[]) =>
      links.map(({ href }) => new URL(href).searchParams.get("id")!),
    );
  expect(new Set(ids.map((id) => marketplace.state(Catalog).has(id)))).toEqual(new Set([true]));
});

test("the bars are pinned by position and direction", async () => {
  const page = await openHome();
  const introTop = await page.locator(".chmz-mod-intro").evaluate((intro: HTMLElement) => intro.offsetTop);
  // The order matters, since the direction comes from the step before. Position 10 has no shadow
  // yet and 11 has one; going up to 5 pins the bar without a shadow; and at 100 the tabs keep
  // their drop but are no longer fixed.
  const steps = [
    [10, ""],
    [11, "bar-shadow"],
    [5, "bar-fixed"],
    [introTop + 300, "bar-shadow tab-fixed"],
    [introTop + 200, "bar-fixed bar-shadow tab-fixed tab-fixed-drop"],
    [100, "bar-fixed bar-shadow tab-fixed-drop"],
  ] as const;
  for (const [position, expected] of steps) {
    const classes = await page.evaluate(async (top) => {
      // Listens before scrolling, and reads the classes a frame after the event, when the page's
      // scroll handlers have run. A step to the position already held would fire no event and
      // hang.
      await new Promise((handled) => {
        addEventListener("scroll", () => requestAnimationFrame(handled), { once: true });
        scrollTo(0, top);
      });
      return [...document.querySelectorAll(".chmz-mod-nav-bar, .chmz-mod-intro-tab")]
        .map((bar) => bar.className)
        .join(" ");
    }, position);
    const states = classes.match(/(bar|tab)-\S+/g) ?? [];
    expect([position, states.sort().join(" ")]).toEqual([position, expected]);
  }
});

test("what the keyboard reaches isn't under the pinned bars", async () => {
  const page = await openHome();
  const heads = page.locator(".feature-head:visible");
  const seen = () =>
    heads.evaluateAll((all) =>
      all.map((head) => {
        head.focus();
        const { left, top, bottom } = head.getBoundingClientRect();
        // Probes one pixel inside the upper and lower edge. Outside the window `elementFromPoint`
        // gives null, which counts as not contained.
        return [top + 1, bottom - 1].every((y) => head.contains(document.elementFromPoint(left + 9, y)));
      }),
    );
  expect(new Set(await seen())).toEqual(new Set([true]));
});

test("a feature plays its start video and then its loop, and stays open on a hidden tab", async () => {
  const page = await openHome();
  const feature = page.locator(".feature-item").first();
  const videos = () =>
    feature
      .locator("video")
      .evaluateAll((all: HTMLVideoElement[]) => all.map(({ hidden, paused }) => [hidden, paused]));
  expect(page.requestedUrls.filter((url) => url.endsWith(".mp4"))).toEqual([]);
  // Holding the start video keeps it from ending, so its state can be seen. `paused` is already
  // false then, since it tells of the call to play and not of moving pictures.
  const release = marketplace.faults.hold("-start.mp4");
  await feature.tap();
  await eventually(videos).toEqual([
    [false, false],
    [true, true],
  ]);
  release();
  await eventually(videos).toEqual([
    [true, true],
    [false, false],
  ]);
  for (const name of ["教育数字化", "组织数字化"]) await page.getByRole("tab", { name }).tap();
  // This tap closes the feature only if it stayed open while its tab was hidden; otherwise it
  // would open it, and the records below would say `isOpen=true` twice.
  await feature.getByText("架构一目了然").tap();
  await eventually(videos).toEqual([
    [true, true],
    [true, true],
  ]);
  await expectClicks("featureToogle", "isOpen=true", "isOpen=false");
  await expectClicks("switchTab", "index=1", "index=0");
  expect(page.errors).toEqual([]);
});

test("each load shows the first tab", async () => {
  const page = await openHome();
  await page.getByRole("tab", { name: "教育数字化" }).tap();
  await page.reload();
  expect(await page.getByRole("tab", { selected: true }).textContent()).toBe("组织数字化");
});

test("one page view; the script carries the gateway client with the signer, and the error reporter", async () => {
  const page = await openHome();
  await page.evaluate(() => {
    const { gateway, tracker } = window.chimeoPage!;
    tracker.report({ type: "video", module: "Intro", message: "stalled" });
    gateway.config({ EtRequest: true });
    return gateway.request({ api: "gatx.chimeo.unknown", v: "1.0", SV: "5.0" }).catch(() => {});
  });
  expect(page.requestedUrls.find((url) => url.includes("/h5/gatx.chimeo.unknown"))).toMatch(/&snrq_et=et\w+/);
  const reports = (await waitForRecords({ path: "/faultline.3" }, 2)).map(({ query }) =>
    new URLSearchParams(query).get("url"),
  );
  expect(reports.sort()).toEqual([
    expect.stringContaining("//lianzo/error/page.chimeo.com/wow/"),
    expect.stringContaining("/intro/video/vyzq_user_define_err"),
  ]);
  expect(page.requestedUrls.filter((url) => /\.gif\?.*spm-cnt=a213l2\.20038921/.test(url))).toHaveLength(1);
});
