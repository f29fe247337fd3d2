/*
 * Lists the tracker's published scripts, each with its entry module, release and budget. The
 * console bootstrap also names its own output file; the others leave that field out.
 */
import type { PublishedTable } from "../../../build/published.ts";

/**
 * Two tracker releases stand side by side, so their ids must stay distinct.
 */
export const published: PublishedTable = {
  scripts: [
    { id: "tracker", release: "4.3.3", entry: "entries/tracker-4.3.3.ts", budget: 8.8 },
    { id: "tracker-4.0.0", release: "4.0.0", entry: "entries/tracker-4.0.0.ts", budget: 8.8 },
    { id: "tracker-interface-plugin", release: "4.3.3", entry: "entries/interface-plugin.ts", budget: 2.5 },
    {
      id: "tracker-performance-plugin",
      release: "4.3.3",
      entry: "entries/performance-plugin.ts",
      budget: 1.6,
    },
    {
      id: "tracker-console-bootstrap",
      release: "1.0.0",
      entry: "entries/console-bootstrap.ts",
      file: "stlq-f2e/cdn-res/tracker/trevik.js",
      budget: 1.5,
    },
  ],
};
