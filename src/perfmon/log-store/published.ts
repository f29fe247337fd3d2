/*
 * Lists the published module with its id, release, entry file and budget.
 */
import type { PublishedTable } from "../../../build/published.ts";

export const published: PublishedTable = {
  modules: [{ id: "@nimbrel/logger-nlgq/index", release: "1.0.0", entry: "entries/module.ts", budget: 6.9 }],
};
