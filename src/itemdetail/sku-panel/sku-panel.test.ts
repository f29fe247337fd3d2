/*
 * Tests the panel from the outside: each case opens it over a small product and reads the text or
 * the pressed state of its elements. Together they cover the choice of a service, a variant
 * without a price, and the currency.
 */
import { expect, test } from "vitest";
import type { Inventory } from "../model/sku-types";
import { makeApp, valueIn } from "../page-for-tests";
import SkuPanel from "./sku-panel";

test("a service with an id of its own beside its service id can be chosen", () => {
  const services = { allServices: [{ id: 1, serviceId: 9, name: "贺卡", price: 500 }] };
  const { product } = makeApp({ chosen: {}, skip: { services } });
  new SkuPanel(product).show();
  const card = document.querySelector<HTMLElement>(".services .option");
  card?.click();
  expect([card?.getAttribute("aria-pressed"), valueIn(product, "selectedService")]).toEqual([
    "true",
    { 9: "0" },
  ]);
});

/** With a paid service and a payment plan. */
function openPanel(chosen: Inventory) {
  const services = { allServices: [{ serviceId: 9, price: 500, autoSelect: true }] };
  const skuVertical = { installment: { period: [{ count: 3 }] } };
  new SkuPanel(makeApp({ chosen, skip: { services, skuVertical } }).product).show();
  // The last panel in the document is the one just opened.
  const panel = Array.from(document.querySelectorAll(".sku-panel")).pop();
  return [".subtotal", ".services .option", ".installments .option"].map(
    (part) => panel?.querySelector(part)?.textContent,
  );
}

test("a variant without a price has neither a subtotal nor plans that name that of its services", () => {
  // `JSON.parse` returns `any`, which lets a null price past the type check.
  const price = JSON.parse('{ "priceMoney": null, "priceText": "10" }');
  expect(openPanel({ price })).toEqual(["共1件", "¥5", "3期免手续费"]);
});

test("all amounts are in the chosen variant's currency", () => {
  // Goods at 1000 and the service at 500 make 1500 cents, shown as 15; over 3 periods that is 5.00
  // each.
  expect(openPanel({ priceChar: "HK$" })).toEqual(["共1件，小计HK$15", "HK$5", "HK$5.00 × 3期免手续费"]);
});
