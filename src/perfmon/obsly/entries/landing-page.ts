import { obslyReporter } from "../factory";
import { installLandingReporter, type LandingOptions } from "../landing-page/landing-reporter";
import { obslyinterfacePlugin } from "../plugins/api-calls";
import { obslyglobalerrorPlugin } from "../plugins/global-errors";
import { obslyperformancePlugin } from "../plugins/page-timing";
import type { ObslyReporter } from "../reporter";

let reporter: ObslyReporter | undefined;

/** The page's reporter. Only the options of the first call count. */
const getBlokkar2OBSLY = (options?: LandingOptions) => (reporter ??= installLandingReporter(options ?? {}));
/** For pages that build a reporter of their own. */
getBlokkar2OBSLY.origin = {
  obslyReporter,
  obslyglobalerrorPlugin,
  obslyperformancePlugin,
  obslyinterfacePlugin,
};

Object.assign(window, { getBlokkar2OBSLY });
