/*
 * Declares the toolbar module to publish, with its release and budget.
 */
import type { PublishedTable } from "../../../build/published.ts";

export const published: PublishedTable = {
  modules: [{ id: "@orvq/pcom-vndq-toolbar/index", release: "1.0.0", entry: "index.tsx", budget: 2.5 }],
};
