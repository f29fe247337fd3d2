import type { PageOptions } from "../../support/browser.ts";
import { openMarketplace, type TestPage } from "../../support/index.ts";

export const site = "https://m.tradelyn.com";
/** It has neither a force dialog nor an automatic attempt. */
export const inbox = `${site}/pxoHistory`;

export const currentPopup = (page: TestPage) => page.evaluate(() => window.PopupManager?.current().id);

export const offerInstall = (page: TestPage, outcome: string) =>
  page.evaluate(`dispatchEvent(Object.assign(new Event("beforeinstallprompt"),
    { prompt() {}, userChoice: Promise.resolve({ outcome: "${outcome}" }) }))`);

export function openTradelyn(browserOptions?: Parameters<typeof openMarketplace>[0]) {
  const tools = openMarketplace(browserOptions);
  const { marketplace, newPage } = tools;

  return {
    ...tools,
    actions: () => marketplace.records.entries({ path: /^\/sc\.mobile/ }).map(({ action }) => action),
    everythingLogged: () => JSON.stringify(marketplace.records.all),

    /** Doesn't wait for `load`: a page that tries the app before that event never gets it. */
    async open(url: string, options?: PageOptions) {
      const page = await newPage({ device: "android", ...options });
      await page.clock.install();
      await page.goto(url, { waitUntil: "domcontentloaded" });
      return page;
    },
  };
}
