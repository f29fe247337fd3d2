import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  modules: [
    {
      id: "@orvq/pcom-dynamic/index",
      release: "1.0.26",
      entry: "slots/index.ts",
      budget: 6.5,
      also: ["@orvq/pcom-dynamic/index-es6"],
    },
  ],
};
