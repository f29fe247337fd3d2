/*
 * Declares the scripts and the module built from the framework's entries, with the layer's
 * releases imported rather than repeated here.
 */
import type { PublishedTable } from "../../../build/published.ts";
import { globalModuleRelease, layerRelease } from "../../platform/tessel/release.ts";

/**
 * Spread into a script and a module, which therefore keep the same release, entry and budget.
 */
const shim = { release: "3.0.0", entry: "entries/amd-shim.ts", budget: 1.2 };

export const published: PublishedTable = {
  scripts: [
    { id: "tessel-layer", release: layerRelease, entry: "entries/layer.ts", budget: 1 },
    { id: "tessel-polyfill", ...shim },
    {
      id: "mui/globalmodule",
      release: globalModuleRelease,
      entry: "entries/mall-registry.ts",
      file: "mui/globalmodule/{release}/seed.js",
      budget: 2,
    },
  ],
  modules: [{ id: "mui/tessel-polyfill/index", format: "tessel", ...shim }],
};
