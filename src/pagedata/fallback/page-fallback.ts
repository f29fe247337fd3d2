import { pageDataFallbackHost } from "../../shared/settings/page-data";
import { fallbackKey } from "../../shared/urls/fallback-key";
import { pageIdOf, parsePageUrl } from "../page-url";
import { fallbackFile } from "./fallback-file";

/** Where a page's fallback documents lie. The services' word for fallback is "bottom". */
export interface FallbackOptions {
  bottomUrlPrefix?: string;
  /** Used while the gateway is the pre-release one. */
  bottomUrlPrefixPreEnv?: string;
  /** Query keys that tell pages apart, joined by ","; some pages have keys of their own. */
  pageUrlBottomQueryKeys?: string;
  pageUrlBottomQueryKeysByPage?: { pid: string; bottomQueryKeys?: string }[];
  /** The cross-border mall's files know a page by its path as it stands. */
  keepsTrailingSlash?: boolean;
}

const defaultQueryKeys =
  "zvh_pid,zvh_fromout,zvh_ttid,zvh_act_nativebar,zvh_solution_version,zvh_seed,zvh_bizStageId," +
  "zvh_minisite_scene,zvh_inshopfrom,zvh_sid";

/** The URL by which fallback documents know a page: always https, no fragment, only the query that matters. */
export function normalizePageUrl(pageUrl: string, options: FallbackOptions) {
  const { hostname = "", port = "", pathname = "", params = {} } = parsePageUrl(pageUrl) ?? {};
  const query = queryKeys(options, params.zvh_pid)
    .sort()
    .filter((key) => params[key])
    .map((key) => `${key}=${encodeURIComponent(String(params[key]))}`)
    .join("&");
  const path = options.keepsTrailingSlash ? pathname : pathname.replace(/\/$/, "") || (query && "/");
  return `https://${hostname}${port && `:${port}`}${path}${query && `?${query}`}`;
}

function queryKeys(
  { pageUrlBottomQueryKeys, pageUrlBottomQueryKeysByPage = [] }: FallbackOptions,
  pid: unknown,
) {
  const pageId = pageIdOf(pid);
  const override = pageId
    ? pageUrlBottomQueryKeysByPage.filter((entry) => String(entry.pid).includes(pageId)).pop()
    : undefined;
  return (override?.bottomQueryKeys || pageUrlBottomQueryKeys || defaultQueryKeys).split(",");
}

/** The fallback file of one screen; `params` say which, such as the device and the modules to leave out. */
export function pageFallbackFile(pageUrl: string, params: [string, unknown][], options: FallbackOptions) {
  const key = fallbackKey(normalizePageUrl(pageUrl, options));
  const isPreRelease = window.lib?.gatx?.config?.subDomain === "wapa";
  const prefix =
    (isPreRelease && options.bottomUrlPrefixPreEnv) ||
    options.bottomUrlPrefix ||
    `//${pageDataFallbackHost}/bottom`;
  return fallbackFile(`${prefix}/${key}`, key, params);
}
