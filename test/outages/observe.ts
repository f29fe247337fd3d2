import { setTimeout as sleep } from "node:timers/promises";
import type { Browser, Page, Request } from "playwright";
import { createPage, type TestPage } from "../support/browser.ts";
import type { Visit } from "../support/shipped-visits.ts";
import { type OutageName, outages } from "./outages.ts";

export interface Observation {
  text: string;
  /** The text once the requests have stopped. */
  finalText: string;
  /** What the page's alerts and status lines say. */
  notice: string;
  errors: string[];
  hosts: string[];
  /** One of the last requests, if the page never came to rest. */
  stillAsksFor?: string;
  screenshot?: Buffer;
}

/** A page that has given up or has its content makes hardly any requests. */
const rest = { periodMs: 5000, maxRequests: 2, maxPeriods: 6 };

/** Opens the page and says how it stands after a while. The document itself always arrives. */
export async function observe(
  browser: Browser,
  { url, device }: Visit,
  trouble?: { host?: string; outage: OutageName },
): Promise<Observation> {
  const page = await createPage(browser, { device, reducedMotion: "reduce" });
  const isDocument = (request: Request) =>
    request.isNavigationRequest() && request.frame() === page.mainFrame();
  try {
    const outage = trouble && outages[trouble.outage];
    if (outage?.handle) {
      await page.context().route(
        ({ host }) => host === trouble?.host,
        async (route) => {
          const handled = isDocument(route.request()) ? route.continue() : outage.handle?.(route);
          // A late response may find its page closed.
          await handled?.catch(() => {});
        },
      );
    }
    await page.goto(url, { waitUntil: "commit", timeout: 0 });
    if (outage) {
      await outage.happen?.(page);
      await sleep(outage.watchMs);
    } else {
      // All trials are measured against this one, so it gets the time that a busy machine needs.
      await page.waitForFunction(`${readPage}.text`, null, { polling: 500, timeout: 120_000 });
      // The first text may be only the shell's. A page that polls is never idle.
      await page.waitForLoadState("networkidle", { timeout: 60_000 }).catch(() => {});
      await waitForRest(page);
    }
    const shown = await page.evaluate<Pick<Observation, "text" | "notice">>(readPage);
    const screenshot = trouble && (await takeScreenshot(page));
    const stillAsksFor = await waitForRest(page);
    const finalText = await page.evaluate<string>(`${readPage}.text`);
    const webUrls = page.requestedUrls.filter((requested) => requested.startsWith("http"));
    const hosts = [...new Set(webUrls.map((requested) => new URL(requested).host))];
    return { ...shown, finalText, screenshot, stillAsksFor, hosts, errors: page.errors };
  } finally {
    await page.context().close();
  }
}

/** Gives the last request of a page that doesn't come to rest. */
async function waitForRest({ requestedUrls }: TestPage) {
  for (let period = 0; period < rest.maxPeriods; period++) {
    const earlierRequests = requestedUrls.length;
    await sleep(rest.periodMs);
    if (requestedUrls.length - earlierRequests <= rest.maxRequests) return undefined;
  }
  return requestedUrls.at(-1);
}

const readPage = `({
  // Nothing is painted while a style sheet of the head is on its way.
  text: performance.getEntriesByType("paint").length ? document.body?.innerText.trim() ?? "" : "",
  notice: [...document.querySelectorAll("[role=alert], [role=status], [role=alertdialog]")]
    .filter((element) => element.checkVisibility({ opacityProperty: true, visibilityProperty: true }))
    .map((element) => element.innerText).join(" ").trim(),
})`;

/** Playwright's own waits for fonts, which may be what hangs. A page that was never painted has none. */
async function takeScreenshot(page: Page) {
  const session = await page.context().newCDPSession(page);
  const taken = session.send("Page.captureScreenshot").then(({ data }) => Buffer.from(data, "base64"));
  return Promise.race([taken.catch(() => undefined), sleep(5000, undefined)]);
}
