import type { Browser, Page } from "playwright";
import { assetsHost } from "../../src/shared/settings/cdn.ts";
import type { Measurement } from "../measurement.ts";

const campaign = "http://pages.vendaro.com/act/winter";
const copy = "http://pages.vendaro.com/static-copy";
const visits = 7;

const phone = {
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  userAgent:
    "Mozilla/5.0 (Linux; Android 13; Pixel 6) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0 Mobile Safari/537.36",
  // What browsers accept over https, as the deployment serves its files. Here they would leave out the best.
  extraHTTPHeaders: { "accept-encoding": "gzip, deflate, br" },
};

/** A middling phone on a middling connection: 4 times slower, 150 ms a round trip, 1.6 Mbit/s. */
async function slowDown(page: Page) {
  const session = await page.context().newCDPSession(page);
  await session.send("Emulation.setCPUThrottlingRate", { rate: 4 });
  await session.send("Network.emulateNetworkConditions", {
    offline: false,
    latency: 150,
    downloadThroughput: 200_000,
    uploadThroughput: 94_000,
  });
}

/** What the browser says of the time until the first text or picture of the page was painted. */
function readFirstPaint(assets: string) {
  const paint = performance.getEntriesByName("first-contentful-paint")[0]!.startTime;
  const loaded = performance.getEntriesByType("resource") as PerformanceResourceTiming[];
  const before = loaded.filter(
    ({ initiatorType, responseEnd }) => ["script", "link"].includes(initiatorType) && responseEnd < paint,
  );
  const own = before.filter(({ name }) => new URL(name).host === assets);
  const waitedFor = before.filter(
    ({ name }) => own.some((other) => other.name === name) || /\/h5\//.test(name),
  );
  // Each round trip starts when the one before it has ended; the first is the page's own.
  const [page] = performance.getEntriesByType("navigation") as PerformanceNavigationTiming[];
  let end = page!.responseStart;
  let roundTrips = 1;
  for (const { startTime, responseEnd } of waitedFor.sort((a, b) => a.responseEnd - b.responseEnd)) {
    if (startTime < end) continue;
    roundTrips++;
    end = responseEnd;
  }
  const scripts = own.filter(({ name }) => name.endsWith(".js"));
  const bytes = scripts.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
  return { paint, roundTrips, bytes };
}

async function visit(browser: Browser, address: string) {
  const context = await browser.newContext(phone);
  const page = await context.newPage();
  await slowDown(page);
  await page.goto(address, { waitUntil: "commit" });
  await page.waitForFunction(() => performance.getEntriesByName("first-contentful-paint").length);
  await page.waitForTimeout(300);
  const result = await page.evaluate(readFirstPaint, assetsHost);
  await context.close();
  return result;
}

/** The campaign page as it stands once its first screen is there, without any script. */
async function takeCopy(browser: Browser) {
  const context = await browser.newContext(phone);
  const page = await context.newPage();
  await page.goto(campaign);
  await page.getByText("今日必抢").waitFor();
  const html = await page.evaluate(() => {
    const document = window.document.documentElement.cloneNode(true) as HTMLElement;
    for (const script of Array.from(document.querySelectorAll("script"))) script.remove();
    // Where it stands now, the floors above it would be painted without their styles.
    document.querySelector("head")!.append(document.querySelector("link[rel=stylesheet]")!);
    return `<!doctype html>${document.outerHTML}`;
  });
  await context.close();
  return html;
}

const middle = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!;

const summary = (title: string, results: Awaited<ReturnType<typeof visit>>[]) => ({
  page: title,
  "first floor painted, ms": Math.round(middle(results.map(({ paint }) => paint))),
  "round trips in a row": middle(results.map(({ roundTrips }) => roundTrips)),
  "our scripts before, KB": Number((middle(results.map(({ bytes }) => bytes)) / 1000).toFixed(1)),
});

export const measurement: Measurement = {
  title: "The campaign page on a phone: 4 times slower, 150 ms a round trip, 1.6 Mbit/s",
  notes: `Middle of ${visits} first visits, in turns. The plain page is the same markup and styles without scripts.`,
  async run({ marketplace, browser }) {
    const body = await takeCopy(browser);
    marketplace.faults.set(copy.slice(7), { answer: { status: 200, type: "html", body } });
    const assembled: Awaited<ReturnType<typeof visit>>[] = [];
    const plain: typeof assembled = [];
    for (let count = 0; count < visits; count++) {
      assembled.push(await visit(browser, campaign));
      plain.push(await visit(browser, copy));
    }
    const rows = [summary("assembles itself", assembled), summary("plain static page", plain)];
    const [own, other] = rows.map((row) => row["first floor painted, ms"]) as [number, number];
    return rows.map((row, at) => ({
      ...row,
      "times the plain page": at ? 1 : Number((own / other).toFixed(2)),
    }));
  },
};
