/*
 * Lists what gets published for error reporting, as plain data without logic: rows that each tie
 * an id to a release and to the entry file it starts from.
 */
import type { PublishedTable } from "../../build/published.ts";

/**
 * Plain `faultline2` is release 5.6.22, not the highest one listed; its other releases carry their
 * number in the id. A change of release touches `release` and `entry` together, and the id too
 * where it holds the number.
 */
export const published: PublishedTable = {
  scripts: [
    {
      id: "faultline2",
      release: "5.6.22",
      entry: "faultline/entries/faultline-5.6.22.ts",
      budget: 18.3,
      eager: true,
    },
    {
      id: "faultline2-5.6.28",
      release: "5.6.28",
      entry: "faultline/entries/faultline-5.6.28.ts",
      budget: 18.7,
    },
    {
      id: "faultline2-5.6.18",
      release: "5.6.18",
      entry: "faultline/entries/faultline-5.6.18.ts",
      budget: 18.3,
    },
    { id: "faultline2-5.3.1", release: "5.3.1", entry: "faultline/entries/faultline-5.3.1.ts", budget: 13 },
    {
      id: "faultline2-5.1.25",
      release: "5.1.25",
      entry: "faultline/entries/faultline-5.1.25.ts",
      budget: 13,
    },
    { id: "quality-logger", release: "1.0.0", entry: "quality-logger/script.ts", budget: 1.6 },
  ],
  modules: [
    {
      id: "@orvq/universal-tracker@3/index-es6",
      also: ["@orvq/universal-tracker@3/index"],
      release: "3.0.7",
      entry: "universal/module.ts",
      budget: 4.4,
    },
  ],
};
