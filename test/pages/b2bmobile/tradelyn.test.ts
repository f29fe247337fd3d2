/*
 * Checks how the shop's pages send a visitor to the app, by a tap, a dialog or by themselves, and
 * to a store when the app doesn't open. The suite in `describe.each` runs the same expectations
 * against two buckets; the tests after it cover automatic attempts, stored history and failing
 * resources. The evidence is the list of URLs that the page requested, read through `deepLinks`,
 * and the actions that reached the collector. Many URLs carry `not_auto_evoke=true`, so that an
 * automatic attempt doesn't add links of its own.
 */
import { describe, expect, test } from "vitest";
import { eventually, inTime, requested, setHidden, type TestPage } from "../../support/index.ts";
import { currentPopup, offerInstall, openTradelyn, site } from "./support.ts";

const { marketplace, newPage, openPage, openBarePage, open, actions, everythingLogged } = openTradelyn();

const productPage = `${site}/product/1600101/orange.html`;
/**
 * The maker's name isn't in this string, so the page has to recognise the phone by its model.
 */
const xiaomi = "Mozilla/5.0 (Linux; Android 12; Redmi 9 Build/SKQ1) Chrome/126.0.0.0 Mobile Safari/537.36";

const deepLinks = (page: TestPage) =>
  page.requestedUrls.filter((url) => url.startsWith("divizeviv:")).map((url) => new URL(url));
/**
 * Without a link, or without the parameter, this parses "null" and returns null, so that a poll
 * can go on instead of failing on undefined.
 */
const sceneOf = (link: URL | undefined) => JSON.parse(link?.searchParams.get("__sceneInfo") ?? "null");

/** On a phone a store's link leaves the page where it is. */
const keepPageOnStoreLinks = () =>
  marketplace.faults.set("play.google.com", { response: { status: 204, body: "" } });

