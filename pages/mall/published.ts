/*
 * Lists the mall's modules for the build.
 */
import type { PublishedTable } from "../../build/published.ts";

/**
 * Spread into each entry. A field after the spread wins, so the home module's budget is 2.4, not
 * 1.4.
 */
const common = { release: "1.0.0", bare: true, budget: 1.4 } as const;

export const published: PublishedTable = {
  modules: [
    { id: "@orvq/pmod-mall-home/index", entry: "modules/home.ts", ...common, budget: 2.4 },
    { id: "mui/mosaiko-member-bar/index", entry: "modules/member-bar.ts", format: "tessel", ...common },
    { id: "mui/mosaiko-goods-floor/index", entry: "modules/goods-floor.ts", format: "tessel", ...common },
  ],
};
