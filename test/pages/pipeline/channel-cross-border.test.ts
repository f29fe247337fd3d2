/*
 * Drives the cross-border channel pages in a browser, through server rendering and hydration, the
 * stored snapshot, the tabs and the drawer. Tests that want a finished page go through `open`;
 * those that look at an earlier state open the page themselves and often wait for no more than the
 * commit. The marketplace steers the timing: a hold stalls requests that match a piece of a URL
 * until its release is called, and a fault makes them fail. Between hold and release the tests
 * check the state so produced, and afterwards what has become of it. What the page reports is read
 * back from the marketplace's records.
 */
import type { Page } from "playwright";
import { describe, expect, test } from "vitest";
import { channelPages, urlOf } from "../../../pages/channel-cross-border/channel.ts";
import { crossBorderFallbackHost } from "../../../src/shared/settings/channel-pages.ts";
import { channelPagesMonitoringId } from "../../../src/shared/settings/monitoring.ts";
import { eventually, inTime, openMarketplace, type PageOptions, touchDrag } from "../../support/index.ts";

const { marketplace, newPage, openPage, waitForRecords } = openMarketplace();

const home = urlOf(channelPages.home);
/**
 * With server rendering switched off, the content depends on the gateway's data, which is what the
 * tests that hold or fail the gateway rely on.
 */
const inBrowser = `${home}?zvh_ssr=off`;
/**
 * The page's id is part of the key, and the expiry lies beside it under the same key with
 * `_EXPIRETIME` appended. Both have to match what the page uses, or the prepared snapshots would
 * simply not be found.
 */
const snapshotKey = `LUMERIA_IMPORT_SNAPSHOT_${channelPages.home.id}`;
/**
 * A piece of a URL and not a full host name, so it matches the gateway whatever domain follows.
 */
const gateway = "h5api.m.";
const cardCount = 14;

const logged = (path: string) => marketplace.records.entries({ path });
const rendered = (page: Page) => page.waitForFunction("window.__perf");
const storedSnapshot = (page: Page) => page.evaluate((key) => localStorage.getItem(key), snapshotKey);
const monitorUploads = () => JSON.stringify(marketplace.records.find({ path: "/api/v1/jssdk/upload" }));

/**
 * `options` is spread after the default device, so a caller can replace it.
 */
async function open(url = home, options: PageOptions = {}) {
  const page = await openPage(url, { device: "android", ...options });
  await rendered(page);
  return page;
}

test("the home page: head block, cards in two columns, and what the collectors hear", async () => {
  const page = await open();
  // The cards are spread evenly over two columns, so the last one holds 14 / 2 = 7 of them.
  // Waiting for the last column also means that the list has been filled to its end.
  await eventually(() => page.locator(".card-flow-item").last().locator(".goods").count()).toBe(
    cardCount / 2,
  );
  expect(await page.locator("#head-inner-container h1").textContent()).toBe("环球食集");

  // Matching against an array of one also fixes its length: a second page view would fail here,
  // while further fields of the record are ignored.
  await eventually(() => logged("/m.gif")).toMatchObject([{ "spm-cnt": "a2141.import/1884113ssry.0.0" }]);
  // Many modules may report that they were seen, so one matching entry among the others is enough.
  await eventually(() => logged("/daruvirududev.module.exp")).toContainEqual(
    expect.objectContaining({ floorIndex: "1", type: "cell", renderBlock: "body" }),
  );
  await eventually(() => logged("/daruvirududev.perf.fs")).toMatchObject([{ isssr: "1", snapshot: "0" }]);
  await eventually(monitorUploads).toContain(channelPagesMonitoringId);

  await page.getByRole("link", { name: "分类" }).tap();
  await page.getByRole("heading", { name: "品牌馆" }).waitFor();
  expect(page.errors).toEqual([]);
});

test("the monitor hears that the data has failed, and then its fallback", async () => {
  // The hold has to precede the visit, or the data could arrive before there is anything to time
  // out.
  const release = marketplace.faults.hold(gateway);
  const page = await openPage(inBrowser, { waitUntil: "commit", clock: "paused" });
  // The clock stands still until both exist, so no timeout can run out before the monitor is there
  // to hear of it.
  await eventually(() => page.evaluate("!!window.__obsly && !!window.vndq?.store.get('pageData')")).toBe(
    true,
  );
  marketplace.faults.set(crossBorderFallbackHost, { silent: "drop" });
  for (const message of ["PAGE_DATA_ERROR_GET_BOTTOM", "PAGE_DATA_ERROR_NO_BOTTOM"]) {
    // Each attempt moves the paused clock on by 2 s, so the timeouts expire without a real wait.
    // The loop looks for the message about the first failure before the one about the fallback.
    await eventually(() => page.clock.runFor(2000).then(monitorUploads)).toContain(message);
  }
  release();
});