describe.each([
  { bucket: "footer", closeDialog: "#force-cancel", openInDialog: "#force-download" },
  { bucket: "library", closeDialog: "#call-app-dialog-close", openInDialog: "#call-app-dialog-open" },
])("with the $bucket promoting", ({ bucket, closeDialog, openInDialog }) => {
  // It already begins with `?`, so tests append further parameters with `&`.
  const query = `?bucket=${bucket}&not_auto_evoke=true`;

  test("a tap opens the app's page with the scene, and without the app its store", async () => {
    // `%E0%A4%A` is a broken escape on which `decodeURIComponent` throws. The page must still read
    // `src=mail` and end without errors.
    const page = await open(`${productPage}${query}&src=mail&broken=%E0%A4%A`);
    await page.locator(closeDialog).waitFor();
    // Escape has to wait for the dialog above. The tap comes after it, with the dialog out of the
    // way, and the closing is reported as `cancel`.
    await page.keyboard.press("Escape");
    await page.getByText("Order in the app").click();
    expect(actions()).toContain("cancel");
    await inTime(page, () => page.url()).toContain("play.google.com");

    const [link] = deepLinks(page);
    expect(link?.href).toMatch(/^divizeviv:\/\/detail\?id=1600101&.*ck=detail_order/);
    expect(sceneOf(link)).toEqual({ type: "trafficSrc", data: { trafficSrc: "mail" } });
    // The store's `referrer` is a query string inside a query parameter: the outer `searchParams`
    // decodes it once, and the second parse splits it into its own fields.
    const referrer = new URLSearchParams(new URL(page.url()).searchParams.get("referrer")!);
    expect(referrer.get("schema")).toContain("divizeviv://detail?id=1600101");
    // Only the footer describes the phone in the campaign; with the library the field is absent,
    // so `get` gives null.
    expect(referrer.get("utm_campaign")).toBe(
      bucket === "footer" ? "msite:Android-14|Google-Pixel 8|Chrome Mobile-126" : null,
    );
    expect(requested(page, "/dynamiclink")).toHaveLength(1);
    expect(page.requestedUrls.join()).not.toContain("ctoken");
    expect(page.errors).toEqual([]);
  });

  test("a Xiaomi phone tries three stores in turn, and none once the app has opened", async () => {
    // A 204 answer leaves the browser on its current document, so the page's timers live on to try
    // the next store. Otherwise the first store would end the chain.
    keepPageOnStoreLinks();
    const page = await open(productPage + query, { userAgent: xiaomi });
    // `exec` gives an array with the matched start, which `flatMap` unpacks, or null, which
    // becomes an empty list. A link to the second store is thus reduced to `mimarket`, and the
    // order is easy to compare.
    const stores = () => page.requestedUrls.flatMap((url) => /^mimarket|^https:\/\/play/.exec(url) ?? []);
    await page.locator(openInDialog).dispatchEvent("click");
    await inTime(page, stores).toEqual(["https://play", "mimarket", "https://play"]);

    await page.clock.runFor(1000);
    // Click, blur and visibility change run in one script, so no timer can fire between them and
    // the app counts as opened before a store is due.
    await page.evaluate(`document.querySelector("${openInDialog}").click(); dispatchEvent(new Event("blur"));
      document.dispatchEvent(new Event("visibilitychange"))`);
    await inTime(page, actions).toContain("wakeupSuccess");
    await page.clock.runFor(5000);
    // The three are those of the first tap; five more seconds have added none for the second.
    expect(stores()).toHaveLength(3);
  });

  test("whoever comes back from a store's page is not sent to the next store", async () => {
    keepPageOnStoreLinks();
    const page = await open(productPage + query, { userAgent: xiaomi });
    const stores = () => page.requestedUrls.filter((url) => /^mimarket|^https:\/\/play/.test(url));
    await page.locator(openInDialog).dispatchEvent("click");
    await inTime(page, stores, 100).not.toEqual([]);
    // These events imitate leaving for the store and coming back, while the real document stays.
    await page.evaluate(
      `dispatchEvent(new Event("pagehide")); document.dispatchEvent(new Event("visibilitychange"))`,
    );
    for (let second = 0; second < 5; second++) await page.clock.runFor(1000);
    // One store has certainly been tried, and a second may have been before the events came. A
    // third would mean that the chain went on after the return.
    expect(stores().length).toBeLessThan(3);
  });

  test("an iPhone's dialog goes through the dynamic link, and a list item on to its web page", async () => {
    const page = await open(`${site}/trade/search${query}&SearchText=tea`, { device: "iphone" });
    await page.click(openInDialog);
    await page.waitForURL(/apps\.apple\.com/);
    const [click] = marketplace.records.find({ path: "/dynamiclink" });
    expect(click?.entries[0]?.schema).toMatch(/^divizeviv:\/\/list\?keyword=tea&/);

    // The store replaced the page, so Back returns to the list, where the dialog has to be closed
    // again before an item can be tapped.
    await page.goBack();
    await page.click(closeDialog);
    await page.getByText("Smoked black tea").click();
    await inTime(page, () => page.url()).toContain(`${site}/product/1600106/`);
  });

  test("an affiliate's click on another host goes along", async () => {
    const page = await open("https://sale.tradelyn.com/harvest?cps=click-42");
    // The frame is looked up anew on each poll, since it may not be there yet; a missing one gives
    // undefined and another round.
    const frame = () => page.frames().find((frame) => frame.url().includes("store-proxy"));
    // Storage belongs to one origin, so two hosts can share the click only through this frame.
    // Going on before it is written could lose the click.
    await eventually(() => frame()?.evaluate("localStorage.__Msite_download_cps")).toContain("click-42");
    await page.goto(productPage + query);
    await page.click(closeDialog);
    await page.getByText("Chat now").click();
    await eventually(() => sceneOf(deepLinks(page)[0])).toEqual({
      type: "cpsClickId",
      data: { cpsClickId: "click-42" },
    });
  });

  test("dialog, sign-in and add-to-desktop take turns", async () => {
    const page = await open(`${site}/${query}&third-one-tap-login=true&lang=ar_SA`);
    const close = { dialog: page.locator(closeDialog), signIn: page.getByText("No thanks") };
    // Whichever is queued first shows at once: the footer's own dialog comes before sign-in starts.
    await eventually(() => page.evaluate(() => window.PopupManager?.quque().length)).toBe(1);
    await offerInstall(page, "dismissed");
    // Which of the two comes first differs, so the loop takes the order from the page. In either
    // order the offer to install must stay hidden until both are closed.
    const isDialogFirst = (await currentPopup(page)) === "force-download-app-wrap";
    for (const control of isDialogFirst ? [close.dialog, close.signIn] : [close.signIn, close.dialog]) {
      await inTime(page, () => control.isVisible()).toBe(true);
      expect(await page.locator(".add-to-desktop-wrap").isVisible()).toBe(false);
      await control.click();
    }
    await page.getByText("أضف الآن").click();
    await eventually(actions).toContain("cancelled");
    expect(await currentPopup(page)).toBeUndefined();
    // `scrollWidth` grows when something sticks out sideways, which this right-to-left page must
    // avoid.
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(390);
    expect(page.errors).toEqual([]);
  });

  test("the app opens also where storage is refused", async () => {
    const page = await newPage({ device: "android" });
    // Even touching these properties throws, as in a browser that blocks storage, so a check for
    // their presence is no protection. The getters are in place before the page's code runs.
    await page.addInitScript(`for (const name of ["localStorage", "sessionStorage"])
      Object.defineProperty(window, name, { get() { throw new Error("refused"); } });
      Object.defineProperty(document, "cookie", { get() { throw new Error("refused") }, set() { throw new Error("refused") } });`);
    await page.goto(`${productPage}${query}&showForce=true`);
    await page.click(openInDialog);
    await eventually(() => deepLinks(page)).toHaveLength(1);
    expect(page.errors).toEqual([]);
  });
});

