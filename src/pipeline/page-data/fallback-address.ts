import { fallbackKey } from "../../shared/fallback-key";
import { pageDataFallbackHost } from "../../shared/settings/page-data";
import { pageIdOf, readAddress } from "./page-query";

/** Where stored copies of a page's data lie. */
export interface FallbackOptions {
  bottomUrlPrefix?: string;
  /** While the gateway is the pre-release one. */
  bottomUrlPrefixPreEnv?: string;
  /** Query keys that tell pages apart, joined by ","; some pages have lists of their own. */
  pageUrlBottomQueryKeys?: string;
  pageUrlBottomQueryKeysByPage?: { pid: string; bottomQueryKeys?: string }[];
}

const usualQueryKeys =
  "zvh_pid,zvh_fromout,zvh_ttid,zvh_act_nativebar,zvh_solution_version,zvh_seed,zvh_bizStageId," +
  "zvh_minisite_scene,zvh_inshopfrom,zvh_sid";

/** The page's address as stored copies know it: without scheme, fragment and all that doesn't matter. */
export function normalizeAddress(address: string, options: FallbackOptions) {
  const { hostname = "", port = "", pathname = "", params = {} } = readAddress(address) ?? {};
  const query = queryKeys(options, params.zvh_pid)
    .sort()
    .filter((key) => params[key])
    .map((key) => `${key}=${encodeURIComponent(String(params[key]))}`)
    .join("&");
  const path = pathname.replace(/\/$/, "") || (query && "/");
  return `https://${hostname}${port && `:${port}`}${path}${query && `?${query}`}`;
}

function queryKeys(
  { pageUrlBottomQueryKeys, pageUrlBottomQueryKeysByPage = [] }: FallbackOptions,
  pid: unknown,
) {
  const pageId = pageIdOf(pid);
  const own = pageId
    ? pageUrlBottomQueryKeysByPage.filter((entry) => String(entry.pid).includes(pageId)).pop()
    : undefined;
  return (own?.bottomQueryKeys || pageUrlBottomQueryKeys || usualQueryKeys).split(",");
}

/** Where the stored copy of one screen lies, and which function it calls. */
export function fallbackFile(address: string, device: string, excludes: string[], options: FallbackOptions) {
  const key = fallbackKey(normalizeAddress(address, options));
  const received = excludes.slice().sort().join(";");
  const isPreRelease = window.lib?.gatx?.config?.subDomain === "wapa";
  const prefix =
    (isPreRelease && options.bottomUrlPrefixPreEnv) ||
    options.bottomUrlPrefix ||
    `//${pageDataFallbackHost}/bottom`;
  return {
    url: `${prefix}/${key}/device=${device}${received && `/excludes=${received}`}/data.jsonp`,
    callback: `callback_${key}_device_${device}${received && `_excludes_${received}`}`,
  };
}
