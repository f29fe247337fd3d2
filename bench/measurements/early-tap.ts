/*
 * Measures how long a visitor waits for the answer to a tap made right after the first screen is
 * painted. Each round opens both pages twice, first as they are and then with delayed images, each
 * time in a fresh phone page. `measureTap` plants `tapOncePainted` in the page, which taps,
 * watches the document for the answer and resolves `tapAnsweredMs` with the time.
 */
import type { Browser } from "playwright";
import { channelPages, urlOf } from "../../pages/channel-cross-border/channel.ts";
import { pageLocation as importChannel } from "../../pages/import-channel/location.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import type { Measurement } from "../measurement.ts";
import { median } from "../median.ts";
import { newPhonePage } from "../page-load/phone.ts";

const rounds = 5;
const imageDelayMs = 3000;

interface TappedPage {
  url: string;
  button: string;
  /** Matches once the tap has been answered. */
  answer: string;
}

const pages: Record<string, TappedPage> = {
  "a tab of the cross-border channel": {
    url: urlOf(channelPages.home),
    button: "[role=tab]:last-child",
    answer: "[role=tab]:last-child[aria-selected=true]",
  },
  "the import channel's menu": {
    url: `https://${importChannel.host}${importChannel.path}`,
    button: "#more-icon",
    answer: ".more-wrapper[style*=block]",
  },
};

export const measurement: Measurement = {
  title: "A tap on a button of a first screen that has just been painted, on a phone with a good line",
  notes:
    `From opening the page to the answer, in ms; median of ${rounds} first visits, taken in turns.\n` +
    `The last column is the same page when each image takes ${imageDelayMs} ms. Taps don't wait for images.`,

  async run({ marketplace, browser }) {
    const rows = Object.entries(pages).map(([title, page]) => ({
      title,
      page,
      atOnce: [] as number[],
      late: [] as number[],
    }));
    for (let round = 0; round < rounds; round++) {
      for (const { page, atOnce, late } of rows) {
        atOnce.push(await measureTap(browser, page));
        // The delay stays with the image host until it is cleared, so it has to be gone before the
        // next undelayed visit.
        marketplace.faults.set(imageHost, { delayMs: imageDelayMs });
        late.push(await measureTap(browser, page));
        marketplace.faults.clear();
      }
    }
    return rows.map(({ title, atOnce, late }) => ({
      button: title,
      "answered, ms": Math.round(median(atOnce)),
      "with slow images, ms": Math.round(median(late)),
    }));
  },
};

async function measureTap(browser: Browser, tapped: TappedPage) {
  const page = await newPhonePage(browser);
  // An init script runs ahead of the page's own scripts, so the promise exists by the time it is
  // read below.
  await page.addInitScript(tapOncePainted, tapped);
  // Waiting for more than the commit would hold this up until the delayed images had arrived.
  await page.goto(tapped.url, { waitUntil: "commit" });
  const answeredMs = await page.evaluate(() => window.tapAnsweredMs);
  await page.close();
  return answeredMs;
}

declare global {
  interface Window {
    tapAnsweredMs: Promise<number>;
  }
}

/** Runs in the page. */
function tapOncePainted({ button, answer }: TappedPage) {
  // Later changes to the document call the observer again; this keeps it to one tap.
  let isTapped = false;
  window.tapAnsweredMs = new Promise((resolve) => {
    new MutationObserver((_, observer) => {
      // From then on the document is complete, and keeps taps until they can be answered.
      if ("__earlyTaps" in window && !isTapped) {
        isTapped = true;
        // A frame callback runs before its frame is painted and the timeout after it, so the tap
        // follows the paint.
        requestAnimationFrame(() => setTimeout(() => document.querySelector<HTMLElement>(button)?.click()));
      }
      if (!document.querySelector(answer)) return;
      observer.disconnect();
      // Counted from the start of the navigation, so loading is included.
      resolve(performance.now());
    }).observe(document, { attributes: true, childList: true, subtree: true });
  });
}
