import { readDecodedCookie } from "../../shared/cookies";
import { deviceOneId } from "../../shared/device-one-id";
import { isPlainObject } from "../../shared/objects";
import type { AbilityContext } from "../engine/ability-context";
import type { PageDocument } from "../shared/page-data";
import { pushTubeError } from "../shared/tube-error";
import { fetchContainerPrefetch } from "./container-prefetch";
import { type FallbackOptions, normalizeAddress } from "./fallback-address";
import { fetchFallbackDocument } from "./fallback-document";
import { page } from "./page-globals";
import { readAddress } from "./page-query";

export interface PageDataRequestOptions extends FallbackOptions {
  gatxApiName?: string;
  dataType?: string;
  type?: string;
  /** Further fields for the service; they win over all others but those of a prefetch. */
  extraParams?: object | string;
  queryWhitelist?: string;
  /** Never take what an app has fetched ahead. */
  disablePrefetch?: boolean;
  tavrixPrefetchConfig?: { enable?: string; blackIds?: unknown };
}

export const pageDataApi = "gatx.lumeria.jumbrel.core.service.route.PageRecommendService";

/**
 * Gets one screen of the page: what the app has fetched ahead, else from the page-data service, else the
 * stored copy of the service's answer. Fails only when there is no stored copy either.
 */
export async function requestPageData(
  context: AbilityContext,
  params: { url?: string; [field: string]: unknown } = {},
  options: PageDataRequestOptions = {},
): Promise<PageDocument> {
  const url = params.url || location.href;
  try {
    return await requestFromService(context, url, params, options);
  } catch (error) {
    pushTubeError({
      code: "tubes_data-ability_jumbrelRequestBottom",
      message: (error as Error)?.message || "jumbrelRequestBottom",
      data: [context.store.get("pageData.sequence"), normalizeAddress(url, options)],
      sampling: 1,
    });
    const document = await fetchFallbackDocument(context, url, options);
    if (Object.keys(document).length < 2) throw new Error("the fallback document is empty");
    delete document.isPrefetch;
    delete document.gatxPrefetch;
    context.log?.("got bottom data: ", document);
    return document;
  }
}

async function requestFromService(
  context: AbilityContext,
  url: string,
  params: Record<string, unknown>,
  options: PageDataRequestOptions,
) {
  const query = readAddress(url)?.params ?? {};
  const device = page.__detectedDevice;
  const isPhoneInApp = device === "phone" && String(page.__inApp) === "true";
  const usePrefetch = isPhoneInApp && !options.disablePrefetch;
  const ignorePrefetch = isPhoneInApp && !usePrefetch && { ignorePrefetch: true };
  const basics = { url, cookie: cookieList(), device, backupParams: "device", usePrefetch };
  const whitelisted = usePrefetch && whitelistedQuery(query, options.queryWhitelist);
  const request = {
    api: options.gatxApiName || pageDataApi,
    v: "1.0",
    type: options.type || "GET",
    dataType: options.dataType || "jsonp",
    jsonpIncPrefix: "jumbrel",
    timeout: 5000,
    data: {
      ...basics,
      ...visitorsDevice(query),
      ...params,
      url,
      ...(options.extraParams as object),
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
  const result = prefetched || (await context.gatx(request));
  const document = result?.data?.resultValue;
  if (!isPlainObject(document)) throw new Error("jumbrel gatx request has no data.resultValue");
  if (usePrefetch) markPrefetched(document, result.stat);
  return document;
}

function cookieList() {
  const pairs: string[] = [];
  for (const name of ["sm4", "hng"]) {
    const value = readDecodedCookie(name);
    if (value) pairs.push(`${name}=${value}`);
  }
  return pairs.join(";");
}

function visitorsDevice(query: Record<string, unknown>) {
  const id = deviceOneId(query);
  try {
    // Here the older of the two ids is sent once.
    if (!query.orvqdeviceid) localStorage.removeItem("orvqdeviceid");
  } catch (error) {
    console.error(error);
  }
  return id;
}

function whitelistedQuery(query: Record<string, unknown>, key = "zvh_pid") {
  return { queryWhitelist: key, ...(key in query && { [key]: query[key] }) };
}

/** The app may have answered the gateway call from its prefetch of it. */
function markPrefetched(document: PageDocument, stat?: { isPrefetch?: unknown }) {
  const isMarked = String(document.gatxPrefetch) === "true";
  const isServedAhead = ["true", "1"].includes(String(stat?.isPrefetch));
  if (isMarked && !document.isPrefetch) Object.assign(document, { isPrefetch: true, prefetchType: "gatx" });
  else if (isServedAhead) {
    Object.assign(document, { gatxPrefetch: true, isPrefetch: true, prefetchType: "gatx" });
  }
}
