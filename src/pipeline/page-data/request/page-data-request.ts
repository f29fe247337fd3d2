import {
  cookieString,
  type FallbackOptions,
  normalizePageUrl,
  pageDataApi,
  parsePageUrl,
  readPageDocument,
  type Screen,
} from "../../../pagedata/api";
import { deviceOneId } from "../../../shared/device-one-id";
import { asRecord, asString, type UnknownRecord } from "../../../shared/objects";
import { globalScope } from "../../../shared/runtime";
import { localStore } from "../../../shared/storage";
import type { AbilityContext } from "../../engine/ability-context";
import { messageOf, pushTubeError } from "../../shared/tube-error";
import { fetchContainerPrefetch, screenOf, type TavrixPrefetchConfig } from "./container-prefetch";
import { fetchFallbackDocument } from "./fallback-document";

export interface PageDataRequestOptions extends FallbackOptions {
  gatxApiName?: string;
  dataType?: string;
  type?: string;
  /** Further fields for the service; they win over all others but those of a prefetch. */
  extraParams?: object;
  queryWhitelist?: string;
  /** Never take what an app has prefetched. */
  disablePrefetch?: boolean;
  tavrixPrefetchConfig?: TavrixPrefetchConfig;
}

const serviceTimeoutMs = 5000;

/**
 * Gets one screen of the page: from the app's prefetch, else from the page-data service, else from its fallback
 * file. Rejects only when that fails too.
 */
export async function requestPageData(
  context: AbilityContext,
  params: UnknownRecord = {},
  options: PageDataRequestOptions = {},
): Promise<Screen> {
  const url = asString(params.url) || location.href;
  try {
    return await requestFromService(context, url, params, options);
  } catch (error) {
    pushTubeError({
      code: "tubes_data-ability_jumbrelRequestBottom",
      message: messageOf(error) || "jumbrelRequestBottom",
      data: [context.store.get("pageData.sequence"), normalizePageUrl(url, options)],
      sampling: 1,
    });
    const screen = readPageDocument(await fetchFallbackDocument(context, url, options));
    if (!screen) throw new Error("the fallback document has no modules");
    delete screen.isPrefetch;
    delete screen.gatxPrefetch;
    context.log?.("got bottom data: ", screen);
    return screen;
  }
}

async function requestFromService(
  context: AbilityContext,
  url: string,
  params: UnknownRecord,
  options: PageDataRequestOptions,
) {
  const query = parsePageUrl(url)?.params ?? {};
  const device = globalScope.__detectedDevice;
  const isPhoneInApp = device === "phone" && String(globalScope.__inApp) === "true";
  const usePrefetch = isPhoneInApp && !options.disablePrefetch;
  const ignorePrefetch = isPhoneInApp && !usePrefetch && { ignorePrefetch: true };
  const basics = { url, cookie: cookieString(), device, backupParams: "device", usePrefetch };
  const whitelisted = usePrefetch && whitelistedQuery(query, options.queryWhitelist);
  const request = {
    api: options.gatxApiName || pageDataApi,
    v: "1.0",
    type: options.type || "GET",
    dataType: options.dataType || "jsonp",
    jsonpIncPrefix: "jumbrel",
    timeout: serviceTimeoutMs,
    data: {
      ...basics,
      ...deviceIdField(query),
      ...params,
      url,
      ...options.extraParams,
      ...whitelisted,
      ...ignorePrefetch,
    },
    ...ignorePrefetch,
  };
  const prefetched =
    usePrefetch &&
    (await fetchContainerPrefetch(query, options.tavrixPrefetchConfig, {
      ...request,
      url,
      data: { ...basics, ...whitelisted },
    }));
  if (prefetched) return prefetched;

  const response = await context.gatx(request);
  const screen = screenOf(response);
  if (!screen) throw new Error("jumbrel gatx request has no data.resultValue");
  if (usePrefetch) markPrefetched(screen, asRecord(response.stat));
  return screen;
}

function deviceIdField(query: UnknownRecord) {
  const field = deviceOneId(query);
  // A stored id under the older name is sent only once.
  if (!query.orvqdeviceid) localStore.remove("orvqdeviceid", console.error);
  return field;
}

function whitelistedQuery(query: UnknownRecord, key = "zvh_pid") {
  return { queryWhitelist: key, ...(key in query && { [key]: query[key] }) };
}

/** The app may have served the gateway request from its own prefetch of it. */
function markPrefetched(screen: Screen, stat: UnknownRecord) {
  const marks = { isPrefetch: true, prefetchType: "gatx" };
  if (String(screen.gatxPrefetch) === "true" && !screen.isPrefetch) Object.assign(screen, marks);
  else if (["true", "1"].includes(String(stat.isPrefetch)))
    Object.assign(screen, marks, { gatxPrefetch: true });
}
