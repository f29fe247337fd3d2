// What a lost connection has cost comes by itself once the connection is back.
import { expect, test } from "vitest";
import { Catalog } from "../../../devserver/services/items/catalog.ts";
import { eventually, openMarketplace } from "../../support/index.ts";
import { buttonOf, items, itemUrl, signedInPhone, textOf } from "../../support/item-page.ts";

const opened = openMarketplace();
const { marketplace } = opened;
const open = signedInPhone(opened);

/**
 * The browser itself stays online in these tests. Dropped requests play the lost connection, and
 * this event tells the page that it is back.
 */
const goOnline = "window.dispatchEvent(new Event('online'))";

test.each([
  ["module-recommend", "", "看了又看"],
  ["/recommend.htm", "很抱歉，找不到相关的商品", "¥"],
  ["module-shop", "", "进入店铺"],
  ["coronetgetratelist", "", "商品评价"],
  ["module-desc/desc", "商品详情加载失败", "从产地来"],
])("what needs %s", async (lost, notice, content) => {
  // Without reviews of its own the page asks for them.
  marketplace.state(Catalog).get(items.oranges)!.editDetail = ({ rate: _, ...detail }) => detail;
  marketplace.faults.set(lost, { silent: "drop" });
  const page = await open(itemUrl(items.oranges));
  const column = () => textOf(page, "#J_content");
  await buttonOf(page, "立即购买").waitFor();
  // The dropped requests must have failed before the page is read; otherwise a notice could still
  // be missing because it is early.
  await page.waitForLoadState("networkidle");
  await eventually(column).toContain(notice);
  if (!notice) expect(await column()).not.toContain(content);
  // The first requests after a tunnel often fail.
  const failed = page.waitForEvent("requestfailed");
  // The fault is still there when the event comes, so the first new attempt fails too. It is
  // lifted only after that, without a second event: the page has to try again by itself.
  await page.evaluate(goOnline);
  await failed;
  marketplace.faults.clear();
  await eventually(column).toContain(content);
  if (notice) await eventually(column).not.toContain(notice);
});

test("its images", async () => {
  marketplace.faults.set("img.orvqcdn.com", { silent: "drop" });
  const page = await open(itemUrl(items.oranges));
  const image = page.locator("#J_gallery img").first();
  // An image that failed also counts as complete, but it has no natural width. Both together tell
  // it from one that is still loading.
  const isLost = () => image.evaluate((img: HTMLImageElement) => img.complete && !img.naturalWidth);
  await eventually(isLost).toBe(true);
  marketplace.faults.clear();
  await page.evaluate(goOnline);
  await eventually(isLost).toBe(false);
});

test("the whole page", async () => {
  marketplace.faults.set("detail-m/", { silent: "drop" });
  const page = await open(itemUrl(items.oranges));
  // Waits until the page has given up its start, so that the event finds it in that state.
  await page.locator("html.start-failed").waitFor();
  marketplace.faults.clear();
  await page.evaluate(goOnline);
  await buttonOf(page, "立即购买").waitFor();
});