describe("server rendering", () => {
  test.each(Object.entries(channelPages))("%s is readable with scripts off", async (_, channelPage) => {
    const page = await openPage(`${urlOf(channelPage)}`, {
      device: "android",
      javaScriptEnabled: false,
    });
    const firstLink = await page.locator("#root .goods").first().boundingBox();
    // The first goods have to begin within the top 844 px. An element without a box gives
    // undefined, which fails the comparison too.
    expect(firstLink?.y).toBeLessThan(844);
    expect(await page.getByRole("heading", { level: 2 }).first().isVisible()).toBe(true);
  });

  // Each row holds the form of server rendering, the tag that the page view must carry, and the
  // device. The two forms lead to different tags, so the tag shows which path the page has taken.
  test.each([
    ["document", "ssry", "android"],
    ["document", "ssry", "desktop"],
    ["data", "ssrnssry1b", "android"],
  ] as const)(
    "hydration keeps the elements of the %s, and the page view says %s (%s)",
    async (form, tag, device) => {
      // Without the component library hydration can't begin, which leaves time to collect the
      // server's elements untouched.
      const release = marketplace.faults.hold("vyxa-components");
      const page = await openPage(`${home}?zvh_ssr=${form}`, { device, waitUntil: "commit" });
      await page.locator(".flow-card").nth(3).waitFor();
      // The handle keeps references to the elements themselves. After hydration those no longer
      // connected are the replaced ones, and listing their markup makes a failure show which they
      // are.
      const elements = await page.evaluateHandle(() => [...document.querySelectorAll("#root *")]);
      release();
      await eventually(() => page.locator(".flow-card").count()).toBe(cardCount);
      expect(
        await elements.evaluate((all) => all.filter((one) => !one.isConnected).map((one) => one.outerHTML)),
      ).toEqual([]);

      // A tab that answers a click proves that the kept elements have also received their event
      // handlers.
      await page.getByRole("tab", { name: "厨房" }).click();
      await page.getByRole("tabpanel").getByText("沁州黄小米").waitFor();
      await eventually(() => logged("/m.gif")).toMatchObject([
        { "spm-cnt": `a2141.import/1884113${tag}.0.0` },
      ]);
      expect(page.errors).toEqual([]);
    },
  );

  test("where markup and data differ, the data counts", async () => {
    const page = await newPage({ device: "android" });
    // With the loader held, the markup can be altered before any hydration sees it.
    const release = marketplace.faults.hold("rozadere.js");
    await page.goto(`${home}?zvh_ssr=document`, { waitUntil: "commit" });
    await page.locator("#lmg-website-tabbar").waitFor();
    // Four kinds of difference are made: another text, another attribute, an element that is gone
    // and an element too many. The first, second and fourth carry the word "stale", and the third
    // is checked by counting the coupons.
    await page.evaluate(() => {
      document.querySelector("h1")!.textContent = "stale";
      document.querySelector(".hero")!.setAttribute("href", "//stale.example/");
      document.querySelector(".coupons")!.parentElement!.remove();
      document.querySelector("#recyclerview")!.insertAdjacentHTML("afterend", "<p>stale</p>");
    });
    release();
    await rendered(page);
    expect(await page.locator("#root").innerHTML()).not.toContain("stale");
    expect(await page.locator(".coupons .coupon").count()).toBe(5);
  });

  test("__hydrate__=false leaves the markup alone", async () => {
    const page = await openPage(`${home}?zvh_ssr=document&__hydrate__=false`, { device: "android" });
    // The measured height shows that the page's scripts have run, so the absent data below is not
    // just data that has yet to come.
    await page.waitForFunction("window.__ssr_content_height > 0");
    expect(await page.evaluate("vndq.store.get('pageData')")).toBeUndefined();
  });
});

