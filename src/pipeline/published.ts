import type { PublishedTable } from "../../build/published.ts";

export const published: PublishedTable = {
  modules: [
    {
      id: "@orvq/psolution-vndq-solution/index",
      release: "1.0.0",
      entry: "solutions/marketplace.ts",
      budget: 3.5,
    },

    {
      id: "@orvq/tubes-vndq-ability-error/plugin/index",
      release: "1.0.0",
      entry: "errors/error-plugin.ts",
      budget: 0.5,
    },
    {
      id: "@orvq/tubes-vndq-ability-env/plugin/index",
      release: "1.0.0",
      entry: "environment/env-plugin.ts",
      budget: 0.5,
    },
    {
      id: "@orvq/tubes-vndq-ability-env/tube/index",
      release: "1.0.0",
      entry: "environment/env-step.ts",
      budget: 2.5,
    },
    {
      id: "@orvq/tubes-vndq-ability-data/plugin/index",
      release: "1.0.0",
      entry: "page-data/data-plugin.ts",
      budget: 1,
    },
    {
      id: "@orvq/tubes-vndq-ability-data/tube/index",
      release: "1.0.0",
      entry: "page-data/first-screen-step.ts",
      budget: 5.5,
    },
    {
      id: "@orvq/tubes-vndq-ability-data/sources/index",
      release: "1.0.0",
      entry: "page-data/page-data-sources.ts",
      budget: 4.5,
    },
    {
      id: "@orvq/tubes-vndq-ability-hippalon-spm/tube/index",
      release: "1.0.0",
      entry: "page-view/page-spm-step.ts",
      budget: 2.5,
    },
    {
      id: "@orvq/tubes-vndq-ability-module-loader/tube/index",
      release: "1.0.0",
      entry: "module-loader/module-loader-step.ts",
      budget: 0.5,
    },
    {
      id: "@orvq/tubes-vndq-ability-modsplit/tube/index",
      release: "1.0.0",
      entry: "row-splitting/row-splitting-step.ts",
      budget: 2.5,
    },
    {
      id: "@orvq/tubes-vndq-ability-floor-title/tube/index",
      release: "1.0.0",
      entry: "floor-titles/floor-title-step.ts",
      budget: 2,
    },
    {
      id: "@orvq/tubes-vndq-ability-render/plugin/index",
      release: "1.0.0",
      entry: "rendering/render-plugin.ts",
      budget: 1,
    },
    {
      id: "@orvq/tubes-vndq-ability-render/tube/index",
      release: "1.0.0",
      entry: "rendering/render-step.ts",
      budget: 2,
    },
    {
      id: "@orvq/tubes-vndq-ability-perflog/plugin/index",
      release: "1.0.0",
      entry: "performance/performance-plugin.ts",
      budget: 3,
    },

    { id: "@orvq/pcom-ark-url/index", release: "1.0.0", entry: "../shared/url.ts", budget: 1 },
    { id: "@orvq/pcom-ark-helper/index", release: "1.0.0", entry: "page-helpers/page-helpers.ts", budget: 1 },
    {
      id: "@orvq/pcom-tavrix-helper/index",
      release: "1.0.0",
      entry: "environment/container-environment.ts",
      budget: 1,
    },
  ],
};
