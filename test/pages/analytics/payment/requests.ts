import type { TestPage } from "../../../support/index.ts";

declare global {
  interface Window {
    /** The URLs of the page's records, in the order in which it sent them. */
    recordUrls: string[];
  }
}

/** Page script that fills `recordUrls`. Unlike the collector's records, it also shows at once what was not sent. */
export const noteRecordUrls = `window.recordUrls = [];
  { const { fetch } = window;
    window.fetch = (url, options) => {
      if (options?.keepalive) recordUrls.push(url);
      return fetch(url, options);
    }; }`;

/** Runs a script on the page, and returns the URLs of the records sent since the last call. */
export async function requestsAfter(page: TestPage, script = "") {
  await page.evaluate(`{ ${script} }; undefined`);
  return page.evaluate(() => window.recordUrls.splice(0));
}