describe("the snapshot", () => {
  // Needs a page that has already stored its snapshot. The hold is set before the reload so that
  // the second visit can't get data from the gateway, and the caller must call the returned
  // function to let it through.
  async function revisitWithoutData(page: Page) {
    const release = marketplace.faults.hold(gateway);
    await page.reload({ waitUntil: "commit" });
    await page.waitForFunction("window.vndq");
    return release;
  }

  test("shows on a second visit before any data, and gives way to the page", async () => {
    const page = await open(inBrowser);
    // The snapshot is stored some time after rendering; a reload before that would find nothing to
    // show.
    await eventually(() => storedSnapshot(page)).toContain('"type":"csr"');
    const release = await revisitWithoutData(page);
    expect(await page.locator("#snapshot h1").textContent()).toBe("环球食集");
    // The click has to happen before the release, while the snapshot is still in the document.
    // Were it gone, `?.` would skip the click and the wait for its record would fail.
    await page.evaluate(() => document.getElementById("snapshot")?.click());
    release();
    await page.locator("#snapshot").waitFor({ state: "detached" });
    expect(await page.locator("#root h1").isVisible()).toBe(true);
    await waitForRecords({ path: "/daruvirududev.moduleEXP.snapshotclick" });
    // The records of both visits are kept in order: "0" from the first, which had no snapshot, and
    // "1" from the reload.
    await eventually(() => logged("/daruvirududev.perf.fs").map(({ snapshot }) => snapshot)).toEqual([
      "0",
      "1",
    ]);
  });

  test("of the server's markup is taken over, also by data that has none", async () => {
    const page = await open(`${home}?zvh_ssr=data`);
    await eventually(() => storedSnapshot(page)).toContain('"type":"ssr"');
    // Changes the address without loading it, so the reload asks for the page without server
    // rendering while the snapshot of the server's markup is still stored for this origin.
    await page.evaluate((url) => history.replaceState(null, "", url), inBrowser);
    const release = await revisitWithoutData(page);
    // A snapshot of the server's markup appears inside #root itself. The count of one before and
    // after the release shows that the page takes it over and doesn't render a second copy.
    expect(await page.locator("#root h1").count()).toBe(1);
    release();
    await rendered(page);
    expect(await page.locator("#root h1").count()).toBe(1);
  });

  // The first row is sound JSON with an expiry long past. The second is broken JSON with an expiry
  // far ahead, so that it gets beyond the expiry check and fails at parsing.
  test.each([
    ["stale", '{"html":"<p>old</p>"}', "1", "第二次进，有效期失效..."],
    ["cut off", '{"html":"<p>ol', "9999999999999", "render snapshot Error"],
  ])("that is %s is not shown, and is replaced", async (_, value, expiry, message) => {
    const localStorage = [
      { name: snapshotKey, value },
      { name: `${snapshotKey}_EXPIRETIME`, value: expiry },
    ];
    // The storage is filled before the first load, so one visit is enough to meet an old snapshot.
    // The origin must be that of the page, or the entries would belong to another site.
    const page = await open(inBrowser, {
      storageState: { cookies: [], origins: [{ origin: new URL(home).origin, localStorage }] },
    });
    expect(await page.evaluate("window.snapshot")).toBeUndefined();
    expect(page.logs.join()).toContain(message);
    await eventually(() => storedSnapshot(page)).toContain("环球食集");
  });

  test("that is too large for storage costs the page nothing", async () => {
    const page = await newPage({ device: "android" });
    // Fills the storage with 5 × 1,048,576 − 2000 = 5,240,880 characters before the page's scripts
    // run, which leaves too little room for the snapshot.
    await page.addInitScript(() => localStorage.setItem("other", "x".repeat(5 * 2 ** 20 - 2000)));
    await page.goto(inBrowser);
    await eventually(() => page.locator(".flow-card").count()).toBe(cardCount);
    expect(page.logs.join()).toContain("snapshot 存储失败::");
    // Nothing may be left under the key, not even a part, and the failed write must not surface as
    // a page error.
    expect([await storedSnapshot(page), page.errors]).toEqual([null, []]);
  });
});

