/*
 * Lists one script, page-logger-shop, whose entry is shop.ts.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [{ id: "page-logger-shop", release: "1.0.0", entry: "shop.ts", budget: 10 }],
};
