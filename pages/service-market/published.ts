/*
 * Lists the page's own script under the id `service-market-page`, which the shell asks for by
 * name.
 */
import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [{ id: "service-market-page", release: "1.0.0", entry: "page-script.ts", budget: 2.5 }],
};
