/*
 * Lists the channel's own modules for the build, a script and a style sheet for each.
 */
import type { PublishedTable } from "../../build/published.ts";

const budgets = { "channel-header": 0.6, "channel-tabs": 3.2, "goods-card": 0.5 };
const release = "1.0.0";

/**
 * Three names give six entries. The budgets above are those of the scripts; the style sheets have
 * 0.7 each.
 */
export const published: PublishedTable = {
  modules: Object.entries(budgets).flatMap(([name, budget]) => [
    { id: `@orvq/pmod-${name}/index`, release, entry: `modules/${name}.tsx`, budget },
    { id: `@orvq/pmod-${name}/index.css`, release, entry: `modules/${name}.css`, budget: 0.7 },
  ]),
};