describe("tabs", () => {
  const choose = (page: Page, name: string) => page.getByRole("tab", { name }).click();

  test("the prefetched one needs no request, and grows as it is read; the first shows the page's cards", async () => {
    const page = await open();
    // Once the prefetches have settled, the list of requests taken below is complete, and anything
    // added later must come from choosing the tab.
    await page.evaluate("Promise.all(Object.values(___$LMG_PREFETCH_DATA))");
    // Addresses with "excludes" are left out, so the test makes no claim about those requests.
    const requests = () =>
      page.requestedUrls.filter((url) => url.includes("tab-fruit") && !url.includes("excludes"));
    const prefetched = requests();
    await choose(page, "鲜果");
    const cards = page.getByRole("tabpanel").locator(".goods");
    // The count is reached by scrolling: each attempt moves the wheel by 800 px and counts again.
    await eventually(() => page.mouse.wheel(0, 800).then(() => cards.count())).toBe(10);
    expect(requests()).toEqual(prefetched);
    expect(await page.getByText("谷饲原切牛腱子").isVisible()).toBe(false);
    await choose(page, "精选");
    await page.getByText("谷饲原切牛腱子").waitFor();
  });

  test("data that arrives after the visitor has chosen another tab waits for the return", async () => {
    const page = await open();
    const release = marketplace.faults.hold("tab-tea");
    await choose(page, "茶饮");
    await eventually(() => page.requestedUrls.join()).toContain("tab-tea");
    await choose(page, "厨房");
    await page.getByRole("tabpanel").getByText("沁州黄小米").waitFor();
    // The wait is set up before the release, as a response that came in between would be missed.
    const arrived = page.waitForResponse(/tab-tea/);
    release();
    await (await arrived).finished();
    // Data and code of the tea tab are both present from here on. Only then does the missing text
    // prove that the page holds the floor back, and not that something is still loading.
    await eventually(() => page.evaluate("!!rozadere.require('@orvq/pmod-origin-story/index')")).toBe(true);
    expect(await page.getByRole("tabpanel").textContent()).not.toContain("嫩芽");
    await choose(page, "茶饮");
    await page.getByText("清明前的第一把嫩芽").waitFor();
  });

  test.each(["android", "desktop"] as const)(
    "the end of the page's own screens gives way to a tab's, and is there again after it (%s)",
    async (device) => {
      // The faults are set after the commit, so the document itself arrives and only the data
      // requested afterwards is lost.
      const page = await openPage(home, { device, waitUntil: "commit" });
      marketplace.faults.set("lumeriaimportHomewupr", { silent: "drop" });
      marketplace.faults.set(crossBorderFallbackHost, { silent: "drop" });
      // The child selector takes only the page's own notice; a status inside a tab's panel lies
      // deeper and doesn't match.
      const pageEnd = page.locator("#root > [role=status]");
      await pageEnd.waitFor();
      await choose(page, "厨房");
      await page.getByRole("tabpanel").getByText("沁州黄小米").waitFor();
      expect(await pageEnd.isVisible()).toBe(false);
      await choose(page, "精选");
      await pageEnd.waitFor();
    },
  );

  // The first file is the tab's data and the second the code of one of its modules; both failures
  // must lead to the same offer.
  test.each(["tab-pantry", "pmod-goods-list"])("one whose %s fails offers to try again", async (file) => {
    const page = await open();
    marketplace.faults.set(file, { silent: "drop" });
    await choose(page, "厨房");
    const retry = page.getByRole("button", { name: "加载失败，点击重试" });
    await retry.waitFor();
    // The fault must be gone before the click, or the new attempt would fail like the first.
    marketplace.faults.clear();
    await retry.click();
    await page.getByRole("tabpanel").getByText("沁州黄小米").waitFor();
  });

  // Each row names the files that are held, the text that must show meanwhile, and a fault for the
  // files that don't merely take long. When all code is late the tab shows its failure text, but
  // with one floor late the goods, known by their "¥", must already be there.
  test.each([
    ["all of its code takes long", "pmod-", "加载失败", undefined],
    ["one floor's code takes long", "pmod-origin-story", "¥", undefined],
    ["one floor's code is lost", "pmod-origin-story", "¥", { silent: "drop" } as const],
  ])("one shows what is there while %s, and the rest when it comes", async (_, late, meanwhile, fault) => {
    const page = await open(home, { clock: "running" });
    const release = marketplace.faults.hold(late);
    if (fault) marketplace.faults.set(late, fault);
    await choose(page, "茶饮");
    const floors = page.getByRole("tabpanel");
    await inTime(page, () => floors.textContent()).toContain(meanwhile);
    // No longer counted on.
    for (let seconds = 0; seconds < 10; seconds++) await page.clock.runFor(1000);
    // By now the clock has moved on by another ten seconds, so this also covers code that comes
    // after the page has stopped waiting for it.
    marketplace.faults.clear();
    release();
    // The texts are compared in document order: the late floor has to take its place above the
    // goods and not be appended below them.
    await inTime(page, () =>
      floors.locator("[mod-name]").evaluateAll((all) => all.map((one) => one.textContent)),
    ).toEqual([expect.stringContaining("清明前的第一把嫩芽"), expect.stringContaining("¥")]);
    expect(await floors.textContent()).not.toContain("加载失败");
  });
});

