// What visitors come for, and the records of it, in both engines.
import { expect, test } from "vitest";
import { html } from "../../devserver/server/api.ts";
import { Carts } from "../../devserver/services/cart/carts.ts";
import { Orders } from "../../devserver/services/orders/state.ts";
import { reportStartFailure, watchForBlankPage } from "../../src/loader/shell.ts";
import { openInEitherEngine } from "../support/either-engine.ts";
import { eventually, passRobotCheck, robotCheckOverlay } from "../support/index.ts";
import { items, itemUrl, tap } from "../support/item-page.ts";
import { waitForLateRecords } from "../support/open-marketplace.ts";
import { watchTraffic } from "../support/traffic.ts";
import type { StepPage } from "../support/webkit-page.ts";

/**
 * Every test below takes its pages and its marketplace from this one call, so a fault that is set
 * here hits the very services that the page talks to, and the records are read from the same
 * place.
 */
const { marketplace, openPage, openBarePage } = openInEitherEngine();

/**
 * Sorted because records come in whatever order the network brings them. Duplicates stay in the
 * list: two records of one path give two entries, so comparing the whole list also shows that
 * nothing was sent twice.
 */
const arrived = (path: RegExp) =>
  marketplace.records
    .find({ path })
    .map((record) => record.path)
    .sort();

test("an item goes into the cart past the gateway's robot check, and is bought; each tap is recorded once", async () => {
  // Good for one request: the one that follows the passed check gets an answer, and the cart can
  // end up with an amount of 1.
  marketplace.faults.set("addbag", { refusal: "robotCheck", times: 1 });
  const page = await openPage(itemUrl(items.tea));
  // The names are tapped from left to right, one screen after the other. The visitor starts as a
  // guest, so the sign-in only comes up once the variant is confirmed.
  await tap(page, "加入购物车", "五年陈", "确定", "登录");
  await passRobotCheck(robotCheckOverlay(page));
  await page.getByText("加入购物车成功").waitFor();
  // The variant isn't tapped again: the choice made for the cart has to carry over to the
  // purchase.
  await tap(page, "立即购买", "确定", "提交订单");
  await page.getByText("订单已提交").waitFor();
  // For arrays toMatchObject compares the length too, so a second cart line, from a request
  // repeated after the check, would fail here.
  expect(marketplace.state(Carts).list("暖冬小站")).toMatchObject([{ itemId: items.tea, amount: 1 }]);
  expect([...marketplace.state(Orders).values()]).toMatchObject([{ amount: 1 }]);
  // The list is in alphabetical order because arrived sorts, not in the order of the taps. It is
  // polled, since records may come after the order is placed.
  await eventually(() => arrived(/Click$|addCartSuccess|[.]goToOrderPage/)).toEqual(
    [
      "addCartBtnClick",
      "addCartSkuBtnClick",
      "addCartSuccess",
      "buyNowClick",
      "buyNowSkuBtnClick",
      "goToOrderPage",
    ].map((step) => `/h5-vndq.h5-vndq-detail.${step}`),
  );
});

