// Pages as they are served: with their first screen in the document, which their code then takes over.
import { expect, test } from "vitest";
import { channelPages, urlOf } from "../../../pages/channel-cross-border/channel.ts";
import { startFailedEvent } from "../../../src/shared/error-notice.ts";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import {
  eventually,
  inTime,
  openMarketplace,
  type PageOptions,
  requested,
  setHidden,
  type TestPage,
} from "../../support/index.ts";

const { marketplace, newPage, openPage } = openMarketplace();

const campaign = "https://pages.vendaro.com/act/winter";
const importChannel = "https://pages.lumeria.com/wow/jinkou/act/index";
const home = urlOf(channelPages.home);

declare global {
  interface Window {
    shifts: string[];
  }
}

/** Runs in the page. */
function recordShifts() {
  window.shifts = [];
  // `buffered` also delivers shifts from before the observer existed. A source may be an element,
  // a text node or a node that is no longer there, hence the three ways to describe it.
  new PerformanceObserver((list) => {
    const entries = list.getEntries() as (PerformanceEntry & { sources: { node?: Element }[] })[];
    for (const { sources } of entries)
      window.shifts.push(...sources.map(({ node }) => node?.outerHTML ?? node?.textContent ?? "gone"));
  }).observe({ type: "layout-shift", buffered: true });
}

/**
 * Joins each exposure into one string, such as "a.b.c.d1,42,1", because a `Set` finds equal
 * strings but not equal arrays.
 */
const exposures = () =>
  marketplace.records
    .entries({ path: /exp|campaign\./i })
    .filter(({ gmkey }) => gmkey === "EXP")
    .map(({ spm, id, pos }) => [spm, id, pos].join());

/**
 * Sends the event for a failed start directly, so that a test needn't wait until the page gives up
 * by itself.
 */
const watchdogFires = `window.dispatchEvent(new Event("${startFailedEvent}"))`;
const retryOn = (page: TestPage) => page.getByRole("status").getByText("加载失败，点击重试");

/**
 * `__earlyTaps` is an array while the code is awaited and undefined afterwards. It is also
 * undefined before the document has set it, so `__INIT_DATA` has to be there too.
 */
const codeIsThere = (page: TestPage) =>
  page.waitForFunction(() => window.__earlyTaps === undefined && !!window.__INIT_DATA);

test.each<[string, PageOptions["device"]]>([
  [campaign, "android"],
  [importChannel, "android"],
  [home, "android"],
  [urlOf(channelPages.discover), "android"],
  [urlOf(channelPages.categories), "android"],
  [campaign, "desktop"],
  [importChannel, "desktop"],
  [home, "desktop"],
])(
  "%s, on %s: the page's code keeps every element, shifts nothing and logs each exposure once",
  async (url, device) => {
    // Holds the loader back so that the served elements can be collected before any code touches
    // them.
    const release = marketplace.faults.hold("rozadere.js");
    const page = await newPage({ device });
    await page.addInitScript(recordShifts);
    await page.goto(url, { waitUntil: "commit" });
    await page.locator("#root .goods").first().waitFor();
    await eventually(() => page.requestedUrls.join()).toContain("rozadere.js");
    const elements = await page.evaluateHandle(async () => {
      // What moves while the document itself arrives is not the code's doing.
      await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
      // The timeout gives shifts from the frames just painted a chance to reach the observer, so
      // that they land in the array that is discarded next.
      await new Promise((resolve) => setTimeout(resolve));
      window.shifts = [];
      // The handle keeps the elements themselves, not their markup, so one that is replaced by an
      // identical copy still counts as lost.
      return [...document.querySelectorAll("#root *")];
    });
    release();
    await codeIsThere(page);
    // An empty list would pass the check for duplicates below, so at least one exposure must have
    // arrived.
    await eventually(() => exposures().length).toBeGreaterThan(0);
    expect(await page.evaluate(() => window.shifts)).toEqual([]);
    // An element that has been taken out of the document is no longer connected. Its old ancestors
    // may still be attached to it, which is how those from the notice are recognised.
    const lost = await elements.evaluate((all) =>
      all.filter((one) => !one.isConnected && !one.closest(".notice")).map((one) => one.outerHTML),
    );
    // The notice's text is made anew each time it changes.
    expect(lost.filter((markup) => !markup.startsWith("<span>年货节"))).toEqual([]);
    expect(exposures()).toEqual([...new Set(exposures())]);
    expect(page.errors).toEqual([]);
  },
);

