import { reportPageViewsToContainer } from "./container-page-enter";
import { logModuleExposures } from "./module-exposure";
import type { PageViewBuild } from "./page-spm-step";

/** The marketplace's present pages take this one too: nothing else logs their modules' exposures. */
export const fullPageView: PageViewBuild = {
  logModuleExposures,
  reportToContainer: reportPageViewsToContainer,
};

export const olderPageView: PageViewBuild = { namesLogHostOnce: true };
