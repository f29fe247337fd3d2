import { setTimeout as sleep } from "node:timers/promises";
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

// Test files follow each other in one process. Starting these costs more than most tests do.
const marketplace = new Marketplace();
let started: Promise<unknown> | undefined;
const browsers = new Map<string, Promise<Browser>>();

/** What the pages load is built here, not within the time of the first test. */
const start = () => marketplace.start().then(() => marketplace.content.manifest());

async function launch(options?: BrowserOptions) {
  const browser = await launchBrowser(marketplace, options);
  atWorkerEnd(() => browser.close());
  return browser;
}

/** A browser that has crashed, or didn't start, costs one test, not all that follow. */
async function browserFor(options?: BrowserOptions) {
  const key = options?.full ? "full" : "light";
  const known = browsers.get(key);
  const isOpen = await known?.then((browser) => browser.isConnected()).catch(() => false);
  // Of two that find it closed, the first one opens the next.
  const latest = browsers.get(key);
  if (latest && (isOpen || latest !== known)) return latest;
  const launched = launch(options);
  browsers.set(key, launched);
  return launched;
}

/**
 * The marketplace and a browser for the tests of one file. Pages have their production URLs. After each test
 * its pages are closed, and records, faults, added routes and the services' state are gone.
 */
export function openMarketplace(browserOptions?: BrowserOptions) {
  beforeAll(async () => {
    started ??= start();
    await started;
    await browserFor(browserOptions);
  });

  afterEach(async () => {
    // All of them: a test that timed out may have opened one late.
    const browser = await browserFor(browserOptions);
    await Promise.all(browser.contexts().map((context) => context.close()));
    marketplace.faults.clear();
    marketplace.intercept = undefined;
    await waitForLateRecords(marketplace);
    marketplace.reset();
  });

  afterAll(() => marketplace.content.added.clear());

  /** A blank page, for a test that prepares something before it navigates. */
  async function newPage(options?: PageOptions) {
    return createPage(await browserFor(browserOptions), options);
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

/**
 * What pages send while they close arrives after it; the next test must not take it for its own. The browser
 * drops a page's connections once it has sent everything.
 */
export async function waitForLateRecords(marketplace: Marketplace) {
  const latest = Date.now() + 5000; // a test may hold a connection of its own
  do await sleep(10);
  while (marketplace.connections && Date.now() < latest);
}
