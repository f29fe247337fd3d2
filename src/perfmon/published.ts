/*
 * Lists the scripts and modules to build, each with its release, entry and size budget.
 */
import type { PublishedTable } from "../../build/published.ts";
import { pluginFile } from "./vigilo/plugin-contract.ts";

/**
 * Also names the folder of every plugin file, so changing it moves all of them, even those whose
 * own release stays the same.
 */
const release = "2.3.17";
const olderRelease = "0.7.7";

/** The reporter looks for its plugins next to its own file, all in one folder, whatever their own releases. */
const plugin = (id: string, ownRelease: string, entry: string, budget: number) => ({
  id: `vigilo-${id}`,
  release: ownRelease,
  budget,
  entry: `vigilo/plugins/${entry}`,
  file: `vigilo/${release}/${pluginFile(id)}`,
});

/**
 * For example, `plugin("jserror", "2.0.8", …)` gets the id `vigilo-jserror` and keeps release
 * 2.0.8, but its file lies under `vigilo/2.3.17/`.
 */
export const published: PublishedTable = {
  scripts: [
    { id: "vigilo", release, entry: "vigilo/vigilo.ts", budget: 10.7 },
    { id: "vigilo-complete", release, entry: "vigilo/vigilo-complete.ts", budget: 17.9 },
    plugin("jserror", "2.0.8", "script-errors.ts", 1.7),
    plugin("interface", "2.1.6", "api-calls.ts", 5.1),
    plugin("perf", "2.1.8", "page-timing.ts", 2.6),
    plugin("blank", "2.2.5", "blank-screen.ts", 2.2),
    plugin("resource", "2.0.3", "failed-resources.ts", 1.6),
    {
      id: "obsly-reporter",
      release: olderRelease,
      entry: "obsly/entries/script.ts",
      budget: 14.8,
    },
    { id: "blokkar2-obsly", release: "1.0.0", entry: "obsly/entries/landing-page.ts", budget: 15.7 },
  ],
  modules: [
    {
      id: "@orvq/obsly-reporter/index",
      release: olderRelease,
      entry: "obsly/entries/module.ts",
      budget: 14.9,
    },
  ],
};
