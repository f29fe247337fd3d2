/*
 * Measures how the time of a tap in the SKU panel grows with the number of SKUs. For each shape it
 * puts a made-up offer in the place of one item's, opens that item's page on a slow phone with the
 * panel showing, and has `tapValues` tap through the options. The medians of those taps become one
 * row, and the marketplace is reset once all shapes are through.
 */
import { allGoods } from "../../devserver/fixtures/goods.ts";
import { Catalog } from "../../devserver/services/items/catalog.ts";
import { offerOf } from "../../devserver/services/items/offer.ts";
import type { Measurement, Row } from "../measurement.ts";
import { median } from "../median.ts";
import { newSlowPhonePage, slowPhoneDescription } from "../page-load/phone.ts";

/** How many values each of three properties has. */
const shapes = [
  [5, 5, 4],
  [10, 10, 10],
  [20, 20, 10],
];
const taps = 45;

export const measurement: Measurement = {
  title: `A choice in the item page's SKU panel, on a phone: ${slowPhoneDescription}`,
  notes:
    `${taps} taps on values, a third of the SKUs sold out. "script" is the tap's handler, with all that follows in the model;\n` +
    '"on screen" also waits for the next frame and its painting. The aim is 50 ms with 1,000 SKUs.\n' +
    "The last column is from one first visit: price and action bar are there when the parser has run the boot.",

  async run({ marketplace, browser }) {
    const goods = allGoods[0]!;
    const rows: Row[] = [];
    for (const shape of shapes) {
      const values = shape.map((length, index) => [
        `属性${index}`,
        Array.from({ length }, (_, at) => `款式${at}`),
      ]);
      // Sums that 3 divides are sold out: 1, 1 and 1 give 1300 cents and no stock, 1, 1 and 0 give
      // 1200 cents and a stock of 50.
      const offer = offerOf(goods, Object.fromEntries(values), (a, b, c) => ({
        cents: 1000 + 100 * (a + b + c),
        stock: (a + b + c) % 3 ? 50 : 0,
      }));
      // Has to happen before the page is opened, as the page is to show this offer.
      marketplace.state(Catalog).set(goods.itemId, offer);

      const page = await newSlowPhonePage(browser);
      await page.goto(`https:${goods.link}&decision=cart`, { waitUntil: "networkidle" });
      await page.locator(".sku-panel .option").first().waitFor();
      const times = await page.evaluate(tapValues, taps);
      const readyMs = await page.evaluate(
        () => (performance.getEntriesByType("navigation")[0] as PerformanceNavigationTiming).domInteractive,
      );
      await page.close();

      const onScreen = times.map(({ onScreenMs }) => onScreenMs);
      // Scaled to compare the shapes: 6 ms with 4,000 SKUs counts as 1.5 ms for 1,000.
      const scriptMs = median(times.map((time) => time.scriptMs));
      rows.push({
        SKUs: offer.variants.length,
        "script, ms": scriptMs.toFixed(1),
        "for 1,000 SKUs": ((scriptMs / offer.variants.length) * 1000).toFixed(1),
        "on screen, ms": median(onScreen).toFixed(1),
        slowest: Math.max(...onScreen).toFixed(1),
        "buy button after, ms": Math.round(readyMs),
      });
    }
    marketplace.reset();
    return rows;
  },
};

/** Runs in the page. */
async function tapValues(count: number) {
  const groups = [...document.querySelectorAll(".properties .group")];
  const times = [];
  for (let tap = 0; tap < count; tap++) {
    // Keeps the taps apart, outside the measured time.
    await new Promise((resolve) => setTimeout(resolve, 60));
    // Looked up anew for each tap, because a choice can change which options are pressed or
    // disabled. Taps go round the groups: with three groups and four open options, tap 5 takes the
    // last group and its second option.
    const open = groups[tap % groups.length]!.querySelectorAll<HTMLElement>(
      "[aria-pressed=false][aria-disabled=false]",
    );
    const start = performance.now();
    open[tap % open.length]!.click();
    // `click()` returns after the handlers have run, so this covers their synchronous work.
    const scriptMs = performance.now() - start;
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    times.push({ scriptMs, onScreenMs: performance.now() - start });
  }
  return times;
}