test.each([campaign, importChannel, home])(
  "%s: the first screen is made for the visitor's region",
  async (url) => {
    // Without the loader, the coupon can come only from the markup that the server made.
    marketplace.faults.set("rozadere.js", { silent: "drop" });
    for (const hng of ["HK%7Czh-TW%7CHKD%7C344", "CN%7Czh-CN%7CCNY%7C156"]) {
      const page = await openPage(url, { device: "android", cookies: { hng } });
      const offers = page.locator(".coupon", { hasText: "寄往香港" });
      expect(await offers.count()).toBe(hng.startsWith("HK") ? 1 : 0);
    }
  },
);

test("the drawer's floors may arrive one after the other without a shift", async () => {
  // The page's code stays away, so the test alone moves the floors.
  marketplace.faults.set("rozadere.js", { silent: "drop" });
  const page = await newPage({ device: "android" });
  await page.addInitScript(recordShifts);
  await page.goto(urlOf(channelPages.discover));
  const shifts = await page.locator(".drawerContainerInner").evaluate(async (drawer) => {
    // A timeout set inside a frame callback runs in a later task, when the frame has normally been
    // painted.
    const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve, 0)));
    // `children` is a live collection; the copy still holds the floors after they have been
    // removed.
    const floors = [...drawer.children];
    for (const floor of floors.slice(1)) floor.remove();
    await painted();
    await painted();
    // Removing the floors may itself shift the layout, so recording starts afresh after that has
    // been painted.
    window.shifts = [];
    for (const floor of floors.slice(1)) {
      drawer.append(floor);
      // Each floor gets a frame of its own. Appended in one go, they would be laid out together
      // and no shift between them could show.
      await painted();
    }
    await painted();
    return window.shifts;
  });
  expect(shifts).toEqual([]);
});

const pageViews = () => marketplace.records.entries({ path: "/m.gif" });

test.each([campaign, importChannel, home])(
  "%s: whoever leaves before the reporters have come leaves a page view and errors behind, once",
  async (url) => {
    // Holds the error reporter, so whatever is logged until the release must come from the page
    // itself.
    const release = marketplace.faults.hold("faultline2.js");
    const query = "?spm=a1.b2.c3.d4&token=0a1b2c3d";
    const page = await openPage(url + query, { device: "android", waitUntil: "commit" });
    await page.locator("#root .goods").first().waitFor();
    // Thrown from a timeout, the error is an uncaught one of the page; thrown directly, it would
    // only make `evaluate` reject.
    await page.evaluate(
      "setTimeout(() => { throw new Error('too early for https://a.test/?token=0a1b2c3d') })",
    );
    await eventually(() => page.errors).toHaveLength(1);

    // They look at something else in between.
    await setHidden(page);
    // The page is hidden twice in all, yet a single page view may result.
    await setHidden(page, false);
    await setHidden(page);
    await eventually(pageViews).toHaveLength(1);
    const errors = () =>
      marketplace.records.entries({ path: "/faultline.3" }).filter(({ type }) => type === "error");
    // The message ends at "https:", so the address and the token in it are not passed on.
    await eventually(errors).toEqual([
      expect.objectContaining({ msg: "Uncaught Error: too early for https:" }),
    ]);
    await setHidden(page, false);
    release();
    await codeIsThere(page);
    await eventually(() => exposures().length).toBeGreaterThan(0);
    // The code that has now arrived must not report the view and the error a second time.
    const [early, ...further] = pageViews();
    expect(further).toEqual([]);
    expect(errors()).toHaveLength(1);

    // A further view within the page counts as ever.
    await page.evaluate('tallyx_queue.push({ action: "tallyx.sendPV", arguments: [] })');
    await eventually(pageViews).toHaveLength(2);

    // The same as that of a visitor who stays.
    const next = await openPage(url + query, { device: "android" });
    // Two views came from the first page, so the third, at index 2, is that of the visitor who
    // stays.
    await eventually(pageViews).toHaveLength(3);
    // These four fields may differ between the two ways of reporting. All others in the usual view
    // must be in the early one with the same values.
    const { lver: _, jsver: __, cna: ___, cache: ____, ...usual } = pageViews()[2]!;
    expect(early).toMatchObject(usual);
    // Searches the queries and bodies of all records, whichever collector they went to.
    expect(JSON.stringify(marketplace.records.all.map(({ query, body }) => query + body))).not.toContain(
      "0a1b2c3d",
    );
    await next.close();
  },
);

