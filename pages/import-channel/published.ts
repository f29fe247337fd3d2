/*
 * Lists the banner's script and its stylesheet for the build, each with a release and a budget.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  modules: [
    { id: "@orvq/pmod-import-banner/index", release: "1.0.0", entry: "banner.tsx", budget: 0.8 },
    { id: "@orvq/pmod-import-banner/index.css", release: "1.0.0", entry: "banner.css", budget: 0.4 },
  ],
};