// Each row holds a function and not a page, because the delays have to be set before anything is
// loaded.
test.each<[string, () => Promise<StepPage>]>([
  ["an item's first image", () => openPage(itemUrl(items.tea))],
  ["a short page", () => openPage("https://landing.vendaro.com/dealora/selection")],
  [
    "the notice on a blank page",
    () =>
      openBarePage({
        url: "https://pages.vendaro.com/blank",
        // The inline code stands ahead of the external script, which holds up the parser while it
        // loads. What watches for a blank page is therefore already running during the wait.
        body: (tools) => `<main id="root"></main><script>${watchForBlankPage()}${reportStartFailure}</script>
<script src="${tools.scripts("rozadere")}"></script>`,
      }),
  ],
])("%s can be seen while the page's scripts are on their way", async (_, open) => {
  // Four seconds leave a wide gap between a page that paints by itself and one that waits for the
  // script.
  marketplace.faults.set("rozadere", { delayMs: 4000 });
  // Images in the first layout would do for WebKit.
  marketplace.faults.set(".svg", { delayMs: 1000 });
  const page = await open();
  // Both times count from the start of the same navigation, so they can be compared. A script that
  // starts at 50 ms and takes 4010 ms ends at 4060, and a paint at 300 passes. Without a paint
  // entry the time falls back to 0, which the check for more than 0 turns into a failure.
  const [paintedAtMs = 0, scriptAtMs] = await page.evaluate(() => {
    const [paint] = performance.getEntriesByName("first-contentful-paint");
    const script = performance.getEntriesByType("resource").find(({ name }) => name.includes("rozadere"))!;
    return [paint?.startTime, script.startTime + script.duration];
  });
  expect(paintedAtMs).toBeGreaterThan(0);
  expect(paintedAtMs).toBeLessThan(scriptAtMs!);
});

test.each([
  ["activity page", "https://pages.lumeria.com/wow/act/origin-week"],
  ["import channel", "https://pages.lumeria.com/wow/jinkou/act/index"],
])("each visit of the %s is one page view, also with what the last one has stored", async (_, url) => {
  // Compares only the beginning of the recorded address, so a view still counts when the page has
  // added something to its URL.
  const pageViewsOf = (page: string) =>
    marketplace.records.entries({ path: "/m.gif" }).filter(({ _p_url }) => String(_p_url).startsWith(page))
      .length;
  const page = await openPage(url);
  await eventually(() => pageViewsOf(url)).toBe(1);
  await page.reload();
  await eventually(() => pageViewsOf(url)).toBe(2);
  // Marks this very window. The property is read back so that evaluate returns a plain true and
  // not the window object, which can't be handed over as a value.
  await page.evaluate(() => Object.assign(window, { isKept: true }).isKept);
  const item = itemUrl(items.tea);
  await page.goto(item);
  await eventually(() => pageViewsOf(item)).toBe(1);
  await page.goBack();
  // A page that the browser has kept isn't opened anew.
  const isKept = await page.evaluate(() => "isKept" in window);
  // First visit and reload make 2. A page from the browser's back/forward cache still has the mark
  // and doesn't start again, so it stays at 2; one that is loaded anew has lost the mark and
  // counts a third view.
  await eventually(() => pageViewsOf(url)).toBe(isKept ? 2 : 3);
});

test("whoever comes back to the campaign finds the good that they have looked at where it was", async () => {
  const page = await openPage("https://pages.vendaro.com/act/winter?force_no_cbmq=true");
  const good = page.locator("a[href*='item.htm']").first();
  await good.waitFor();
  // Content that is still on its way could push the link down after it has been measured.
  await eventually(() => page.evaluate(() => document.readyState)).toBe("complete");
  // The distance from the top of the viewport, not of the document, so it covers scroll position
  // and layout together. Rounding keeps fractions of a pixel from failing the comparison.
  const topPx = () => good.evaluate((link) => Math.round(link.getBoundingClientRect().top));
  await good.evaluate((link) => link.scrollIntoView());
  const leftAtPx = await topPx();
  await page.goto(itemUrl(items.tea));
  await page.goBack();
  // Polled, because the floors above the link have to be back before it can stand where it was.
  await eventually(topPx).toBe(leftAtPx);
});

test("where the page hasn't opened the app by itself, a tap follows the app's universal link", async () => {
  watchTraffic(marketplace);
  const page = await openPage("https://pages.vendaro.com/act/winter");
  await tap(page, "现在打开");
  // Where the app isn't there, that link leads to its download.
  await eventually(() => page.evaluate(() => location.pathname)).toMatch(/wakeup-transit\/pages\/download$/);
});

