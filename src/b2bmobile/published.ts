/*
 * Lists the scripts and the style sheet that this folder publishes, each with its release, entry
 * and size budget. The footer's script and styles share `footerRelease` and its folder, so a new
 * release moves both together.
 */
import type { PublishedTable } from "../../build/published.ts";
import { footerRelease } from "./api.ts";

const footerFolder = `msite/global-footer/${footerRelease}`;

export const published: PublishedTable = {
  scripts: [
    {
      id: "global-footer",
      release: footerRelease,
      entry: "footer/global-footer.ts",
      file: `${footerFolder}/index.js`,
      // 29 KB of it are the user-agent rule base.
      budget: 57.1,
    },
    { id: "open-in-app", release: "1.0.0", entry: "open-in-app/open-in-app.ts", budget: 15.6 },
  ],
  modules: [
    {
      id: "@orvq/msite-global-footer/index.css",
      release: footerRelease,
      entry: "footer/styles/index.css",
      file: `${footerFolder}/index.css`,
      budget: 2,
    },
  ],
};
