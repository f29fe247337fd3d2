// The region chooser `@orvq/mui-country-location/index` as other areas see it. Its code is in src/mallnav/region.
import type { Region } from "../../shared/regions";

interface RegionOptions {
  /** Without a cookie, take the page's `g_config.regionID`. Default: false. */
  regionIDSwitch?: boolean;
  /** Without either, ask the IP service. Default: true. */
  ipSwitch?: boolean;
}

export interface RegionResult extends Omit<Region, "cookie"> {
  /** Where it came from; absent when nothing was known. "zvh_reginID" is the pages' spelling. */
  _cacheLevel?: "hngCookie" | "zvh_reginID" | "server";
}

/** The visitor's delivery region. Never rejects. */
export type GetRegion = (options?: RegionOptions) => Promise<RegionResult>;
