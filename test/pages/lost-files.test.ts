// What all documents do about scripts and images that don't arrive.
import { expect, test } from "vitest";
import { assetsHost } from "../../src/shared/settings/cdn.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import { eventually, inTime, openMarketplace, type TestPage } from "../support/index.ts";

const { marketplace, newPage, openPage } = openMarketplace();

// The fault is lifted before the event is fired, so the page's first attempt after "online"
// already finds a working line. The event is made by hand; the browser itself never goes offline.
test.each([
  ["https://pages.lumeria.com/wow/act/weekly-market", "赣南脐橙"],
  ["https://landing.vendaro.com/dealora/selection", "赣南脐橙"],
  ["https://page.chimeo.com/wow/chimeo/default/mobilev2-home", "会议纪要"],
  ["https://pages.lumeria.com/wow/act/origin-week", "赣南脐橙"],
])("%s: scripts that a lost connection has cost come once it is back", async (url, text) => {
  marketplace.faults.set(assetsHost, { silent: "drop" });
  const page = await newPage({ device: "android" });
  await page.goto(url);
  marketplace.faults.clear();
  await page.evaluate("window.dispatchEvent(new Event('online'))");
  await eventually(() => page.locator("body").innerText()).toContain(text);
});

test.each([
  ["https://detail.lumeria.com/item.htm?id=680412350017", "item-boot.js", "立即购买"],
  ["https://www.lumeria.com/", "rozadere.js", "赣南脐橙"],
  ["https://www.vendaro.com/", "vendaro-goods.js", "赣南脐橙"],
  ["https://pages.lumeria.com/wow/act/origin-week", "markup-page-start", "赣南脐橙"],
  ["https://landing.vendaro.com/dealora/selection", "cell-runtime", "赣南脐橙"],
  ["https://page.chimeo.com/wow/chimeo/default/mobilev2-home", "official-page", "会议纪要"],
])("%s: a single broken connection, for %s, costs nothing", async (url, script, text) => {
  // Only the first matching request breaks, so the text can appear only if the page asks for the
  // script again.
  marketplace.faults.set(script, { silent: "drop", times: 1 });
  const page = await openPage(url, { device: "desktop" });
  await eventually(() => page.locator("body").innerText()).toContain(text);
  expect(page.errors).toEqual([]);
});

// Each row has the page, the files that are lost, the text that it shows without them, and the
// text that it shows once it is whole.
test.each([
  ["https://page.chimeo.com/wow/chimeo/default/mobilev2-home", assetsHost, "页面加载失败", "会议纪要"],
  ["https://pages.vendaro.com/act/winter", "rozadere.js", "赣南脐橙", "坏果包赔"],
  ["https://detail.lumeria.com/item.htm?id=680412350017", "detail-m/", "页面没有加载出来", "立即购买"],
  ["https://pages.vendaro.com/act/winter?zvh_ssr=off", "/@orvq/", "服务竟然出错了", "赣南脐橙"],
])("%s: an 'online' on a line that leads nowhere costs nothing", async (url, lost, kept, awaited) => {
  marketplace.faults.set(lost, { silent: "drop" });
  const page = await newPage({ device: "android", clock: "running" });
  const text = () => page.locator("body").innerText();
  await page.goto(url);
  await inTime(page, text).toContain(kept);
  const { host } = new URL(url);
  // Now the page's own host is gone too. A reload at this point would swap the text for the
  // browser's error page.
  marketplace.faults.set(host, { silent: "drop" });
  // The listener is set up before the event, so that an immediate failure isn't missed.
  const failed = page.waitForEvent("requestfailed", (request) => request.url().includes(host));
  await page.evaluate("window.dispatchEvent(new Event('online'))");
  await page.clock.runFor(5000);
  await failed;
  expect(await text()).toContain(kept);
  // Nothing tells the page that the line leads somewhere again.
  marketplace.faults.clear();
  // There is no second "online" here: the page has to keep trying by itself.
  await inTime(page, text).toContain(awaited);
});

