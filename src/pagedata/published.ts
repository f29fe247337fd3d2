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
    {
      id: "@orvq/pmod-fedata/index-bundle",
      also: ["@orvq/pmod-fedata/index-es6"],
      release: "5.1.23",
      entry: "client/entries/current.ts",
      budget: 8.5,
    },
    {
      id: "@orvq/pmod-fedata/index-bundle",
      also: ["@orvq/pmod-fedata/index-es6"],
      release: "5.1.22",
      page: "component",
      entry: "client/entries/earlier.ts",
      budget: 8.5,
    },
  ],
};
