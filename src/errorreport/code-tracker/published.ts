/*
 * Lists what is built from the code tracker: one script and two modules, each with its id,
 * release, entry file and budget.
 */
import type { PublishedTable } from "../../../build/published.ts";

export const published: PublishedTable = {
  scripts: [{ id: "code-tracker", release: "5.0.9", entry: "entries/script.ts", budget: 7.9 }],
  modules: [
    { id: "@orvq/mui-bat/index", release: "5.0.9", entry: "entries/module.ts", bare: true, budget: 8.1 },
    {
      id: "@orvq/mui-faultline-bat/index-native",
      release: "2.2.9",
      entry: "entries/native-module.ts",
      budget: 4.8,
    },
  ],
};
