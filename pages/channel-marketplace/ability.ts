import type { AbilityDeclaration } from "../../src/pipeline/api.ts";

const named = (name: string) => `@orvq/tubes-vndq-ability-${name}`;
const plugin = (name: string) => ({ package: named(name), entry: "plugin/index" });
const step = (name: string) => ({ package: named(name), entry: "tube/index" });

/** What assembles the page, in this order. */
export const ability: AbilityDeclaration = {
  plugins: ["error", "env", "data", "render", "perflog"].map(plugin),
  tubes: [
    [step("env"), step("data")],
    step("hippalon-spm"),
    step("module-loader"),
    step("modsplit"),
    step("floor-title"),
    step("render"),
  ],
  config: {},
};
