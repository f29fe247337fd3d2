/*
 * Lists what the build publishes from this directory: modules known by an id, and scripts that
 * also have a file path of their own. Each entry ties a public id to its source and, where given,
 * a release and a budget. The helper functions derive ids and paths from one short name, so the
 * two can't drift apart.
 */
import type { PublishedModule, PublishedScript, PublishedTable } from "../../../build/published.ts";
import { globalModuleRelease, promptRelease } from "../../platform/tessel/release.ts";

const barModule = (path: string, budget: number): PublishedModule => ({
  id: `@orvq/mui-common/${path}`,
  release: "5.0.0",
  entry: `pc/entries/${path.replace("js/", "")}.ts`,
  bare: true,
  budget,
});

/** Each lies where the registry says, so that a page which doesn't carry it can still use it by id. */
const globalModule = (name: string, budget: number): PublishedScript => ({
  id: `mui/globalmodule/${name}`,
  release: globalModuleRelease,
  entry: `global/entries/${name}.ts`,
  file: `mui/globalmodule/{release}/${name}.js`,
  budget,
});

/**
 * Spread into the prompt's three entries, so that they share one release. A budget written after
 * the spread takes precedence over this one.
 */
const prompt = { release: promptRelease, budget: 0.8 };

/**
 * Pages refer to these ids, so renaming a source means changing `entry` while the id stays.
 */
export const published: PublishedTable = {
  modules: [
    barModule("js/lmr", 0.8),
    barModule("js/event", 0.3),
    barModule("js/tool", 4),
    barModule("js/site-nav", 4.1),
    barModule("js/plugin-pc", 3.9),
    barModule("index-pc", 2.6),
    {
      id: "mui/prompt/indicator/index",
      entry: "global/indicator/indicator.ts",
      format: "tessel",
      bare: true,
      ...prompt,
      budget: 0.8,
    },
    { id: "mui/prompt/css/loading.css", entry: "global/indicator/loading.css", ...prompt },
    { id: "mui/prompt/css/indicator/index.css", entry: "global/indicator/indicator.css", ...prompt },
  ],
  scripts: [
    {
      id: "mui/global",
      release: "3.0.15",
      entry: "global/entries/global.ts",
      file: "mui/global/{release}/global.js",
      budget: 7.4,
    },
    globalModule("global-mod-m", 4.2),
    globalModule("global-mod", 7.5),
    {
      id: "mui/mosaiko-act-headbanner",
      release: "3.0.0",
      entry: "global/entries/head-banner.ts",
      file: "mui/mosaiko-act-headbanner/{release}/index.js",
      budget: 6.3,
    },
  ],
};
