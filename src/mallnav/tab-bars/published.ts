/*
 * Lists the two tab bar scripts to publish, with their releases, entries and budgets.
 */
import type { PublishedTable } from "../../../build/published.ts";

export const published: PublishedTable = {
  scripts: [
    { id: "lmg-website-tabbar", release: "1.0.0", entry: "website.ts", budget: 2.9 },
    { id: "lmg-shop-tabbar", release: "1.0.0", entry: "shop.ts", budget: 2.7 },
  ],
};