test("an error before the reporter has come is reported by it", async () => {
  const release = marketplace.faults.hold("faultline2.js");
  const page = await openPage(campaign, { device: "android", waitUntil: "commit" });
  await page.locator("#root .goods").first().waitFor();
  await page.evaluate("setTimeout(() => { throw new Error('Too early') })");
  // The error must have happened before the release, or the reporter could catch it in the
  // ordinary way.
  await eventually(() => page.errors).toHaveLength(1);
  release();
  await eventually(() => JSON.stringify(marketplace.records.entries({ path: /^\/faultline/ }))).toContain(
    "Too early",
  );
});

test("whoever comes back gets a fresh document, whose countdown is right", async () => {
  const page = await openPage(campaign, { device: "android" });
  const visitId = () => page.evaluate(() => (window.__INIT_DATA as { pvuuid?: string }).pvuuid);
  const firstId = await visitId();
  await page.goto("https://www.vendaro.com/");
  await page.goBack();
  // A new id shows that the document was made again and not restored from the browser's memory or
  // cache.
  expect(await visitId()).not.toBe(firstId);
});

test("the countdown runs once the code is there", async () => {
  const page = await openPage(campaign, { device: "android" });
  await codeIsThere(page);
  const clock = page.getByRole("timer");
  const before = await clock.textContent();
  await eventually(() => clock.textContent()).not.toBe(before);
});

test("a countdown whose code comes late has lost no time", async () => {
  const release = marketplace.faults.hold("pmod-countdown-text");
  const page = await openPage(campaign, { device: "android", clock: "paused", waitUntil: "commit" });
  const secondsLeft = async () => {
    const clock = (await page.getByRole("timer").textContent()) ?? "";
    // Cuts the text into pairs of characters: "013005" becomes 1, 30 and 5, which makes 5405
    // seconds. The text must therefore hold digits only, as a colon would upset the pairs.
    const [hours = 0, minutes = 0, seconds = 0] = (clock.match(/../g) ?? []).map(Number);
    return (hours * 60 + minutes) * 60 + seconds;
  };
  const served = await secondsLeft();
  // A minute passes on the page's clock while the countdown's code is still held.
  await page.clock.runFor(60_000);
  release();
  await eventually(secondsLeft).not.toBe(served);
  // The remainder keeps the difference right when the display wraps at a full day: from 30 down to
  // 86370 is 30 - 86370 + 86400 = 60 seconds.
  expect((served - (await secondsLeft()) + 86_400) % 86_400).toBeGreaterThanOrEqual(60);
});

/** The last one counts. */
async function tapTabs(page: TestPage) {
  for (const name of ["厨房", "茶饮", "厨房"]) await page.getByRole("tab", { name }).tap();
}

