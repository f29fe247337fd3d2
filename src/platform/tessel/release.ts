import { assetsHost } from "../../shared/settings/cdn.ts";

export const frameworkRelease = "1.4.14";
export const frameworkFolder = `tessel/${frameworkRelease}`;
export const frameworkBase = `//${assetsHost}/${frameworkFolder}/`;
/** Where pages that run the framework on our loader fetch its modules. */
export const layeredFolder = "mui/tessel/5.0.2";
