// For tests that run in both engines: in Chromium with `npm test`, in WebKit with `npm run test:webkit`.
import { afterAll, afterEach, beforeAll } from "vitest";
import { Marketplace } from "../../devserver/marketplace.ts";
import { html } from "../../devserver/server/api.ts";
import { type BarePage, renderBarePage } from "./bare-page.ts";
import { devices, userAgents } from "./browser.ts";
import { openMarketplace, waitForLateRecords } from "./open-marketplace.ts";
import { launchWebKit } from "./webkit.ts";
import type { StepPage } from "./webkit-page.ts";

interface EitherEngine {
  marketplace: Marketplace;
  /** On an iPhone without touch, which WebKit's driver doesn't have. */
  openPage(url: string): Promise<StepPage>;
  /**
   * The URL is required here, since in WebKit the route that serves the document is made from it.
   */
  openBarePage(page: BarePage & { url: string }): Promise<StepPage>;
}

/** The marketplace and a browser, as `openMarketplace` gives them to the tests of one file. */
export const openInEitherEngine = (): EitherEngine =>
  process.env.ENGINE === "webkit" ? openInWebKit() : openInChromium();

const phone = { ...devices.phone, userAgent: userAgents.iphone };

function openInChromium(): EitherEngine {
  const { marketplace, openPage, openBarePage } = openMarketplace();
  return {
    marketplace,
    openPage: (url) => openPage(url, phone),
    openBarePage: (page) => openBarePage({ ...page, ...phone }),
  };
}

/**
 * Registers hooks, so it has to be called while the test file loads, not inside a test. `webKit`
 * is unset until `beforeAll` has run.
 */
function openInWebKit(): EitherEngine {
  const marketplace = new Marketplace();
  let webKit: Awaited<ReturnType<typeof launchWebKit>>;
  let opened: StepPage[] = [];

  beforeAll(async () => {
    await marketplace.start();
    // Only the browser is kept from the two results; the manifest is awaited so that compiling
    // doesn't count towards the first test's time.
    [webKit] = await Promise.all([launchWebKit(marketplace), marketplace.content.manifest()]);
  });
  afterEach(async () => {
    // The order matters: pages close first so that they send nothing more, then late records are
    // awaited, and only then does the reset clear the state for the next test.
    await Promise.all(opened.map((page) => page.close()));
    opened = [];
    marketplace.faults.clear();
    marketplace.intercept = undefined;
    await waitForLateRecords(marketplace);
    marketplace.reset();
  });
  afterAll(async () => {
    // Unset if the start or the launch failed.
    webKit?.close();
    await marketplace.stop();
  });

  async function openPage(url: string) {
    const page = await webKit.newPage(phone);
    // Noted before the navigation, so that the page is closed even if `goto` fails.
    opened.push(page);
    await page.goto(url);
    return page;
  }
  async function openBarePage(page: BarePage & { url: string }) {
    const { hostname, pathname } = new URL(page.url);
    const document = await renderBarePage(marketplace, page);
    marketplace.addRoute({ host: hostname, path: pathname, handle: () => html(document) });
    return openPage(page.url);
  }
  return { marketplace, openPage, openBarePage };
}
