import type { Browser } from "playwright";

const cpuSlowdown = 4;
const roundTripMs = 150;
const downloadBytesPerSecond = 200_000;
const uploadBytesPerSecond = 94_000;

export const slowPhoneDescription = `CPU ${cpuSlowdown} times slower, ${roundTripMs} ms a round trip, ${(downloadBytesPerSecond * 8) / 1e6} Mbit/s`;

/** A page on a phone that has never visited us. Closing the page closes its context. */
export function newPhonePage(browser: Browser) {
  return browser.newPage({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    userAgent:
      "Mozilla/5.0 (Linux; Android 13; Pixel 6) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0 Mobile Safari/537.36",
    // Production is served over https. Over http, browsers don't offer brotli.
    extraHTTPHeaders: { "accept-encoding": "gzip, deflate, br" },
  });
}

/** The same as a mid-range phone on a mid-range connection. */
export async function newSlowPhonePage(browser: Browser) {
  const page = await newPhonePage(browser);
  const session = await page.context().newCDPSession(page);
  await session.send("Emulation.setCPUThrottlingRate", { rate: cpuSlowdown });
  await session.send("Network.emulateNetworkConditions", {
    offline: false,
    latency: roundTripMs,
    downloadThroughput: downloadBytesPerSecond,
    uploadThroughput: uploadBytesPerSecond,
  });
  return page;
}