test("a page that is still blank in the next tunnel says so instead of opening anew", async () => {
  // Hanging requests raise no error event, so the page can't learn of the loss from its scripts.
  // They also hold up the load event, hence "commit" below.
  marketplace.faults.set(assetsHost, { silent: "hang" });
  const page = await newPage({ device: "android", clock: "paused" });
  await page.goto("https://pages.vendaro.com/act/winter?zvh_ssr=off", { waitUntil: "commit" });
  await page.locator("#root").waitFor({ state: "attached" });
  // The mark lives on window and vanishes with the document, so finding it later proves that the
  // page was not opened anew. The line comes back and goes again within one script, before any
  // answer can arrive.
  await page.evaluate(
    "isSamePage = true; for (const type of ['online', 'offline']) window.dispatchEvent(new Event(type))",
  );
  await page.clock.runFor(20_000);
  await page.getByRole("alert").waitFor();
  expect(await page.evaluate("window.isSamePage")).toBe(true);

  // It wants to, once the line is back. If it recovers before that succeeds, it has no reason any more.
  const { host } = new URL(page.url());
  // With its host dropped, the page's question about itself fails and the wish to open anew stays
  // pending.
  marketplace.faults.set(host, { silent: "drop" });
  const failed = page.waitForEvent("requestfailed", (request) => request.url() === page.url());
  await page.evaluate("window.dispatchEvent(new Event('online'))");
  await page.clock.runFor(3000);
  await failed;
  // Lifts only the fault of the page's host; the scripts still hang, so the recovery has to come
  // from the next line.
  marketplace.faults.set(host, undefined);
  await page.evaluate("document.getElementById('root').append('赣南脐橙')");
  await page.getByRole("alert").waitFor({ state: "detached" });
  // With content in the root there is nothing left to recover, so another "online" has no effect.
  expect(await asksForItself(page)).toBe(false);
});

/** Back online, a page that is to be opened anew first asks for itself. */
async function asksForItself(page: TestPage) {
  const countRequests = () => page.requestedUrls.filter((url) => url === page.url()).length;
  const before = countRequests();
  // The fetch starts after the event's handlers have run. Once it is answered, a request that they
  // made at once has been recorded, so the count is not taken too early.
  await page.evaluate(() => {
    window.dispatchEvent(new Event("online"));
    return fetch("/robots.txt").then(({ ok }) => ok);
  });
  return countRequests() > before;
}

test("however often 'online' comes, one loop asks for the page, and it opens anew once", async () => {
  const [url, script] = ["https://www.lumeria.com/", "mui-common"];
  marketplace.faults.set(script, { silent: "drop" });
  const page = await newPage({ device: "desktop", clock: "paused" });
  await page.goto(url);
  // Less the request of the first visit.
  const asked = () => page.requestedUrls.filter((one) => one === url).length - 1;
  marketplace.faults.set(new URL(url).host, { silent: "drop" });
  await page.evaluate("for (let i = 0; i < 4; i++) window.dispatchEvent(new Event('online'))");
  // Each of the four events asks at once.
  await eventually(asked).toBe(4);
  await page.clock.runFor(3000);
  // Three seconds later only one more request follows. Four loops would have made it eight.
  await eventually(asked).toBe(5);

  marketplace.faults.clear();
  const release = marketplace.faults.hold(new URL(url).host);
  // The loop asks a sixth time and the event a seventh; both answers are held, so two successes
  // will arrive together.
  await page.clock.runFor(9000);
  await page.evaluate("window.dispatchEvent(new Event('online'))");
  await eventually(asked).toBe(7);
  await page.evaluate("isSamePage = true");
  const opened = page.waitForEvent("load");
  release();
  await opened;
  // The mark is gone, so the page was opened anew, and the eighth request is that one opening. A
  // second reload would make nine.
  expect([await page.evaluate("window.isSamePage"), asked()]).toEqual([undefined, 8]);
});

