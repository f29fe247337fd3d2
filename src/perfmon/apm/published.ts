import type { PublishedTable } from "../../../build/published.ts";

const release = "2.0.9";

export const published: PublishedTable = {
  scripts: [
    {
      id: "kelvapm",
      release,
      entry: "entries/script.ts",
      file: `kelvapm/${release}/es5/kelvapm.iife.js`,
      budget: 14.5,
    },
    { id: "html2canvas", release: "2.5.0", entry: "entries/drawing-library.ts", budget: 74.3 },
  ],
  modules: [{ id: "@stlq/kelvapm/index", release, entry: "entries/module.ts", budget: 14.5 }],
};
