import type { Browser, Page } from "playwright";
import { afterAll, afterEach, beforeAll, expect } from "vitest";
import { Marketplace } from "../../devserver/marketplace.ts";
import { html, type RecordFilter } from "../../devserver/server/api.ts";
import { type BarePage, renderBarePage, requireModules } from "./bare-page.ts";
import {
  type BrowserOptions,
  createPage,
  launchBrowser,
  type PageOptions,
  type TestPage,
} from "./browser.ts";

interface VisitOptions {
  /** Set for the URL's host before the page is opened. */
  cookies?: Record<string, string>;
  /** Default: "load". A page with a request that hangs needs an earlier moment. */
  waitUntil?: NonNullable<Parameters<Page["goto"]>[1]>["waitUntil"];
}

/** `await eventually(() => …).toBe(…)` reads again and again until the expectation holds. */
export const eventually = <Value>(read: () => Value) => expect.poll(read, { timeout: 20_000, interval: 20 });

/** Moves the page's time on until the expectation holds. */
export const inTime = <Value>(page: TestPage, read: () => Value, stepMs = 500) =>
  eventually(async () => {
    await page.clock.runFor(stepMs).catch(() => {}); // the page may be navigating
    return read();
  });

/**
 * The marketplace and a browser for the tests of one file. Pages have their production URLs. After each test
 * its pages are closed, and records, faults, added routes and the services' state are gone.
 */
export function openMarketplace(browserOptions?: BrowserOptions) {
  const marketplace = new Marketplace();
  let browser: Browser;

  beforeAll(async () => {
    await marketplace.start();
    // What the pages load is built here, not within the time of the first test.
    [browser] = await Promise.all([
      launchBrowser(marketplace, browserOptions),
      marketplace.content.manifest(),
    ]);
  });

  afterEach(async () => {
    // All of them: a test that timed out may have opened one late.
    await Promise.all(browser.contexts().map((context) => context.close()));
    marketplace.faults.clear();
    await waitForLateRecords(marketplace);
    marketplace.reset();
  });

  afterAll(async () => {
    await browser?.close();
    await marketplace.stop();
  });

  /** A blank page, for a test that prepares something before it navigates. */
  async function newPage(options?: PageOptions) {
    // A browser that has crashed costs one test, not all that follow.
    if (!browser.isConnected()) browser = await launchBrowser(marketplace, browserOptions);
    return createPage(browser, options);
  }

  async function openPage(url: string, { cookies, waitUntil, ...options }: PageOptions & VisitOptions = {}) {
    const page = await newPage(options);
    await visit(page, url, { cookies, waitUntil });
    return page;
  }

  /** Takes an open page to a bare page, with the cookies and storage that it has. */
  async function gotoBarePage(page: TestPage, bare: BarePage & VisitOptions = {}) {
    const { url = "http://www.vendaro.com/bare", modules } = bare;
    const { hostname, pathname } = new URL(url);
    const document = await renderBarePage(marketplace, bare, page.app);
    marketplace.addRoute({ host: hostname, path: pathname, handle: () => html(document) });
    await visit(page, url, bare);
    if (modules?.length) await page.evaluate(requireModules(modules));
  }

  async function openBarePage(options: BarePage & VisitOptions & PageOptions = {}) {
    const { url, head, before, scripts, seed, modules, pageKind, body, cookies, waitUntil, ...pageOptions } =
      options;
    const page = await newPage(pageOptions);
    await gotoBarePage(page, options);
    return page;
  }

  /** The matching records of the collectors, once there are exactly `count` of them. */
  async function waitForRecords(filter: RecordFilter, count = 1) {
    await eventually(() => marketplace.records.find(filter)).toHaveLength(count);
    return marketplace.records.find(filter);
  }

  return { marketplace, newPage, openPage, openBarePage, gotoBarePage, waitForRecords };
}

async function visit(page: Page, url: string, { cookies = {}, waitUntil }: VisitOptions) {
  const { origin } = new URL(url);
  const forOrigin = Object.entries(cookies).map(([name, value]) => ({ name, value, url: origin }));
  await page.context().addCookies(forOrigin);
  await page.goto(url, { waitUntil });
}

/** What pages send while they close arrives after it; the next test must not take it for its own. */
async function waitForLateRecords({ records }: Marketplace) {
  const quietMs = 100;
  let count: number;
  do {
    count = records.all.length;
    await new Promise((resolve) => setTimeout(resolve, quietMs));
  } while (records.all.length > count);
}
