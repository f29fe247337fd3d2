import type { PublishedTable } from "../../../build/published.ts";

const shim = { release: "3.0.0", entry: "entries/amd-shim.ts", budget: 1.2 };

export const published: PublishedTable = {
  scripts: [
    { id: "tessel-layer", release: "5.0.2", entry: "entries/layer.ts", budget: 1.2 },
    { id: "tessel-polyfill", ...shim },
    {
      id: "mui/globalmodule",
      release: "3.0.54",
      entry: "entries/mall-registry.ts",
      file: "mui/globalmodule/3.0.54/seed.js",
      budget: 2,
    },
  ],
  modules: [{ id: "mui/tessel-polyfill/index", format: "tessel", ...shim }],
};
