/*
 * Lists the pipeline's modules that are published as packages, with the source file and budget of
 * each. Short rows are expanded by `modules` into full records, grouped by the pages that use them
 * and joined into one table at the end. One id may occur in several groups with different entries;
 * `release` and `page` then tell the builds apart.
 */
import type { PublishedModule, PublishedTable } from "../../build/published.ts";

type Row = [id: string, entry: string, budget: number, more?: Partial<PublishedModule>];

/** `release` and `page` say which pages load these, where a package has several builds. */
const modules = (rows: Row[], build?: Pick<PublishedModule, "release" | "page">): PublishedModule[] =>
  rows.map(([id, entry, budget, more]) => ({
    id: `@orvq/${id}`,
    release: "1.0.0",
    entry,
    budget,
    ...build,
    ...more,
  }));

/**
 * Used in three groups. The same entry is therefore published under one id as 1.0.0 without a
 * page, as 0.9.0 for "cross-border" and as 0.8.0 for "older-pipeline".
 */
const envPlugin: Row = ["tubes-vndq-ability-env/plugin/index", "environment/env-plugin.ts", 0.6];

/**
 * These rows get no build, so they keep release 1.0.0 and name no page. An id under `also` needs
 * its full scope, since the prefix is added to the row's own id only.
 */
const common = modules([
  ["tubes-vndq-ability-error/plugin/index", "errors/error-plugin.ts", 0.5],
  [
    "tubes-vndq-ability-hippalon-spm/tube/index",
    "entries/marketplace/page-view-step.ts",
    3.3,
    { eager: true },
  ],
  ["tubes-vndq-ability-module-loader/tube/index", "module-loader/module-loader-step.ts", 0.5],
  ["tubes-vndq-ability-floor-title/tube/index", "floor-titles/floor-title-step.ts", 2.2],
  [
    "tubes-lmg-ability-ssr/plugin/index",
    "server-render/server-render-plugin.ts",
    1.4,
    { also: ["@orvq/tubes-vndq-ability-ssr/plugin/index"] },
  ],
  ["pcom-ark-url/index", "../shared/urls/url.ts", 1],
  ["pcom-ark-helper/index", "page-helpers/page-helpers.ts", 1],
  ["pcom-tavrix-helper/index", "environment/container-environment.ts", 0.6],
]);

/**
 * The env step has the same id here as in the two later groups, but each group points to a
 * different entry. A change to this one's source doesn't reach the others.
 */
const marketplace = modules([
  ["psolution-vndq-solution/index", "entries/marketplace/solution.ts", 6.3, { eager: true }],
  ["tubes-vndq-ability-prender/tube/index", "pre-render/pre-render-step.ts", 5.9],
  envPlugin,
  ["tubes-vndq-ability-env/tube/index", "entries/marketplace/env-step.ts", 2.3],
  ["tubes-vndq-ability-data/plugin/index", "entries/marketplace/data-plugin.ts", 1],
  ["tubes-vndq-ability-data/tube/index", "entries/marketplace/data-step.ts", 5.9],
  ["tubes-vndq-ability-data/sources/index", "entries/marketplace/data-sources.ts", 6.6],
  ["tubes-vndq-ability-modsplit/tube/index", "entries/marketplace/row-step.ts", 3],
  ["tubes-vndq-ability-render/plugin/index", "rendering/render-plugin.ts", 0.9],
  ["tubes-vndq-ability-render/tube/index", "rendering/render-step.ts", 2.6],
  ["tubes-vndq-ability-perflog/plugin/index", "entries/marketplace/performance-plugin.ts", 5.1],
  ["tubes-ability-lmr-offline/plugin/index", "campaign/offline-plugin.ts", 0.9],
  ["tubes-vndq-ability-quorrin/plugin/index", "campaign/play-info-plugin.ts", 0.8],
  ["tubes-ability-platform-adapter-ark/plugin/index", "campaign/qr-page-plugin.ts", 1.2],
  ["tubes-statlynx-ability-header-footer/tube/index", "campaign/header-footer-step.ts", 0.4],
]);

/**
 * A build applies to a whole call of `modules`, hence two calls. The first holds rows at the
 * default release. The second holds the two env rows, whose ids the marketplace group also uses,
 * so they need a release and page of their own.
 */
const crossBorder = [
  ...modules([
    ["psolution-lmg-solution/index", "entries/cross-border/solution.ts", 6.3, { eager: true }],
    ["tubes-lmg-ability-data-loader/plugin/index", "entries/cross-border/data-plugin.ts", 1.5],
    ["tubes-lmg-ability-data-loader/tube/index", "entries/cross-border/data-step.ts", 9.7],
    ["tubes-lmg-ability-modsplit/tube/index", "entries/cross-border/row-step.ts", 3.6],
    ["tubes-lmg-ability-normal-render/plugin/index", "entries/cross-border/render-plugin.ts", 1.6],
    ["tubes-lmg-ability-normal-render/tube/index", "entries/cross-border/render-step.ts", 7.3],
    ["tubes-lmg-ability-snapshot-v2/plugin/index", "screen-snapshot/snapshot-plugin.ts", 2],
    ["tubes-lmg-ability-perflog/plugin/index", "performance/cross-border-plugin.ts", 2],
    ["pcom-lmg-module-group/index", "rendering/cross-border/module-group.tsx", 1.4],
  ]),
  ...modules([envPlugin, ["tubes-vndq-ability-env/tube/index", "entries/cross-border/env-step.ts", 2]], {
    release: "0.9.0",
    page: "cross-border",
  }),
];

/**
 * Both calls share release 0.8.0 and differ in `page`. Their ids repeat ones from the groups
 * above, with entries from the older folder except for the shared env plugin. A new row here needs
 * the build that fits its page, or it would look like the default one.
 */
const older = [
  ...modules(
    [
      envPlugin,
      ["tubes-vndq-ability-env/tube/index", "entries/older/env-step.ts", 2],
      ["tubes-vndq-ability-hippalon-spm/tube/index", "entries/older/page-view-step.ts", 1.3],
      ["tubes-vndq-ability-perflog/plugin/index", "entries/older/performance-plugin.ts", 4.7],
    ],
    { release: "0.8.0", page: "older-pipeline" },
  ),
  ...modules(
    [
      ["tubes-lmg-ability-normal-render/plugin/index", "entries/older/cross-border-render-plugin.ts", 1.3],
      ["tubes-lmg-ability-normal-render/tube/index", "entries/older/cross-border-render-step.ts", 4.7],
    ],
    { release: "0.8.0", page: "older-cross-border" },
  ),
];

/**
 * Nothing is merged by id: the env step, for instance, stands in the table three times.
 */
export const published: PublishedTable = { modules: [...common, ...marketplace, ...crossBorder, ...older] };
