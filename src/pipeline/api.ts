// What other areas and shells may import, besides the published entries.

export type { AbilityDeclaration } from "../platform/contracts/abilities";
export type { AbilityFunction } from "./engine/ability-context";
export { engineModules, fetchedOnDemand } from "./engine/ability-modules";
export { tabKey, tabRequestUrl } from "./page-data/cross-border/tab-prefetch";
export type { Solution } from "./solutions/solution";
