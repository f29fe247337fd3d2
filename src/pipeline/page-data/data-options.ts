import type { FallbackOptions } from "./fallback-address";
import type { PageDataRequestOptions } from "./page-data-request";
import { page } from "./page-globals";
import { pageIdOf, readAddress } from "./page-query";

type ExtraParams = Record<string, unknown> | string;

/** What a page sets for its data in `$ability.config`. */
export interface DataOptions extends FallbackOptions {
  /** The page's address as the page-data service shall see it; by default the real one. */
  url?: string;
  gatxApiName?: string;
  /** Settings for the gateway client. */
  gatxConfig?: Record<string, any>;
  /** How the requests are sent that other abilities make. */
  gatxParam?: { dataType?: string; type?: string };
  /** Single pages that are served otherwise. */
  handlerConfigByPage?: PageOverride[];
  /** Further fields of the request, also as JSON text, and what replaces them in the page builder. */
  handlerExtraParam?: ExtraParams;
  handlerExtraParamPreviewEnv?: ExtraParams;
  handlerExtraParamMaintainEnv?: ExtraParams;
  /** The query key that a prefetching app sends along. */
  queryWhitelist?: string;
  /** The page brings its data: no further screens are asked for. */
  data?: unknown;
  /** A script that shows visitors what they see when there is no data at all. */
  bottomFallbackUrl?: string;
}

interface PageOverride {
  /** Numbers of the pages concerned. */
  pid: string;
  gatxApiName?: string;
  bottomUrlPrefix?: string;
  bottomUrlPrefixPreEnv?: string;
  bottomQueryKeys?: string;
}

/** The options with what the page at that address has of its own. */
export function withPageOverrides(options: DataOptions, address: string): DataOptions {
  const { handlerConfigByPage = [] } = options;
  if (!handlerConfigByPage.length) return options;
  const pageId = pageIdOf(readAddress(address, "useHandlerConfigByPage parse url error")?.params.zvh_pid);
  const result = { ...options };
  for (const own of handlerConfigByPage) {
    if (!pageId || !String(own.pid).includes(pageId)) continue;
    for (const key of ["gatxApiName", "bottomUrlPrefix", "bottomUrlPrefixPreEnv"] as const) {
      if (own[key]) result[key] = own[key];
    }
    if (own.bottomQueryKeys) result.pageUrlBottomQueryKeys = own.bottomQueryKeys;
  }
  return result;
}

/** Where the fallback documents lie, out of the options. */
export function fallbackOptions(options: DataOptions): FallbackOptions {
  const { bottomUrlPrefix, bottomUrlPrefixPreEnv, pageUrlBottomQueryKeys, pageUrlBottomQueryKeysByPage } =
    options;
  return { bottomUrlPrefix, bottomUrlPrefixPreEnv, pageUrlBottomQueryKeys, pageUrlBottomQueryKeysByPage };
}

/** How the page's screens are asked for. */
export function screenRequestOptions(options: DataOptions): PageDataRequestOptions {
  const { gatxApiName, gatxConfig, queryWhitelist } = options;
  return {
    ...fallbackOptions(options),
    gatxApiName,
    queryWhitelist,
    dataType: gatxConfig?.dataType,
    extraParams: readExtraParams(options),
  };
}

function readExtraParams(options: DataOptions) {
  let params = options.handlerExtraParam;
  if (page.__systemPreviewEnv === "maintain") params = options.handlerExtraParamMaintainEnv || params;
  if (page.__systemPreviewEnv === "preview") params = options.handlerExtraParamPreviewEnv || params;
  if (typeof params !== "string") return params;
  try {
    return JSON.parse(params) as object;
  } catch (error) {
    console.error("extra param of current env is not valide:", error);
  }
}

/** The address that the page-data service is asked about. */
export function requestAddress({ url = "" }: DataOptions) {
  const own = url || location.href;
  const forced = page._forceJumbrelReqUrl;
  if (!forced) return own;
  const complaint = "ForceJumbrelReqUrl parse url error";
  const address = readAddress(forced, complaint);
  const query = readAddress(own, complaint)?.params;
  if (!address || !query) return own;
  delete query.zvh_pid;
  Object.assign(address.params, query);
  return address.toString();
}
