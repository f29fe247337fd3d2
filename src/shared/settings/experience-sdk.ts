import { assetsHost } from "./cdn";
import { developerDocsHost } from "./sites";

/** Keeps values for all pages that embed it, whatever their domain. */
export const storageFramePath = "/vuz/xdomain-storage/1.0.0/index.html";
export const storageFrameUrl = `//${assetsHost}${storageFramePath}`;
/** Below this lie the releases of the analysis plugin. */
export const analysisPluginCdn = `//${assetsHost}`;

// Named in the hint that a page without a position code prints.
export const spmToolUrl = "https://spm.orvqgroup.com/apply";
export const spmDocsUrl = `https://${developerDocsHost}/rerad-logger/spm`;
