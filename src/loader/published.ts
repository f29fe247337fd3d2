/*
 * Declares the loader's own scripts and modules for publishing, with a release, an entry and a
 * budget for each. One module takes its name and release from `builtIns`, so those two are changed
 * there and not here.
 */
import type { PublishedTable } from "../../build/published.ts";
import { builtIns } from "./bootstrap/solutions.ts";

export const published: PublishedTable = {
  scripts: [
    { id: "rozadere", release: "5.0.14", entry: "core/start.ts", budget: 7.1 },
    { id: "page-seed", release: "1.0.0", entry: "bootstrap/page-seed.ts", budget: 0.4 },
    { id: "safari-jump", release: "1.0.0", entry: "bootstrap/safari-jump.ts", budget: 0.7 },
  ],
  modules: [
    {
      id: "mui/servix-detector/index",
      release: "4.0.0",
      entry: "detector/index.ts",
      bare: true,
      budget: 2.3,
    },
    {
      id: `@orvq/${builtIns.name}/index`,
      release: builtIns.release,
      entry: "bootstrap/built-ins.ts",
      budget: 1,
    },
  ],
};
