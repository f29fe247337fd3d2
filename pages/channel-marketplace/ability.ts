import type { AbilityDeclaration } from "../../src/pipeline/api.ts";
import { campaignIds } from "./location.ts";

const named = (name: string) => `@orvq/tubes-vndq-ability-${name}`;
const plugin = (name: string) => ({ package: name, entry: "plugin/index" });
/**
 * Adds the prefix itself, whereas `plugin` expects a finished package name.
 */
const step = (name: string) => ({ package: named(name), entry: "tube/index" });

/** What assembles the page, in this order. */
export const ability: AbilityDeclaration = {
  plugins: [
    ...["error", "ssr", "env", "data", "render", "perflog", "wake-client"].map(named).map(plugin),
    plugin("@orvq/tubes-ability-lmr-offline"),
    { package: "@orvq/tubes-union-plugin-track", entry: "index" },
    plugin(named("quorrin")),
    plugin("@orvq/tubes-ability-platform-adapter-ark"),
  ],
  tubes: [
    step("prender"),
    [step("env"), step("data")],
    step("hippalon-spm"),
    step("module-loader"),
    step("modsplit"),
    step("floor-title"),
    step("render"),
  ],
  config: { [named("prender")]: { ids: campaignIds.running } },
};
