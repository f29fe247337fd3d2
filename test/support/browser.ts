import { delimiter } from "node:path";
import { fileURLToPath } from "node:url";
import { type Browser, type BrowserContextOptions, chromium, type Page } from "playwright";
import { withoutDigests } from "../../build/digests.ts";
import { findBrowser, findLightBrowser } from "../../build/find-browser.mjs";
import type { Marketplace } from "../../devserver/marketplace.ts";
import { type AppName, apps } from "../../devserver/services/apps/apps.ts";

export const userAgents = {
  android:
    "Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0.0.0 Mobile Safari/537.36",
  iphone:
    "Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.5 Mobile/15E148 Safari/604.1",
};

const phoneViewport = { width: 390, height: 844 };
const touchPhone = { viewport: phoneViewport, hasTouch: true, isMobile: true };

export const devices = {
  /** Only a phone's size; the user agent and the mouse are a desktop browser's. */
  phone: { viewport: phoneViewport },
  desktop: { viewport: { width: 1280, height: 800 } },
  android: { ...touchPhone, userAgent: userAgents.android },
  iphone: { ...touchPhone, userAgent: userAgents.iphone },
} satisfies Record<string, BrowserContextOptions>;

/** Playwright's options for a context (`userAgent`, `permissions`, …) go through as well. */
export interface PageOptions extends BrowserContextOptions {
  /** Default: "phone". */
  device?: keyof typeof devices;
  /** Shows the page in a simulated app, with its user agent and its bridge. */
  app?: AppName;
  /** Installs `page.clock` at time 0. A paused clock stands at 1000 until `page.clock.runFor` moves it. */
  clock?: "running" | "paused";
}

export interface TestPage extends Page {
  /** The messages of uncaught errors. */
  errors: string[];
  /** What was written to the console. */
  logs: string[];
  /** The URLs that the page requested, in order, without the digests of our files. */
  requestedUrls: string[];
  app?: AppName;
}

/** The URLs that the page requested and that contain `part`. */
export const requested = (page: TestPage, part: string) =>
  page.requestedUrls.filter((url) => url.includes(part));

const disabledFeatures = [
  "HttpsUpgrades",
  "LocalNetworkAccessChecks",
  // The browser's own interface and services, which would start three more processes for each context.
  "WebUIOmniboxPopup",
  "WebUIOmniboxAimPopup",
  "SpareRendererForSitePerProcess",
  "AimEnabled",
  "OptimizationHints",
  "MediaRouter",
];

const busyMachineTimeoutMs = 60_000;

/** Keeps the full browser's question about app links away from the pages. */
const desktopTools = fileURLToPath(new URL("desktop-tools", import.meta.url));

export interface BrowserOptions {
  /** The browser that visitors have, for notifications and for measurements. Default: a lighter one. */
  full?: boolean;
}

/** A Chromium that finds every host at the marketplace and trusts its certificate. */
export function launchBrowser({ port, certificate }: Marketplace, { full }: BrowserOptions = {}) {
  return chromium.launch({
    env: { ...process.env, PATH: desktopTools + delimiter + process.env.PATH },
    executablePath: full ? findBrowser() : findLightBrowser(),
    args: [
      `--host-resolver-rules=MAP * 127.0.0.1:${port}`,
      // With `ignoreHTTPSErrors` alone, pages load but service workers are refused.
      `--ignore-certificate-errors-spki-list=${certificate.publicKeyHash}`,
      `--disable-features=${disabledFeatures.join()}`,
    ],
  });
}

/** A page in a context of its own: it shares no cookies, storage or cache with others. */
export async function createPage(browser: Browser, options: PageOptions = {}): Promise<TestPage> {
  const { device = "phone", app, clock, ...contextOptions } = options;
  const platform = device === "iphone" ? userAgents.iphone : userAgents.android;
  const context = await browser.newContext({
    ...devices[device],
    ...(app && { userAgent: `${platform} ${apps[app].userAgentToken}` }),
    ...contextOptions,
  });
  context.setDefaultTimeout(busyMachineTimeoutMs);
  const page: TestPage = Object.assign(await context.newPage(), {
    errors: [],
    logs: [],
    requestedUrls: [],
    app,
  });
  page.on("pageerror", (error) => page.errors.push(error.message));
  page.on("console", (message) => page.logs.push(message.text()));
  page.on("request", (request) => page.requestedUrls.push(withoutDigests(request.url())));
  if (clock) await page.clock.install({ time: 0 });
  if (clock === "paused") await pauseClock(page);
  return page;
}

/** The clock runs from its installation on, and `pauseAt` refuses a time that has passed on a busy machine. */
async function pauseClock({ clock }: Page) {
  await clock.setFixedTime(0);
  await clock.pauseAt(1000);
  await clock.setSystemTime(1000);
}
