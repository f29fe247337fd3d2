import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  modules: [
    { id: "@orvq/psolution-vndq-solution/index", release: "1.0.0", entry: "solutions/marketplace.ts" },

    { id: "@orvq/tubes-vndq-ability-error/plugin/index", release: "1.0.0", entry: "errors/error-plugin.ts" },
    { id: "@orvq/tubes-vndq-ability-env/plugin/index", release: "1.0.0", entry: "environment/env-plugin.ts" },
    { id: "@orvq/tubes-vndq-ability-env/tube/index", release: "1.0.0", entry: "environment/env-step.ts" },
    { id: "@orvq/tubes-vndq-ability-data/plugin/index", release: "1.0.0", entry: "page-data/data-plugin.ts" },
    {
      id: "@orvq/tubes-vndq-ability-data/tube/index",
      release: "1.0.0",
      entry: "page-data/first-screen-step.ts",
    },
    {
      id: "@orvq/tubes-vndq-ability-data/sources/index",
      release: "1.0.0",
      entry: "page-data/page-data-sources.ts",
    },
    {
      id: "@orvq/tubes-vndq-ability-hippalon-spm/tube/index",
      release: "1.0.0",
      entry: "page-view/page-spm-step.ts",
    },
    {
      id: "@orvq/tubes-vndq-ability-module-loader/tube/index",
      release: "1.0.0",
      entry: "module-loader/module-loader-step.ts",
    },
    {
      id: "@orvq/tubes-vndq-ability-modsplit/tube/index",
      release: "1.0.0",
      entry: "row-splitting/row-splitting-step.ts",
    },
    {
      id: "@orvq/tubes-vndq-ability-floor-title/tube/index",
      release: "1.0.0",
      entry: "floor-titles/floor-title-step.ts",
    },
    {
      id: "@orvq/tubes-vndq-ability-render/plugin/index",
      release: "1.0.0",
      entry: "rendering/render-plugin.ts",
    },
    { id: "@orvq/tubes-vndq-ability-render/tube/index", release: "1.0.0", entry: "rendering/render-step.ts" },
    {
      id: "@orvq/tubes-vndq-ability-perflog/plugin/index",
      release: "1.0.0",
      entry: "performance/performance-plugin.ts",
    },

    { id: "@orvq/pcom-ark-url/index", release: "1.0.0", entry: "../shared/url.ts" },
    { id: "@orvq/pcom-ark-helper/index", release: "1.0.0", entry: "page-address/page-helpers.ts" },
    {
      id: "@orvq/pcom-tavrix-helper/index",
      release: "1.0.0",
      entry: "environment/container-environment.ts",
    },
  ],
};
