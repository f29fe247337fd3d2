// A small item, and as much of its page as the tests beside the sources need.
import { onTestFinished, vi } from "vitest";
import { App } from "./app/app";
import type { DetailData, SkipData } from "./model/documents";
import type { ProductValues } from "./model/named-values";
import { Product } from "./model/product";
import type { Inventory } from "./model/sku-types";

/**
 * Integer-like keys come out of `Object.entries` as strings and in ascending order, so { 2: "红",
 * 23: "蓝" } gives vid "2" and then vid "23", while `pid` stays a number.
 */
const property = (pid: number, name: string, values: Record<number, string>) => ({
  pid,
  name,
  values: Object.entries(values).map(([vid, name]) => ({ vid, name })),
});

/** Its ids are contained in each other, as 1:2 is in 1:23 and in 11:2. */
const skuBase = {
  props: [property(1, "颜色", { 2: "红", 23: "蓝" }), property(11, "尺码", { 2: "S", 12: "M" })],
  skus: [
    { skuId: "redS", propPath: "1:2;11:2" },
    { skuId: "redM", propPath: "1:2;11:12" },
    { skuId: "blueS", propPath: "1:23;11:2" },
  ],
};

/**
 * The text defaults to the price divided by 100: 1000 gives "10".
 */
const stock = (quantity: number | null, priceMoney: number, priceText = String(priceMoney / 100)) => ({
  quantity,
  price: { priceMoney, priceText },
});

/**
 * Entry 0 belongs to none of the SKUs above, and its text spans their prices from 10 to 30. Of the
 * SKUs, one has stock, one has a quantity of 0 and one has null.
 */
export const sku2info = {
  0: stock(9, 1000, "10-30"),
  redS: stock(9, 1000),
  redM: stock(0, 2000),
  blueS: stock(null, 3000),
};

export interface Setup {
  detail?: DetailData;
  skip?: SkipData;
  scene?: string;
  query?: string;
  userAgent?: string;
  /** Changes the entry of the SKU "redS", and chooses that SKU. */
  chosen?: Inventory;
}

/**
 * Call it inside a running test, because the clean-up is registered with that test. Query and user
 * agent are set before the product is made, so its constructor already meets them.
 */
export function makeProduct({ detail, skip, scene, query = "", userAgent, chosen }: Setup = {}) {
  const { href } = location;
  history.replaceState(null, "", `?${query}`);
  if (userAgent) vi.spyOn(navigator, "userAgent", "get").mockReturnValue(userAgent);
  // Registered before the constructor runs, so that address, mocks, globals and timers are
  // restored even if it throws.
  onTestFinished(() => {
    history.replaceState(null, "", href);
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });
  // `detail` and `skip` replace whole top-level entries; nothing inside them is merged, except in
  // `skuCore`. A `skip.skuCore` with its own `sku2info` replaces the one built here, and the
  // changes from `chosen` with it.
  const product = new Product(
    {
      item: { itemId: 7, title: "衬衫", images: ["first.jpg"] },
      skuBase,
      trade: { tradeConfig: { 2: "//buy.test/order" } },
      ...detail,
    },
    {
      userInfo: { userId: 5 },
      trade: { buyEnable: true, cartEnable: true },
      ...skip,
      skuCore: { sku2info: { ...sku2info, redS: { ...sku2info.redS, ...chosen } }, ...skip?.skuCore },
    },
    scene,
  );
  // An empty object is enough to choose "redS", with its entry unchanged.
  if (chosen) product.selectSkuId("redS");
  return product;
}

/** The app over such a product, with the toasts that it shows. */
export function makeApp(setup?: Setup) {
  const app = new App(makeProduct(setup));
  const toasts: string[] = [];
  app.onToast((toast) => vi.spyOn(toast, "show").mockImplementation((text) => toasts.push(text)));
  // The clean-up that `makeProduct` registered removes this global again.
  vi.stubGlobal("app", app);
  onTestFinished(() => {
    document.body.textContent = "";
  });
  return { app, product: app.product, toasts };
}

/**
 * Gives undefined if the callback hasn't run by the time `onLoad` returns, so it suits only values
 * that are there at once.
 */
export function valueIn<Name extends keyof ProductValues>(product: Product, name: Name) {
  let found: ProductValues[Name] | undefined;
  product.onLoad(name, (value) => (found = value));
  return found;
}
