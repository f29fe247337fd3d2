import { type FallbackOptions, forcePageUrl, pageIdOf, parsePageUrl } from "../../pagedata/api";
import { attempt } from "../../shared/guarded";
import { globalScope } from "../../shared/runtime";
import { asRecord, type UnknownRecord } from "../../shared/values/objects";
import type { DataBuild } from "./data-build";
import type { PageDataRequestOptions } from "./request/page-data-request";

type ExtraParams = UnknownRecord | string;

/** What a page sets for its data in `$ability.config`. */
export interface DataOptions extends FallbackOptions {
  /** The page's URL as the page-data service is to see it; by default the real one. */
  url?: string;
  gatxApiName?: string;
  /** In the cross-border build: the default API is the marketplace's. */
  useJumbrelGatx?: boolean;
  /** Settings for the gateway client. */
  gatxConfig?: { dataType?: string; [setting: string]: unknown };
  /** How the requests are sent that other abilities make. */
  gatxParam?: { dataType?: string; type?: string };
  /** Options that differ for single pages. */
  handlerConfigByPage?: PageOverride[];
  /** Further fields of the request, also as a JSON string, and what replaces them in the page builder. */
  handlerExtraParam?: ExtraParams;
  /** The cross-border build's name for it. */
  extraParamsOfCurrentEnv?: ExtraParams;
  handlerExtraParamPreviewEnv?: ExtraParams;
  handlerExtraParamMaintainEnv?: ExtraParams;
  /** The query key that a prefetching app sends along. */
  queryWhitelist?: string;
  /** The page brings its data: no further screens are requested. */
  data?: unknown;
  /** The error-page script, for when there is no data at all. */
  bottomFallbackUrl?: string;
}

interface PageOverride {
  /** Ids of the pages concerned. */
  pid: string;
  gatxApiName?: string;
  bottomUrlPrefix?: string;
  bottomUrlPrefixPreEnv?: string;
  bottomQueryKeys?: string;
}

/** The options with the overrides for the page at that URL. */
export function withPageOverrides(options: DataOptions, url: string): DataOptions {
  const { handlerConfigByPage = [] } = options;
  if (!handlerConfigByPage.length) return options;
  const pageId = pageIdOf(parsePageUrl(url, "useHandlerConfigByPage parse url error")?.params.zvh_pid);
  const result = { ...options };
  for (const override of handlerConfigByPage) {
    if (!pageId || !String(override.pid).includes(pageId)) continue;
    for (const key of ["gatxApiName", "bottomUrlPrefix", "bottomUrlPrefixPreEnv"] as const) {
      if (override[key]) result[key] = override[key];
    }
    if (override.bottomQueryKeys) result.pageUrlBottomQueryKeys = override.bottomQueryKeys;
  }
  return result;
}

/** Where the fallback documents lie, out of the options. */
export function fallbackOptions(options: DataOptions): FallbackOptions {
  const { bottomUrlPrefix, bottomUrlPrefixPreEnv, pageUrlBottomQueryKeys, pageUrlBottomQueryKeysByPage } =
    options;
  return { bottomUrlPrefix, bottomUrlPrefixPreEnv, pageUrlBottomQueryKeys, pageUrlBottomQueryKeysByPage };
}

/** How the page's screens are requested. */
export function screenRequestOptions(options: DataOptions, build: DataBuild): PageDataRequestOptions {
  const { gatxConfig, queryWhitelist } = options;
  return {
    ...fallbackOptions(options),
    gatxApiName: options.gatxApiName || build.defaultApi(options),
    queryWhitelist,
    dataType: gatxConfig?.dataType,
    extraParams: readExtraParams(options, build),
  };
}

function readExtraParams(options: DataOptions, { extraParamsOption }: DataBuild) {
  let params = options[extraParamsOption];
  if (globalScope.__systemPreviewEnv === "maintain") params = options.handlerExtraParamMaintainEnv || params;
  if (globalScope.__systemPreviewEnv === "preview") params = options.handlerExtraParamPreviewEnv || params;
  if (typeof params !== "string") return params;
  const json = params;
  return attempt(
    () => asRecord(JSON.parse(json)),
    (error) => console.error("extra param of current env is not valide:", error),
  );
}

/** The page URL that is sent to the page-data service. */
export function requestUrl({ url }: DataOptions) {
  const pageUrl = url || location.href;
  if (!globalScope._forceJumbrelReqUrl) return pageUrl;
  const query = parsePageUrl(pageUrl, "ForceJumbrelReqUrl parse url error")?.params;
  return (query && forcePageUrl(query)?.toString()) || pageUrl;
}
