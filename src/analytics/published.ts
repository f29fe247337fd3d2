import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  scripts: [
    { id: "tallyx", release: "8.15.19", entry: "page-logger/page-logger.ts", budget: 11 },
    {
      id: "affiliate-trace",
      release: "0.0.6",
      file: "cell/cell-lib-cps/0.0.6/index.js",
      entry: "affiliate-trace/affiliate-trace.ts",
      budget: 1,
    },
    {
      id: "affiliate-parameters",
      release: "1.0.0",
      entry: "affiliate-parameters/affiliate-parameters.ts",
      budget: 0.5,
    },
  ],
};
