import type { TestPage } from "../../../support/index.ts";

declare global {
  interface Window {
    /** The URLs of the page's image requests, in the order in which it made them. */
    imageUrls: string[];
  }
}

/** Page script that fills `imageUrls`. Unlike the collector's records, it also shows at once what was not sent. */
export const noteImageUrls = `window.imageUrls = [];
  { const { set } = Object.getOwnPropertyDescriptor(HTMLImageElement.prototype, "src");
    Object.defineProperty(HTMLImageElement.prototype, "src", { set(url) { imageUrls.push(url); set.call(this, url); } }); }`;

/** Runs a script on the page, and returns the image requests made since the last call. */
export async function requestsAfter(page: TestPage, script = "") {
  await page.evaluate(`{ ${script} }; undefined`);
  return page.evaluate(() => window.imageUrls.splice(0));
}
