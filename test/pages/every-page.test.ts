// Opens all that ships as a page. `npm test` does it in Chromium, `npm run test:webkit` in WebKit.
import { afterAll, beforeAll, expect, test } from "vitest";
import { Marketplace } from "../../devserver/marketplace.ts";
import { createPage, devices, launchBrowser } from "../support/browser.ts";
import { eventually } from "../support/index.ts";
import { shippedVisits, type VisitDevice } from "../support/shipped-visits.ts";
import { watchTraffic } from "../support/traffic.ts";
import { launchWebKit } from "../support/webkit.ts";

interface Engine {
  newPage(device: VisitDevice): Promise<{
    goto(url: string): Promise<unknown>;
    evaluate<Value>(read: () => Value): Promise<Value>;
    close(): Promise<unknown>;
  }>;
  close(): unknown;
}

const marketplace = new Marketplace();
let engine: Engine;

beforeAll(async () => {
  await marketplace.start();
  [engine] = await Promise.all([launchEngine(), marketplace.content.manifest()]);
});

afterAll(async () => {
  await engine?.close();
  await marketplace.stop();
});

test.each(await shippedVisits())("$name opens cleanly: $device", async ({ device, url }) => {
  const traffic = watchTraffic(marketplace);
  const page = await engine.newPage(device);
  try {
    await page.goto(url);
    // biome-ignore lint/performance/useDomNodeTextContent: only text that is shown counts, not that of scripts.
    await eventually(() => page.evaluate(() => document.body.innerText.trim())).not.toBe("");
    await traffic.settled();
    // WebKit's page about a URL that it can't show has no address of its own.
    expect(await page.evaluate(() => location.href)).toMatch(/^https?:/);
    const overflowPx = await page.evaluate(
      () => document.documentElement.scrollWidth - document.documentElement.clientWidth,
    );
    expect({ problems: traffic.problems, overflowPx }).toEqual({ problems: [], overflowPx: 0 });
  } finally {
    await page.close();
  }
});

async function launchEngine(): Promise<Engine> {
  if (process.env.ENGINE === "webkit") {
    const webKit = await launchWebKit(marketplace);
    return { newPage: (device) => webKit.newPage(devices[device]), close: webKit.close };
  }
  const browser = await launchBrowser(marketplace);
  return { newPage: (device) => createPage(browser, { device }), close: () => browser.close() };
}
