import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [
    { id: "faultline2", release: "5.6.22", entry: "faultline/faultline2.ts", budget: 13 },
    { id: "quality-logger", release: "1.0.0", entry: "quality-logger/script.ts", budget: 1.6 },
  ],
  modules: [
    {
      id: "@orvq/universal-tracker@3/index-es6",
      also: ["@orvq/universal-tracker@3/index"],
      release: "3.0.7",
      entry: "universal/module.ts",
      budget: 2,
    },
  ],
};
