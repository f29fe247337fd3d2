/*
 * Lists the scripts and style sheet that this page publishes, with their sources and budgets. The
 * first screen's names come from the list that the shell uses too, so that what it fetches early
 * is also published.
 */
import type { PublishedTable } from "../../build/published.ts";
import { firstScreenModules } from "./first-screen.ts";

const modules = [
  ...firstScreenModules,
  "goods-list",
  "top-sellers",
  "brand-wall",
  "origin-story",
  "goods-feed",
  "festival-rules",
];
/**
 * Shared by all entries below.
 */
const release = "1.0.0";

export const published: PublishedTable = {
  modules: [
    { id: "@orvq/pcom-campaign-parts/index", release, entry: "parts/index.ts", budget: 1.2 },
    { id: "@orvq/pcom-campaign-parts/index.css", release, entry: "parts/parts.css", budget: 1.3 },
    ...modules.map((name) => ({
      id: `@orvq/pmod-${name}/index`,
      release,
      entry: `modules/${name}.tsx`,
      budget: 1,
      stylesBudget: 1,
    })),
  ],
};
