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
  ],
};
