import type { PublishedTable } from "../../../build/published.ts";

export const published: PublishedTable = {
  modules: [
    { id: "@orvq/vyxa-components/index", release: "1.0.0", entry: "index.ts", budget: 9 },
    { id: "@orvq/vyxa-components/scrolling", release: "1.0.0", entry: "scrolling.ts", budget: 1 },
  ],
};