test("on a site whose frames get no session, the visitor signs in on the account service's page", async () => {
  // Browsers send this header with the value iframe when they load a frame's document. Only those
  // responses lose their cookies; a sign-in in the whole window still gets its session, which the
  // second half of the test depends on.
  marketplace.intercept = ({ headers }, response) =>
    headers["sec-fetch-dest"] === "iframe"
      ? { ...response, headers: { ...response.headers, "set-cookie": [] } }
      : response;
  // The button shows the outcome if there is one. The empty second handler takes a rejection, so
  // that it doesn't become an unhandled one.
  const page = await openBarePage({
    url: "https://www.lumeria.com/bare",
    scripts: ["gatx", "login"],
    body: `<button onclick="lib.login.goLoginAsync().then((outcome) => (this.textContent = outcome), () => {})">买</button>`,
  });
  await tap(page, "买");
  // This sign-in is sent from the frame, and its session is lost with the cookies. The page then
  // has to move the whole window to the sign-in page, where the next tap signs in again.
  await page.frameLocator("iframe").getByRole("button", { name: "登录" }).click();
  await eventually(() => page.evaluate(() => location.href)).toMatch(/login\.htm/);
  await tap(page, "登录");
  await eventually(() => page.evaluate(() => location.href)).toBe("https://www.lumeria.com/bare");
  expect(await page.evaluate(() => window.lib!.login!.getUserNick!())).toBe("暖冬小站");
});

test("Back closes a form that has opened by itself, and keeps what was typed", async () => {
  const page = await openPage("https://merchant.lumeriaglobal.com/cn?showSubmit=true");
  const brand = page.locator("[name=brandName]");
  await brand.click();
  // Setting a value by script fires no event, so the input event that typing causes is sent by
  // hand. It bubbles, to reach listeners on the form or above it as well.
  await brand.evaluate((input) => {
    (input as HTMLInputElement).value = "Green Hill";
    input.dispatchEvent(new Event("input", { bubbles: true }));
  });
  // The form has its own entry in the history by now. Going back before that would leave the page
  // instead of closing the form.
  await eventually(() => page.evaluate(() => history.state?.covers)).toBe(1);
  await page.goBack();
  await brand.waitFor({ state: "hidden" });
  await page.locator(".intention-form-popup").click();
  expect(await brand.evaluate((input) => (input as HTMLInputElement).value)).toBe("Green Hill");
});