test("the footer tries the app once by itself, without the store, and reports a wrapped app's launch", async () => {
  const page = await open(`${site}/?from=desktop_twa&adId=ad-1`);
  await eventually(actions).toEqual(expect.arrayContaining(["evokeTime", "wakeupStart", "fromGoogleAds"]));
  // Five seconds give a store link or a second attempt time to appear. After them there is still
  // one deep link, and the page is still on the site.
  await page.clock.runFor(5000);
  expect(deepLinks(page).map(({ host }) => host)).toEqual(["sc-home"]);
  expect(page.url()).toContain(site);
  expect(everythingLogged()).not.toContain("ctoken");
});

test.each(["footer", "library"])(
  "for an iPhone's automatic attempt of the %s, the page itself follows the link",
  async (bucket) => {
    // Both cases allow the automatic attempt; `enabled` is true for the library alone.
    const data = { enabled: bucket === "library", wap_auto_evoke: { enabled: true } };
    marketplace.faults.set("/drainage/strategy", { response: { body: JSON.stringify({ data }) } });
    const page = await open(productPage, { device: "iphone" });
    await eventually(() => deepLinks(page)).toHaveLength(1);
    // Safari hands no frame's URL to an app.
    expect(await page.locator('iframe[src^="divizeviv:"]').count()).toBe(0);
  },
);

test("the footer remembers the session's last nine pages, and counts its steps", async () => {
  const page = await newPage({ device: "android" });
  const earlier = Array.from({ length: 9 }, (_, index) => ({ page: "list", pageSchema: `keyword=${index}` }));
  // The script runs in each new document. `??=` fills the list only where there is none, so it
  // can't overwrite what the page has stored since.
  await page.addInitScript(`sessionStorage["user-visit-page-list"] ??= '${JSON.stringify(earlier)}'`);
  await page.goto(`${productPage}?bucket=control&not_auto_evoke=true`);
  // Nine entries are there already, keywords 0 to 8. The visit pushes out keyword 0 and goes to
  // the end, so the list stays at nine.
  await eventually(() => page.evaluate(() => ({ ...sessionStorage }))).toMatchObject({
    "user-visit-page-list": JSON.stringify([
      ...earlier.slice(1),
      { page: "detailById", pageSchema: "id=1600101" },
    ]),
    "global-detail-step": "1",
    "global-user-step": "1",
  });
});

