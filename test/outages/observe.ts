import { setTimeout as sleep } from "node:timers/promises";
import type { Browser, Page, Request } from "playwright";
import { createPage } from "../support/browser.ts";
import type { Visit } from "../support/shipped-visits.ts";
import { type OutageName, outages } from "./outages.ts";

export interface Observation {
  text: string;
  /** What the page's alerts and status lines say. */
  notice: string;
  errors: string[];
  hosts: string[];
  /** Those of the last seconds: a page that has given up or has its content makes hardly any. */
  lastRequests: string[];
  screenshot?: Buffer;
}

const healthyWatchMs = 6000;
const lastSecondsMs = 5000;

/** Opens the page and says how it stands after a while. The document itself always arrives. */
export async function observe(
  browser: Browser,
  { url, device }: Visit,
  trouble?: { host: string; outage: OutageName },
): Promise<Observation> {
  const page = await createPage(browser, { device, reducedMotion: "reduce" });
  const isDocument = (request: Request) =>
    request.isNavigationRequest() && request.frame() === page.mainFrame();
  try {
    if (trouble) {
      await page.context().route(
        ({ host }) => host === trouble.host,
        async (route) => {
          const handled = isDocument(route.request())
            ? route.continue()
            : outages[trouble.outage].handle(route);
          // A late response may find its page closed.
          await handled?.catch(() => {});
        },
      );
    }
    await page.goto(url, { waitUntil: "commit", timeout: 0 });
    await sleep((trouble ? outages[trouble.outage].watchMs : healthyWatchMs) - lastSecondsMs);
    const earlierRequests = page.requestedUrls.length;
    await sleep(lastSecondsMs);
    const webUrls = page.requestedUrls.filter((requested) => requested.startsWith("http"));
    return {
      lastRequests: page.requestedUrls.slice(earlierRequests),
      hosts: [...new Set(webUrls.map((requested) => new URL(requested).host))],
      ...(await page.evaluate<Pick<Observation, "text" | "notice">>(readPage)),
      errors: page.errors,
      screenshot: await takeScreenshot(page),
    };
  } finally {
    await page.context().close();
  }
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
