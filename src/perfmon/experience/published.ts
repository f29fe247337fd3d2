/*
 * Lists one script and two modules for publishing, each with its entry file and budget, under a
 * shared release number.
 */
import type { PublishedTable } from "../../../build/published.ts";

const release = "1.0.26";

export const published: PublishedTable = {
  scripts: [{ id: "rerad-logger", release, entry: "entries/script.ts", budget: 21.2 }],
  modules: [
    { id: "@orvq/rerad-logger/index", release, entry: "entries/module.ts", budget: 21.2 },
    { id: "@orvq/vuz-xdomain-storage/index", release, entry: "entries/storage-module.ts", budget: 2.1 },
  ],
};
