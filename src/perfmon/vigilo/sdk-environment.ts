import { metaContent } from "../../shared/meta-tags";
import { hasKernelMonitor, isPrerendered } from "./group-browser";
import type { VigiloReporter } from "./reporter";

/** What reporter and plugins know of the browser and the page. */
export interface SdkEnvironment {
  /** The group's browser monitors this page itself. */
  useK7Monitor?: boolean;
  isPrerender?: boolean;
  /** "trevik" when it is the browser that prerenders the page. */
  prerenderType?: string;
  /** The prerendered page has been shown. */
  hasPrerenderCommit?: boolean;
  /** The browser looks for blank pages itself. */
  iOSNBCheck?: boolean;
  /** The browser takes all records. */
  sendByJsapi?: boolean;
  isIOS?: boolean;
  supportBeacon?: boolean;
  supportBeaconBody?: boolean;
}

export function fillEnvironment(
  environment: SdkEnvironment,
  { bid, ignoreK7HA, prerender, useNativeCH }: VigiloReporter,
) {
  const kernelBid = metaContent("obsly-bid") ?? "";
  environment.useK7Monitor = ignoreK7HA !== true && kernelBid === bid && hasKernelMonitor();
  environment.isPrerender = !!prerender || isPrerendered();
  const { enableBlankReport, enablePerformanceReport } = window.nativeObslyReport ?? {};
  environment.iOSNBCheck = useNativeCH && enableBlankReport === 1;
  environment.sendByJsapi = useNativeCH && enablePerformanceReport === 1;
  environment.isIOS = /iphone|ipad|ipod|ios/i.test(navigator.userAgent);
  environment.supportBeacon = typeof navigator.sendBeacon === "function" && typeof Blob === "function";
  environment.supportBeaconBody = environment.supportBeacon && !environment.isIOS;
}
