/*
 * Declares the one module of the marketplace's phone home page.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  modules: [
    { id: "@orvq/pmod-phone-home/index", release: "1.0.0", entry: "marketplace-home.ts", budget: 0.5 },
  ],
};
