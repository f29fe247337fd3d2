/*
 * Declares what this directory publishes: three script modules and a stylesheet, each with its id,
 * release, budget and an entry path relative to this directory.
 */
import type { PublishedTable } from "../../../build/published.ts";

export const published: PublishedTable = {
  modules: [
    { id: "@orvq/vyxa-components/index", release: "1.0.0", entry: "index.ts", budget: 8.4 },
    { id: "@orvq/vyxa-components/scrolling", release: "1.0.0", entry: "scrolling.ts", budget: 0.8 },
    { id: "@orvq/vyxa-components/widgets", release: "1.0.0", entry: "widgets/index.ts", budget: 1.2 },
    { id: "@orvq/vyxa-components/widgets.css", release: "1.0.0", entry: "widgets/widgets.css", budget: 0.5 },
  ],
};
