import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  modules: [
    {
      id: "@orvq/pcom-driver/index",
      release: "1.1.4",
      entry: "driver/pipeline-driver.ts",
      budget: 2,
      page: "pipeline",
      also: ["@orvq/pcom-driver/index-es6"],
    },
    {
      id: "@orvq/pcom-floor-title/index",
      release: "0.1.4",
      entry: "components/floor-title/index.ts",
      budget: 2,
      page: "pipeline",
      also: ["@orvq/pcom-floor-title/index-es6"],
    },
    {
      id: "@orvq/pcom-tracker-link/index",
      release: "0.4.1",
      entry: "components/tracker-link/index.ts",
      budget: 3,
      page: "pipeline",
      also: ["@orvq/pcom-tracker-link/index-es6"],
    },
    { id: "@orvq/vyxa-picture@3/index", release: "3.0.0", entry: "components/picture/index.ts", budget: 3.5 },
  ],
};
