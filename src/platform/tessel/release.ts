import { assetsHost } from "../../shared/settings/cdn.ts";

export const frameworkRelease = "1.4.14";
export const frameworkFolder = `tessel/${frameworkRelease}`;
export const frameworkBase = `//${assetsHost}/${frameworkFolder}/`;
export const layerRelease = "5.0.2";
/** Where pages that run the framework on our loader fetch its modules. */
export const layeredFolder = `mui/tessel/${layerRelease}`;

// Our packages among those of the mall's registry, which asks for them by these
export const globalModuleRelease = "3.0.54";
export const promptRelease = "3.0.8";
