/*
 * Declares what the channel's pages are assembled from: plugins, steps and their settings, all
 * given by package name.
 */
import type { AbilityDeclaration } from "../../src/pipeline/api.ts";

const common = (name: string) => `@orvq/tubes-vndq-ability-${name}`;
const own = (name: string) => `@orvq/tubes-lmg-ability-${name}`;
const plugin = (name: string) => ({ package: name, entry: "plugin/index" });
const step = (name: string) => ({ package: name, entry: "tube/index" });

/**
 * Without "/index", which the shell adds when it lists this module for the first screen.
 */
export const floorTitle = "@orvq/pcom-lmg-website-floor-title";

/** What assembles the pages, in this order; on the server too. */
export const ability: AbilityDeclaration = {
  plugins: [
    ...["error", "env"].map(common),
    ...["data-loader", "normal-render", "ssr", "snapshot-v2", "perflog", "wake-client"].map(own),
  ].map(plugin),
  tubes: [
    [step(common("env")), step(own("data-loader"))],
    step(common("hippalon-spm")),
    step(common("module-loader")),
    step(own("modsplit")),
    step(common("floor-title")),
    step(own("normal-render")),
  ],
  config: {
    [common("env")]: { inHckj: false },
    [common("floor-title")]: { titleComponenntFullName: floorTitle },
  },
};