test("a script that an ad blocker keeps away costs no reload", async () => {
  const page = await newPage({ device: "desktop" });
  // Fails the request with the error that Chromium reports when an extension blocks it.
  await page.route(/tallyx/, (route) => route.abort("blockedbyclient"));
  await page.goto("https://page.chimeo.com/wow/chimeo/default/mobilev2-home");
  await page.evaluate("isSamePage = true");
  // Waits for a further failure, after the event: the script is tried again before the page would
  // be given up.
  const failed = page.waitForEvent("requestfailed", (request) => request.url().includes("tallyx"));
  // The page does look whether the line is back, since a script is missing; the blocked script
  // must still not lead to a reload.
  expect(await asksForItself(page)).toBe(true);
  await failed;
  expect(await page.evaluate("window.isSamePage")).toBe(true);
});

test("whoever is on the way to another page gets there", async () => {
  const [url, next] = ["https://pages.vendaro.com/act/winter", "https://www.vendaro.com/robots.txt"];
  marketplace.faults.set("rozadere.js", { silent: "drop" });
  const page = await newPage({ device: "android", clock: "running" });
  await page.goto(url);
  await inTime(page, () => page.getByText("点击重试").count()).toBe(1);
  // Holds the next page's answer, so the navigation is still under way when the old page hears
  // from its own host.
  const release = marketplace.faults.hold(next.replace("https://", ""));
  await page.evaluate((next) => {
    document.body.append(Object.assign(document.createElement("a"), { href: next, id: "next" }));
    document.getElementById("next")!.click();
    window.dispatchEvent(new Event("online"));
  }, next);
  // The old page now knows that it could be opened anew. Doing so would cancel the visitor's
  // navigation, which is only released after this.
  await page.waitForResponse(url);
  release();
  await page.waitForURL(next);
});

test("whoever has begun to type keeps the page", async () => {
  marketplace.faults.set("mui-common", { silent: "drop" });
  const page = await openPage("https://www.lumeria.com/", { device: "desktop" });
  const search = page.getByRole("searchbox").or(page.getByRole("textbox")).first();
  await search.fill("樱桃");
  // Opening the page anew would lose the typed text, so it doesn't even ask.
  expect(await asksForItself(page)).toBe(false);
  expect(await search.inputValue()).toBe("樱桃");
});

test("a script that code has asked for is no lost script of the document", async () => {
  const page = await newPage({ device: "desktop" });
  // Runs before the page's own scripts. The failing script is added once the document is parsed,
  // so it is not part of the markup.
  await page.addInitScript(() =>
    document.addEventListener("DOMContentLoaded", () => {
      document.head.append(
        Object.assign(document.createElement("script"), { src: "https://gone.test/jsonp" }),
      );
    }),
  );
  await page.goto("https://www.vendaro.com/");
  expect(await asksForItself(page)).toBe(false);
});

test("an image that can't be had leaves its place empty, unless it has words to say, until it comes", async () => {
  marketplace.faults.set(imageHost, { silent: "drop" });
  const page = await openPage("https://www.vendaro.com/", { device: "desktop" });
  // Distinct values only: ["0"] means that there are matching images and that all of them are
  // invisible.
  const opacities = (selector: string) =>
    page
      .locator(selector)
      .evaluateAll((images) => [...new Set(images.map((image) => getComputedStyle(image).opacity))]);
  // Polled until the images have failed. Those with an alternative text stay visible, as the
  // browser shows the words in their place.
  await eventually(() => opacities('main img[alt=""]')).toEqual(["0"]);
  expect(await opacities('img:not([alt=""])')).toEqual(["1"]);
  marketplace.faults.clear();
  await page
    .locator('main img[alt=""]')
    .first()
    .evaluate((image: HTMLImageElement) => {
      // The changed address makes the browser fetch the image anew, now that the host answers. The
      // ending also lets the selector below pick out just this image.
      image.src += "?again";
    });
  await eventually(() => opacities('main img[src$="again"]')).toEqual(["1"]);
});
