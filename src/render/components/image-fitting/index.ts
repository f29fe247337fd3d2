import { DatalazyPlugin } from "./datalazy-plugin";
import { getFitUrl } from "./fit-url";
import { probeWebp } from "./webp";

if (typeof document !== "undefined") probeWebp();

export type { LazyItem } from "./datalazy-plugin";
export type { FitOptions } from "./options";
export { DatalazyPlugin, getFitUrl };
export default { DatalazyPlugin, getFitUrl };

// The package's other ids (entries/) hand these on, so that this module is one file.
export { fitGatewayUrl } from "./gateway-url";
export { getQuality } from "./quality";
export { fitStoreUrl } from "./store-url";
export { isWebp } from "./webp";
