// What other areas, builds and tests may import. The types of the loader's globals are in platform/contracts.

export { marketplaceSolution, startMallSolution, startMarketplaceSolution } from "./bootstrap/solution-start";
export { loaderScript, watchForBlankPage } from "./bootstrap/solution-start-guards";
export { Loader } from "./core/loader";
export { planCombos } from "./core/planner";
export type { Detection } from "./detector/detect";