test("what ends because the visitor leaves is no error to any reporter", async () => {
  marketplace.addRoute({ host: "www.vendaro.com", path: "/next", handle: () => html("<p>Next</p>") });
  // These requests don't end by themselves, so whatever ends them is the visitor's leaving.
  marketplace.faults.set("/slow", { silent: "hang" });
  // The old page lives on for a second and a half after the click, with its requests still open.
  marketplace.faults.set("/next", { delayMs: 1500 });
  // All the reporters run on one page, next to each kind of request that leaving can cut off: a
  // fetch whose rejection nobody handles, one that is handled, an XMLHttpRequest, a script and a
  // style sheet.
  const page = await openBarePage({
    url: "http://www.vendaro.com/first",
    head: '<meta name="vuz-config" content="env=prod"><meta name="data-spm" content="a1.b2">',
    before: `__vigilo_conf = { bid: "shop", ready: true, delay: false, plugins: ["jserror", "interface", "resource"] };`,
    scripts: [
      "code-tracker",
      "faultline2",
      "tracker",
      "vigilo-complete",
      "obsly-reporter",
      "rerad-logger",
      "tallyx",
      "kelvapm",
    ],
    body: `<a href="/next">Go on</a><script>
      obslyReporter({ bid: "shop", delay: false }).installAll();
      _apm("create", { pid: "64a1f0c2b7e94d3a8c5f6e10" });
      Tracker({ pid: "shop" }).install();
      fetch("/slow");
      fetch("/slow").catch(() => {});
      const request = new XMLHttpRequest();
      request.open("GET", "/slow");
      request.send();
      const load = (tag, options) => document.body.append(Object.assign(document.createElement(tag), options));
      // Before that, they would hold up the load event.
      onload = () => setTimeout(() => {
        load("script", { src: "/slow.js" });
        load("link", { rel: "stylesheet", href: "/slow.css" });
      });
    </script>`,
  });
  // Shows that reporting has begun before the visitor leaves. Otherwise an empty result at the end
  // would prove little.
  await eventually(() => arrived(/apm_web/)).not.toEqual([]);
  await page.getByRole("link", { name: "Go on" }).click();
  await page.getByText("Next").waitFor();
  await waitForLateRecords(marketplace);
  // Turned into text, so that an error is found in whatever field a reporter puts it.
  const entries = marketplace.records.all.flatMap((record) =>
    record.entries.map((entry) => JSON.stringify(entry)),
  );
  // The first part matches the hanging addresses, as in /slow.js or a quoted "/slow"; the others
  // are the wording of WebKit and Chromium for a fetch that failed.
  expect(entries.filter((entry) => /\/slow[".]|load failed|failed to fetch/i.test(entry))).toEqual([]);
});

test("the records of a tap that leaves the page arrive, each once, also when the visitor comes back", async () => {
  // One click makes four numbered records, /tap.0 to /tap.3, and one with each of three other
  // reporters, all before the browser follows the link.
  const page = await openBarePage({
    url: "http://www.vendaro.com/first",
    head: `<meta name="spm-id" content="a1.b2"><meta name="statora-beaconry-timeout" content="1000">`,
    scripts: ["tallyx", "faultline2", "tracker", "code-tracker"],
    body: `<a href="/next" onclick="record()">Buy</a><script>
      const tracker = new Tracker({ pid: "shop", useSendBeacon: false });
      function record() {
        for (let i = 0; i < 4; i++) tallyx.record("/tap." + i, "CLK", "a=" + i, "GET");
        tracker.log("tap", { code: 11 });
        Faultline2.push({ msg: "tap", sampling: 1 });
        tesTrackIme("tap", ["tap"]);
      }
    </script>`,
  });
  marketplace.addRoute({ host: "www.vendaro.com", path: "/next", handle: () => html("<p>Next</p>") });
  // The next page is there before the collector has responded.
  marketplace.faults.set("/tap.", { delayMs: 700 });
  // Needed after the way back as well, since the page may have been loaded anew and its logger may
  // not be ready. The double negations give evaluate plain booleans to return.
  const loggerStarts = () =>
    eventually(() => page.evaluate(() => !!window.tallyx?.spm_ab && !!window.tallyx.record)).toBe(true);
  await loggerStarts();
  await page.getByRole("link", { name: "Buy" }).click();
  await page.getByText("Next").waitFor();
  await page.goBack();
  await loggerStarts();
  // The logger has stopped waiting for its requests, and reports none.
  await eventually(() =>
    page.evaluate(() => Object.keys(window).filter((name) => /^_img_/.test(name))),
  ).toEqual([]);
  // A record made after the return. It shows that the logger works again, and the whole list is
  // compared only once it has arrived.
  await page.evaluate(() => window.tallyx?.record?.("/tap.last", "CLK", "", "GET"));
  await eventually(() => arrived(/tap\.last/)).toHaveLength(1);
  // The pattern also takes in logger.error, which the list doesn't have, so a single such record
  // fails the test, as does any tap that arrives twice.
  await eventually(() => arrived(/tap\.|fsp\.1|codetrack\.1\.3|logger\.error/)).toEqual([
    "/codetrack.1.3",
    "/fsp.1.1",
    "/tap.0",
    "/tap.1",
    "/tap.2",
    "/tap.3",
    "/tap.last",
  ]);
  // The reporter also sends records of its own.
  const taps = () =>
    marketplace.records.find({ path: "/faultline.3" }).filter(({ body }) => /msg\W\w*tap/.test(String(body)));
  // The pattern accepts msg=tap and also the escaped msg%3Dtap, where the percent sign is the one
  // separator and 3D belongs to the word before tap.
  await eventually(taps).toHaveLength(1);
});
