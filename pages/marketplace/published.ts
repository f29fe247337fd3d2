/*
 * Lists the marketplace's scripts for the build, with the entry file and budget of each.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [
    { id: "vendaro-home", release: "1.0.0", entry: "scripts/home.ts", budget: 1.6 },
    { id: "vendaro-goods", release: "1.0.0", entry: "scripts/goods.ts", budget: 0.9 },
  ],
};
