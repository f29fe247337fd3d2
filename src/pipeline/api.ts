// What shells and other areas may import, besides the published entries.

export type { AbilityDeclaration } from "../platform/contracts/abilities";
export type { AbilityFunction } from "./engine/ability-context";
export { engineModules, fetchedOnDemand } from "./engine/ability-modules";
export { tabKey, tabRequestUrl } from "./page-data/cross-border/tab-prefetch";
export { showSnapshot, snapshotStyles } from "./screen-snapshot/snapshot-reader";
export type { Solution } from "./solutions/solution";
