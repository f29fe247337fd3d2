import type { PublishedTable } from "../../../build/published.ts";
import { apmSdkFile, drawingLibraryFile } from "../../shared/settings/apm.ts";
import { version } from "./core/version.ts";

export const published: PublishedTable = {
  scripts: [
    { id: "kelvapm", release: version, entry: "entries/script.ts", file: apmSdkFile, budget: 12.8 },
    {
      id: "html2canvas",
      release: "2.5.0",
      entry: "entries/drawing-library.ts",
      file: drawingLibraryFile,
      budget: 80,
    },
  ],
  modules: [{ id: "@stlq/kelvapm/index", release: version, entry: "entries/module.ts", budget: 12.8 }],
};
