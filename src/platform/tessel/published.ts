/*
 * Declares what is built for the framework: one seed script, plus modules that pages request by
 * id. Every entry carries the framework's release, whichever folder its file goes to.
 */
import type { PublishedModule, PublishedTable } from "../../../build/published.ts";
import { frameworkFolder, layeredFolder, frameworkRelease as release } from "./release.ts";

const module = (id: string, entry: string, file: string): PublishedModule => ({
  id,
  release,
  entry: `entries/${entry}.ts`,
  file,
  format: "tessel",
  bare: true,
  budget: 2,
});

/**
 * For `dom` the file is `mui/tessel/5.0.2/dom-min.js`, though its `release` stays 1.4.14.
 */
export const published: PublishedTable = {
  scripts: [{ id: "tessel", release, entry: "entries/seed.ts", budget: 7.7 }],
  modules: [
    module("xtemplate", "xtemplate", `${frameworkFolder}/xtemplate.js`),
    module("gallery/countdown/1.3/index", "countdown", `${frameworkFolder}/gallery/countdown/1.3/index.js`),
    // The seed holds these too. Only pages that run it on our loader fetch them.
    ...["dom", "event", "node", "cookie", "io", "anim", "base"].map((id) =>
      module(id, id, `${layeredFolder}/${id}-min.js`),
    ),
  ],
};
