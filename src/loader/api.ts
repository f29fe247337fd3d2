// What other areas, builds and tests may import. The types of the loader's globals are in platform/contracts.

export { mallSolution, marketplaceSolution } from "./bootstrap/solutions";
export { Loader } from "./core/loader";
export { planCombos } from "./core/planner";
export { type Detection, detect, type Facet } from "./detector/detect";
export { installAmdShim } from "./framework/amd-shim";
export { codeTrackHash } from "./framework/code-track-hash";
export { mallPackages } from "./framework/mall-packages";
export { patchModuleUrls } from "./framework/module-urls";
export { startPageModules } from "./framework/page-modules";
