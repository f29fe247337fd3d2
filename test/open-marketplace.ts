import { type Browser, chromium, type Page } from "playwright";
import { afterAll, afterEach, beforeAll } from "vitest";
import { findBrowser } from "../build/find-browser.mjs";
import { Marketplace } from "../devserver/marketplace.ts";

/**
 * The marketplace and a browser for the tests of one file. Pages have their real addresses
 * (http://www.vendaro.com/…). After each test cookies, storage, records and faults are gone.
 */
export function openMarketplace() {
  const marketplace = new Marketplace();
  let browser: Browser;

  beforeAll(async () => {
    await marketplace.start();
    // What the pages load is built here, not within the time of the first test.
    [browser] = await Promise.all([launchBrowser(marketplace.port), marketplace.content.manifest()]);
  });

  afterEach(async () => {
    // All of them: a test that ran out of time may have opened one late.
    await Promise.all(browser.contexts().map((context) => context.close()));
    marketplace.faults.clear();
    await lastRecords(marketplace);
    marketplace.records.clear();
  });

  afterAll(async () => {
    await browser?.close();
    await marketplace.stop();
  });

  return {
    marketplace,
    /** A new page at phone size, or as the options say; errors of the page stand in `page.errors`. */
    async newPage(options: Parameters<Browser["newContext"]>[0] = {}) {
      // A browser that has crashed or was ended costs one test, not all that follow.
      if (!browser.isConnected()) browser = await launchBrowser(marketplace.port);
      const context = await browser.newContext({ viewport: { width: 390, height: 844 }, ...options });
      const page = await context.newPage();
      const errors: string[] = [];
      page.on("pageerror", (error) => errors.push(error.message));
      return Object.assign(page, { errors }) as Page & { errors: string[] };
    },
  };
}

/** What pages send while they close still arrives after it; the next test must not take it for its own. */
async function lastRecords({ records }: Marketplace) {
  let count: number;
  do {
    count = records.all.length;
    await new Promise((resolve) => setTimeout(resolve, 100));
  } while (records.all.length > count);
}

/** A Chromium for which every host name is the marketplace on the given port. */
export function launchBrowser(port: number) {
  return chromium.launch({
    executablePath: findBrowser(),
    args: [
      `--host-resolver-rules=MAP * 127.0.0.1:${port}`,
      "--disable-features=HttpsUpgrades,LocalNetworkAccessChecks",
    ],
  });
}
