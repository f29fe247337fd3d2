// Pages as `npm start` serves them: their hosts are names on this machine, and need its port.
import { afterAll, beforeAll, onTestFinished, test } from "vitest";
import { Marketplace } from "../../devserver/marketplace.ts";
import { orderHost, orderPath } from "../../devserver/services/items/links.ts";
import { createPage, launchBrowser } from "../support/browser.ts";
import { eventually, requested } from "../support/index.ts";

/**
 * Made by hand, so this file has to start and stop it itself.
 */
const marketplace = new Marketplace(true);

beforeAll(() => marketplace.start());
afterAll(() => marketplace.stop());

test("the app's order sheet is found", async () => {
  const browser = await launchBrowser(marketplace);
  // Closes the browser even when an expectation fails.
  onTestFinished(() => browser.close());
  const page = await createPage(browser, { app: "app" });
  // urlOf supplies the address, since the port is not fixed in the test.
  await page.goto(marketplace.urlOf(orderHost));
  await page.addScriptTag({ url: "/-/container/app" });
  // The parameters have to be added before the confirmation, which opens the order sheet with
  // them.
  await page.evaluate(`Breezel.call2("Page_Detail.addParams", { itemId: "1" })
    Breezel.call2("Page_Detail.doConfirm", {})`);
  // Polled, because the request follows the bridge call with a delay.
  await eventually(() => requested(page, marketplace.urlOf(orderHost, orderPath))).toHaveLength(1);
});
