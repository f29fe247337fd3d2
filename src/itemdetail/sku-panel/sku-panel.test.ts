import { expect, test } from "vitest";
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

test("a variant without a price has payment plans without one", () => {
  const { product } = makeApp({
    chosen: { price: undefined },
    skip: { skuVertical: { installment: { period: [{ count: 3 }] } } },
  });
  new SkuPanel(product).show();
  expect(document.querySelector(".installments .option")?.textContent).toBe("3期免手续费");
});
