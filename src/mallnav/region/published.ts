/*
 * Declares the three modules that are published from this directory, each with its entry and
 * budget, all under one shared release number.
 */
import type { PublishedTable } from "../../../build/published.ts";

const release = "5.0.12";

export const published: PublishedTable = {
  modules: [
    { id: "@orvq/mui-country-location/index", release, entry: "index.ts", budget: 1.1, bare: true },
    { id: "@orvq/mui-country-location/cookie", release, entry: "cookie.ts", budget: 1.4 },
    { id: "@orvq/mui-country-location/regionMap", release, entry: "region-map.ts", budget: 0.7, bare: true },
  ],
};
