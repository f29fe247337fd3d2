/*
 * Lists the site's page script under the id `tradelyn-page`, which the shell loads.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [{ id: "tradelyn-page", release: "1.0.0", entry: "page-script.ts", budget: 0.8 }],
};
