import type { Browser } from "playwright";
import { newSlowPhonePage } from "./phone.ts";
import type { MeasuredPage } from "./static-copy.ts";

export interface Visit {
  largestPaintMs: number;
  /** The URL of the image that was painted largest, or the start of the text. */
  largestContent: string;
  /** Of the scripts that had arrived by then, compressed. */
  scriptBytes: number;
}

/** Opens a page on a slow phone, with an empty cache unless it is a repeat visit. */
export async function measureVisit(
  browser: Browser,
  { url, firstScreen, repeatsOnce }: MeasuredPage,
): Promise<Visit> {
  const page = await newSlowPhonePage(browser);
  if (repeatsOnce) {
    await page.goto(url);
    await page.waitForFunction(repeatsOnce);
    await page.goto("about:blank");
  }
  await page.addInitScript(observeLargestPaint, firstScreen);
  await page.goto(url, { waitUntil: "commit" });
  // Polling would take time from the page.
  const visit = await page.evaluate(() => window.measuredVisit);
  await page.close();
  return visit;
}

declare global {
  interface Window {
    measuredVisit: Promise<Visit>;
  }
}

/** Runs in the page. The paint is final when the first screen is there and its visible images have been painted. */
function observeLargestPaint(firstScreen: string) {
  const checkIntervalMs = 250;
  // Paints are reported some frames after they happen.
  const settledChecks = 4;
  let largest: LargestContentfulPaint | undefined;
  new PerformanceObserver((list) => {
    largest = list.getEntries().at(-1) as LargestContentfulPaint;
  }).observe({ type: "largest-contentful-paint", buffered: true });

  window.measuredVisit = new Promise((resolve) => {
    let completeChecks = 0;
    const timer = setInterval(() => {
      const loading = [...document.images].filter(({ complete }) => !complete);
      const isComplete =
        document.querySelector(firstScreen) &&
        loading.every((image) => image.getBoundingClientRect().top >= innerHeight);
      if (isComplete) completeChecks++;
      if (completeChecks < settledChecks || !largest) return;

      clearInterval(timer);
      const { startTime, url, element } = largest;
      const scripts = (performance.getEntriesByType("resource") as PerformanceResourceTiming[]).filter(
        ({ name, responseEnd }) => name.endsWith(".js") && responseEnd < startTime,
      );
      resolve({
        largestPaintMs: startTime,
        largestContent: url || `${element?.textContent?.slice(0, 40)}`,
        scriptBytes: scripts.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
      });
    }, checkIntervalMs);
  });
}