test("taps on buttons that have no code yet are answered when they have; a link works at once", async () => {
  const release = marketplace.faults.hold("rozadere.js");
  const page = await openPage(home, { device: "android", waitUntil: "commit" });
  await tapTabs(page);
  // The link is tapped while the loader is still held, so the new page opens without any of the
  // page's code.
  const [opened] = await Promise.all([
    page.context().waitForEvent("page"),
    page.locator(".coupon").first().tap(),
  ]);
  expect(opened.url()).not.toBe("");
  release();
  await page.getByRole("tabpanel").getByText("沁州黄小米").waitFor();
});

test("taps on a floor whose code comes after the others' are answered too", async () => {
  const release = marketplace.faults.hold("pmod-channel-tabs");
  const page = await openPage(home, { device: "android", waitUntil: "commit" });
  // The other code is running by now, but the tabs' own is held; taps from this moment on must be
  // kept for that floor alone.
  await codeIsThere(page);
  await tapTabs(page);
  release();
  await page.getByRole("tabpanel").getByText("沁州黄小米").waitFor();
});

test("an impatient visitor's second tap doesn't undo the first; the header's buttons count too", async () => {
  const release = marketplace.faults.hold("rozadere.js");
  const page = await openPage(importChannel, { device: "android", waitUntil: "commit" });
  await page.locator("#root .goods").first().waitFor();
  // If both taps were replayed on a button that toggles, the second would close what the first had
  // opened.
  for (let taps = 0; taps < 2; taps++) await page.getByRole("button", { name: "更多" }).tap();
  release();
  await page.getByRole("link", { name: "商城首页" }).waitFor();
});

test.each([
  ["that the browser knows of", false],
  ["that the browser hasn't noticed yet", true],
])("code that a lost connection, %s, has cost comes once it is back", async (_, seemsOnline) => {
  marketplace.faults.set("rozadere.js", { silent: "drop" });
  const page = await newPage({ device: "android", clock: "running" });
  // With `seemsOnline` the browser claims a connection throughout. Otherwise it reports none until
  // the test sets `isOnline`.
  await page.addInitScript(
    `Object.defineProperty(navigator, 'onLine', { get: () => ${seemsOnline} || !!window.isOnline })`,
  );
  // Both waits start together, because the request may fail before `goto` returns.
  await Promise.all([
    page.waitForEvent("requestfailed", (request) => request.url().includes("rozadere.js")),
    page.goto(campaign),
  ]);
  if (seemsOnline) await inTime(page, () => retryOn(page).isVisible()).toBe(true);
  marketplace.faults.clear();
  // The flag changes before the event, so a listener that reads `navigator.onLine` finds it true.
  await page.evaluate("isOnline = true; window.dispatchEvent(new Event('online'))");
  await codeIsThere(page);
});

test("code whose loss shows only after the connection is back comes as well", async () => {
  const release = marketplace.faults.hold("rozadere.js");
  const page = await openPage(campaign, { device: "android", waitUntil: "commit" });
  // The page's own scripts have started behind the screen, up to this one.
  await page.locator('script[src*="rozadere.js"]:not([type])').waitFor({ state: "attached" });
  // The event comes while the loader's request is still open, so at this point nothing has been
  // lost that it could bring back.
  await page.evaluate("window.dispatchEvent(new Event('online'))");
  // The failed start must now make the page load anew by itself. The wait for the navigation is
  // set up together with the event so as not to miss it.
  await Promise.all([page.waitForEvent("framenavigated"), page.evaluate(watchdogFires)]);
  release();
  await codeIsThere(page);
});

test.each([campaign, importChannel, home, urlOf(channelPages.discover)])(
  "%s: a screen whose code doesn't come ends with a way to try again, which goes once the code is there",
  async (url) => {
    marketplace.faults.set("rozadere.js", { silent: "drop" });
    const lost = await openPage(url, { device: "android", clock: "running" });
    await inTime(lost, () => retryOn(lost).isVisible()).toBe(true);
    marketplace.faults.clear();
    await retryOn(lost).tap();
    await codeIsThere(lost);

    // The second half covers code that is late but not lost: the offer to retry appears while the
    // request is open, and must vanish without a tap.
    const release = marketplace.faults.hold("rozadere.js");
    const late = await openPage(url, { device: "android", waitUntil: "commit" });
    await late.locator("#root .goods").first().waitFor();
    await late.evaluate(watchdogFires);
    await retryOn(late).waitFor();
    release();
    await codeIsThere(late);
    expect(await retryOn(late).count()).toBe(0);
  },
);

