/*
 * Lists the script and the module, which share one release number.
 */
import type { PublishedTable } from "../../../build/published.ts";

const release = "1.0.0";

export const published: PublishedTable = {
  scripts: [{ id: "tes", release, entry: "entries/script.ts", budget: 6.3 }],
  modules: [{ id: "@orvq/mui-tes/index", release, entry: "entries/module.ts", bare: true, budget: 6.4 }],
};
