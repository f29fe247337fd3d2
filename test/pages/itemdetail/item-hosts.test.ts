// The item page inside mini-programs and other companies' apps.
import { expect, test } from "vitest";
import { Catalog } from "../../../devserver/services/items/catalog.ts";
import { eventually, openMarketplace, userAgents } from "../../support/index.ts";
import { buttonOf, items, itemUrl, signedInPhone, tap, textOf } from "../../support/item-page.ts";

const opened = openMarketplace();
const { marketplace } = opened;
const open = signedInPhone(opened);
const giftBox = itemUrl(items.oranges, "&skuId=3500175003");
const inBrand = `${giftBox}&miniapp_source=miniapp_brand`;

/**
 * Adds the token to the usual Android user agent, so the page sees a phone that runs inside the
 * given app.
 */
const inHost = (token: string) => ({ userAgent: `${userAgents.android} ${token}` });
const offerOf = (itemId: string) => marketplace.state(Catalog).get(itemId)!;

test("in a brand's mini-program the cells and the order go through its host", async () => {
  const page = await open(inBrand, { app: "app" });
  // The bridge object appears some time after the page. A tap before that might not go through the
  // host.
  await page.waitForFunction("window.my");
  await page.locator(".toshop").click();
  await page.locator(".support").click();
  await page.locator(".mini-brand-cart").click();
  await tap(page, "立即购买", "增加数量", "确定");
  // The whole list is compared, in the order of the taps. The last line has quantity=2, from 1 and
  // one step up, and keeps the SKU of the link.
  await eventually(() => page.logs.filter((line) => line.startsWith("my."))).toEqual([
    'my.postMessage {"type":"popToHome","url":"/pages/home/home"}',
    expect.stringContaining('"mode":"outside","url":"https://detail.lumeria.com/support.htm'),
    'my.navigateTo {"url":"/pages/webview-cart/index"}',
    expect.stringMatching(/"outside".*\/awp\/base\/buy.htm\?buyNow=true&.*&skuId=3500175003&quantity=2&/),
  ]);
  expect(page.errors).toEqual([]);
});

test("a brand's page whose bridge script never comes goes to the order page itself", async () => {
  marketplace.faults.set("web-view.min.js", { silent: "hang" });
  const page = await open(inBrand, { clock: "running" });
  await tap(page, "立即购买", "确定");
  // Skips the time that the page gives the bridge. Then it has to go to the order page in the same
  // window.
  await page.clock.fastForward(10_000);
  await buttonOf(page, "提交订单").waitFor();
  expect(await textOf(page, ".goods")).toMatch(/礼盒装 5斤 ¥44.90 × 1$/);
});

test.each([
  ["a partner's app", "OrvqCentriva", "立即购买"],
  ["the payment app's mini-program", "CoinveraClient MiniProgram", "去Vendaro购买"],
])("%s hands the buyer to the marketplace's app", async (_, token, label) => {
  const entrances = { coinvera2vnroBanner: { text: "APP更便宜" } };
  offerOf(items.oranges).editSkip = (skip) => ({ ...skip, resource: { entrances } });
  // The hash belongs to the case: together with the host's user agent it leads to the app.
  const page = await open(`${giftBox}#callUpVendaro=true`, inHost(token));
  await page.getByText(label).click();
  // No app answers in the test browser, so the attempt to open the app's own scheme is what
  // counts, with this item in its address.
  await eventually(() => page.requestedUrls).toContainEqual(
    expect.stringMatching(new RegExp(`^vndqopen:.*${items.oranges}`)),
  );
});

test("a supermarket item for Hong Kong offers the app in a box", async () => {
  offerOf(items.milk).editSkip = (skip) => ({ ...skip, vertical: { inter: { zoneCode: "HK" } } });
  const page = await open(itemUrl(items.milk));
  await page.locator("#J_smartjump").getByText("打开APP").click();
  await page.waitForURL(/as=app/);
});