test.each([
  [campaign, "rozadere.js"],
  [campaign, "/@orvq/"],
  [importChannel, "rozadere.js"],
  [importChannel, "/@orvq/"],
  [importChannel, "component-page-start"],
  [home, "rozadere.js"],
])(
  "%s: code comes after a time in which the line led nowhere, %s was lost, and no event tells",
  async (url, lost) => {
    marketplace.faults.set(lost, { silent: "drop" });
    const page = await openPage(url, { device: "android", clock: "paused" });
    // Moves in steps of a second so that failed requests can be noticed between the page's timers,
    // which one jump of ten seconds would hardly allow.
    for (let seconds = 0; seconds < 10; seconds++) await page.clock.runFor(1000);
    // An empty array means that the page still waits for its code and has noted no taps.
    expect(await page.evaluate(() => window.__earlyTaps)).toEqual([]);
    marketplace.faults.clear();
    // No `online` event is sent here, so the page has to try again of its own accord.
    await inTime(page, () => page.evaluate(() => window.__earlyTaps)).toBeUndefined();
  },
);

test("on a slow line, code is asked for a second time only after longer than the document took", async () => {
  marketplace.faults.hold("rozadere.js");
  const page = await newPage({ device: "android", clock: "paused" });
  // Adds 4 seconds to the page's time since navigation, which makes the document look as if it had
  // taken at least that long.
  await page.addInitScript("const now = performance.now(); performance.now = () => now + 4000");
  await page.goto(campaign, { waitUntil: "commit" });
  await inTime(page, () => requested(page, "rozadere.js").length).toBe(1);
  await page.clock.runFor(6000);
  // Six more seconds are not yet reason enough for a second request; the next line then expects
  // one to follow.
  expect(requested(page, "rozadere.js")).toHaveLength(1);
  await inTime(page, () => requested(page, "rozadere.js").length).toBe(2);
});

test.each([
  [campaign, "psolution-vndq-solution"],
  [importChannel, "rozadere.js"],
])("%s: one request that hangs, for %s, doesn't cost the code, which runs once", async (url, stuck) => {
  // `times: 1` holds a single request, so a repeated one gets through.
  const release = marketplace.faults.hold(stuck, { times: 1 });
  const page = await openPage(url, { device: "android", clock: "running", waitUntil: "commit" });
  await page.locator("#root .goods").first().waitFor();
  await inTime(page, () => page.evaluate(() => window.__earlyTaps)).toBeUndefined();
  // The held answer arrives after the code has started, and must neither define modules again nor
  // cause an error.
  release();
  await page.waitForLoadState("networkidle");
  expect([page.errors, page.logs.filter((text) => text.includes("defined more than once"))]).toEqual([
    [],
    [],
  ]);
});

test.each([campaign, importChannel])("%s: links work without the CDN", async (url) => {
  marketplace.faults.set(assetsHost, { silent: "drop" });
  const page = await openPage(url, { device: "android" });
  const [opened] = await Promise.all([
    page.context().waitForEvent("page"),
    page.locator(".category").first().tap(),
  ]);
  await opened.waitForURL(/q=/);
});

test("a narrow window on a computer gets a phone's page", async () => {
  const page = await openPage(campaign, { device: "phone" });
  await page.getByText("今日必抢").waitFor();
  // The server has sent no first screen here, as the missing `__INIT_DATA` shows, so the event
  // below must not bring up the offer to retry.
  expect(await page.evaluate(() => [window.__detectedDevice, window.__INIT_DATA])).toEqual([
    "phone",
    undefined,
  ]);
  await page.evaluate(watchdogFires);
  expect(await retryOn(page).count()).toBe(0);
  expect(page.errors).toEqual([]);
});
