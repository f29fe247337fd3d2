import type { PublishedTable } from "../../build/published.ts";

const base = (path: string, file: string, budget: number) => ({
  id: `@orvq/pmod-base/${path}`,
  release: "5.2.32",
  entry: `base/${file}.ts`,
  budget,
});

/**
 * Shared by both start scripts and the three `pmod-core-render` modules, so a change here moves
 * them all together.
 */
const rendererRelease = "1.0.0";

export const published: PublishedTable = {
  scripts: [
    { id: "markup-page-start", release: rendererRelease, entry: "start/markup-page.ts", budget: 0.9 },
    { id: "component-page-start", release: rendererRelease, entry: "start/component-page.ts", budget: 0.8 },
  ],
  modules: [
    base("utils", "utils", 1.4),
    { ...base("log", "log", 0.9), bare: true },
    { ...base("pevent", "event-bus", 0.7), bare: true },
    base("pmod", "page-module", 2.7),
    base("ploader", "first-screen-loader", 3.9),
    base("flexible", "rem-layout", 1.1),
    base("track/processor", "track/processor", 1.1),
    base("track/_hack-dzvq-engine-track-params", "track/engine-track-params", 0.6),
    {
      id: "@orvq/mui-import-solution/webbased/onload",
      release: "1.0.0",
      entry: "base/onload.ts",
      budget: 0.3,
    },
    {
      id: "@orvq/pmod-core-render/index-bundle",
      also: ["@orvq/pmod-core-render/index-es6"],
      release: rendererRelease,
      entry: "markup-page/renderer.ts",
      budget: 14.3,
    },
    {
      id: "@orvq/pmod-core-render/index-vyxa",
      release: rendererRelease,
      entry: "component-page/renderer.ts",
      budget: 18,
      page: "component",
    },
    {
      id: "@orvq/pmod-core-render/first-screen-tree",
      release: rendererRelease,
      entry: "component-page/first-screen-tree.ts",
      budget: 5.1,
      page: "component",
    },
    {
      id: "@orvq/pcom-driver/index",
      release: "0.0.15",
      entry: "driver/component-driver.ts",
      budget: 1.6,
      page: "component",
    },
    {
      id: "@orvq/pcom-driver/index",
      release: "1.1.4",
      entry: "driver/pipeline-driver.ts",
      budget: 1.9,
      page: "pipeline",
      also: ["@orvq/pcom-driver/index-es6"],
    },
  ],
};
