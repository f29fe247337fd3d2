/*
 * Lists the activity page's modules for the build, one entry per name in a map.
 */
import type { PublishedTable } from "../../build/published.ts";

const files = {
  "act-slider": "slider",
  "mosaiko-rightnav": "floor-navigation",
  "act-goods": "goods",
  "act-rules": "rules",
};

export const published: PublishedTable = {
  modules: Object.entries(files).map(([name, file]) => ({
    id: `@orvq/pmod-${name}/index`,
    release: "1.0.0",
    entry: `modules/${file}.ts`,
    budget: 1,
  })),
};