test("the library's automatic attempt happens even if the strategy comes after the load event", async () => {
  const data = { enabled: true, wap_auto_evoke: { enabled: true, executionTime: "AFTER_DOM_LOADED" } };
  const release = marketplace.faults.hold("/drainage/strategy", {
    response: { body: JSON.stringify({ data }) },
  });
  const page = await open(productPage);
  // The strategy is held until the load event is over, so code that only then began to listen for
  // that event would wait forever.
  await page.waitForLoadState("load");
  // Jumping a minute ahead lets timers due by then fire, and the pause stops others from following
  // on their own. What is left to start the attempt is the late answer.
  await page.clock.pauseAt(Date.now() + 60_000);
  release();
  await eventually(() => deepLinks(page)).toHaveLength(1);
  await setHidden(page);
  await inTime(page, actions).toContain("wakeupSuccess");
});

test("the library's sheet can be closed on a phone held sideways", async () => {
  const page = await open(`${site}/?bucket=library_sheet`, { viewport: { width: 740, height: 320 } });
  // The click is itself a check: it fails if the button can't be brought into a view 320 pixels
  // high.
  await page.click("#call-app-dialog-close");
  expect(await page.locator(".call-app-layer").count()).toBe(0);
});

test("markup in the search word stays text", async () => {
  // The quote and bracket would end a double-quoted attribute and open an element. The test's own
  // markup puts the word in single quotes, where it is harmless, so an `img` could only come from
  // the footer's script.
  const word = `"><img src=x onerror=alert(1)>`;
  const page = await openBarePage({
    url: `${site}/showroom/x.html?not_auto_evoke=true`,
    device: "android",
    cookies: { drainage_bucket: "footer" },
    before: 'assestsVersion = { globalFooter: "1.0.0" }',
    body: ({ scripts }) =>
      `<body data-spm="7843667"><input name="SearchText" value='${word}'><script src="${scripts("global-footer")}"></script>`,
  });
  expect(await page.getAttribute("#force-download", "data-schema-params")).toBe(`biz=seo&keyword=${word}`);
  expect(await page.locator("img").count()).toBe(0);
});

test("a storage frame that hangs doesn't keep the page loading, and is tried again afterwards", async () => {
  // Only the first request hangs. The page must finish loading in spite of it, and the second
  // attempt gets through.
  marketplace.faults.set("store-proxy", { silent: "hang", times: 1 });
  const page = await open(`${productPage}?not_auto_evoke=true`);
  await inTime(page, () => page.evaluate("document.readyState")).toBe("complete");
  await eventually(() => page.evaluate("__StoreProxyReady3")).toBe(true);
});

test.each([
  ["global-footer/1.0.0/index.js", "hang"],
  ["index.css", "drop"],
  ["splittra", "drop"],
  ["/drainage/strategy", "drop"],
] as const)("with %s set to %s, the page shows and its links work", async (where, silent) => {
  marketplace.faults.set(where, { silent });
  // With a script that hangs, later load events may not come, so only the start of the response is
  // awaited.
  const page = await openPage(`${site}/`, { device: "android", waitUntil: "commit" });
  await page.getByText("Raw mountain honey").click({ noWaitAfter: true });
  await page.getByRole("heading", { name: "Raw mountain honey" }).waitFor();
  // The link itself names the store, so it leads somewhere even if no script takes over the tap.
  expect(await page.getByText("Order in the app").getAttribute("href")).toContain("play.google.com");
  expect(page.errors).toEqual([]);
});