const discover = urlOf(channelPages.discover);
const heldSideways = { viewport: { width: 844, height: 390 } };
/**
 * Rounded because a box can lie at a fraction of a pixel. A drawer that isn't there counts as 0,
 * which none of the tests expects.
 */
const topOfDrawer = async (page: Page) =>
  Math.round((await page.locator(".drawerContainer").boundingBox())?.y ?? 0);

test("the drawer follows swipes, its grab bar and a turned phone", async () => {
  const page = await open(discover, { app: "app", ...heldSideways });
  const drawer = page.locator("#drawer-container");
  const top = () => topOfDrawer(page);
  // Both are distances from the top of a screen 844 px high: collapsed, the drawer shows its lower
  // 395 px and so begins at 449; expanded, it begins at 54.
  const [collapsedPx, expandedPx] = [844 - 395, 54];
  await eventually(top).toBe(78);
  // Swapping width and height stands for turning the phone. The drawer has to work out its place
  // again without a reload.
  await page.setViewportSize({ width: 390, height: 844 });
  await eventually(top).toBe(collapsedPx);

  await touchDrag(drawer, { y: -100, from: { x: 200, y: 200 } });
  await eventually(top).toBe(expandedPx);
  expect(await page.evaluate("vndq.store.get('blockStatus.drawerIsExpanded')")).toBe(true);
  await page.getByRole("button", { name: "收起" }).tap();
  await eventually(top).toBe(collapsedPx);
  // Collapsing also takes the drawer's content back to its beginning, so it is not left scrolled
  // to somewhere in the middle.
  await eventually(() => drawer.evaluate(({ scrollTop }) => scrollTop)).toBe(0);

  await page.getByRole("button", { name: "展开" }).tap();
  await eventually(top).toBe(expandedPx);
  await touchDrag(drawer, { y: 120, from: { x: 200, y: 200 } });
  await eventually(top).toBe(collapsedPx);
  await waitForRecords({ path: "/-/container/log/Base.setInnerScrollViewProperty" }, 5);
  expect(page.errors).toEqual([]);
});

test("the drawer stays where the server has put it on a phone that is held sideways", async () => {
  const release = marketplace.faults.hold("rozadere.js");
  const page = await openPage(discover, { device: "android", ...heldSideways, waitUntil: "commit" });
  await page.locator(".drawerContainer .goods").first().waitFor();
  // Measured while the loader is still held, so this is the place given by the server's markup and
  // styles alone. Taken after the release, it could already be the scripts' doing.
  const serversPx = await topOfDrawer(page);
  release();
  await rendered(page);
  expect([serversPx, await topOfDrawer(page)]).toEqual([78, 78]);
});

test("what the Tab key or the wheel comes to is neither under the drawer nor below the screen", async () => {
  const page = await open(discover, { viewport: { width: 320, height: 568 } });
  const lastLink = page.locator("#drawer-container a", { hasText: "古树普洱" });
  await lastLink.waitFor({ state: "attached" });
  // Looks at the point in the middle of the element's width and 2 px above its lower edge: for a
  // top of 100 and a height of 40 that is y = 138. If something covers that point, another element
  // is found there; outside the viewport none is, and `contains(null)` is false.
  const isSeen = (element: Element) => {
    const { x, y, width, height } = element.getBoundingClientRect();
    return element.contains(document.elementFromPoint(x + width / 2, y + height - 2));
  };
  // The check follows every key press, so each stop on the way has to be visible and not only the
  // last.
  async function press(key: string) {
    await page.keyboard.press(key);
    await eventually(() => page.locator(":focus").evaluate(isSeen)).toBe(true);
  }
  // The key is pressed at least once before the focus is compared. If the focus never reached the
  // last link, the loop would go on until the test's time is up.
  do await press("Tab");
  while (!(await lastLink.evaluate((link) => link === document.activeElement)));

  // Expanding the drawer changes what is covered, so the step back with Shift+Tab checks
  // visibility in this state as well.
  await page.getByRole("button", { name: "展开" }).press("Enter");
  await press("Shift+Tab");

  // A wheel event goes to what lies under the pointer, so the pointer has to be over the drawer
  // before it can scroll.
  await page.mouse.move(160, 400);
  await eventually(() => page.mouse.wheel(0, 500).then(() => lastLink.evaluate(isSeen))).toBe(true);
});
