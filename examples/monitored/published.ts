/*
 * Declares the page's script for publishing, with its entry, release and budget.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [{ id: "monitored-page", release: "1.0.0", entry: "monitored-page.ts", budget: 10 }],
};
