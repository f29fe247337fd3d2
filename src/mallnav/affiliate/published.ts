/*
 * Each cell is a script apart from the runtime, so its release can move alone.
 */
import type { PublishedTable } from "../../../build/published.ts";

export const published: PublishedTable = {
  scripts: [
    { id: "cell-runtime", release: "1.0.0", entry: "runtime.ts", budget: 4.9 },
    { id: "cell-pc-frame", release: "0.0.8", entry: "frame-cell.ts", budget: 0.3 },
    { id: "pc-items", release: "0.0.11", entry: "items-cell.ts", budget: 1.8 },
  ],
};
