// What shells and other areas may import, besides the published entries.

export type { AbilityDeclaration } from "../platform/contracts/abilities";
export type { AbilityContext, AbilityFunction, Store } from "./engine/ability-context";
export { engineModules, fetchedOnDemand } from "./engine/ability-modules";
