import {
  cookieString,
  type FallbackOptions,
  normalizePageUrl,
  parsePageUrl,
  readPageDocument,
  type Screen,
} from "../../../pagedata/api";
import type { GatewayRequestParams } from "../../../service/api";
import { deviceOneId } from "../../../shared/device-one-id";
import { globalScope } from "../../../shared/runtime";
import { localStore } from "../../../shared/storage";
import { isTrue } from "../../../shared/values/flags";
import { asString, type UnknownRecord } from "../../../shared/values/objects";
import type { AbilityContext } from "../../engine/ability-context";
import { messageOf, pushTubeError } from "../../shared/tube-error";
import type { DataBuild } from "../data-build";
import type { TavrixPrefetchConfig } from "./container-prefetch";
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

/** What a request needs of whoever makes it. */
export type Requester = Pick<AbilityContext, "gatx" | "jsonp" | "log"> &
  Partial<Pick<AbilityContext, "store" | "departure">>;

/** What it takes to ask the app for its prefetch. */
export interface Prefetch {
  /** The page's query. */
  query: UnknownRecord;
  config?: TavrixPrefetchConfig;
  /** The gateway request, as far as the app can know it ahead. */
  request: object;
}

/** Gets the screen from the gateway or, with `prefetch`, from the app first. Undefined when the response has none. */
export type SendRequest = (
  requester: Requester,
  request: GatewayRequestParams,
  prefetch?: Prefetch,
) => Promise<Screen | undefined>;

const serviceTimeoutMs = 5000;

/**
 * Gets one screen of the page: from the app's prefetch, else from the page-data service, else from its fallback
 * file. Rejects only when that fails too. What fails because the page is being left is requested again if the visitor
 * stays.
 */
export async function requestPageData(
  build: DataBuild,
  context: Requester,
  params: UnknownRecord = {},
  options: PageDataRequestOptions = {},
): Promise<Screen> {
  for (;;) {
    try {
      return await requestFromAnySource(build, context, params, options);
    } catch (error) {
      if (!context.departure?.isUnderWay()) throw error;
      await context.departure.stay();
    }
  }
}

async function requestFromAnySource(
  build: DataBuild,
  context: Requester,
  params: UnknownRecord,
  options: PageDataRequestOptions,
): Promise<Screen> {
  const url = asString(params.url) || location.href;
  try {
    return await requestFromService(build, context, url, params, options);
  } catch (error) {
    if (context.departure?.isUnderWay()) throw error;
    build.reportFailure?.("request", error, url);
    pushTubeError({
      code: "tubes_data-ability_jumbrelRequestBottom",
      message: messageOf(error) || "jumbrelRequestBottom",
      ...(build.detailsFallbackReport && {
        data: [context.store?.get("pageData.sequence"), normalizePageUrl(url, options)],
        sampling: 1,
      }),
    });
    const screen = readPageDocument(await fetchFallbackDocument(build, context, url, options));
    if (!screen) throw new Error("the fallback document has no modules");
    delete screen.isPrefetch;
    delete screen.gatxPrefetch;
    context.log?.("got bottom data: ", screen);
    return screen;
  }
}

async function requestFromService(
  build: DataBuild,
  context: Requester,
  url: string,
  params: UnknownRecord,
  options: PageDataRequestOptions,
) {
  const query = parsePageUrl(url)?.params ?? {};
  const device = globalScope.__detectedDevice;
  const isPhoneInApp = device === "phone" && isTrue(globalScope.__inApp);
  const usePrefetch = isPhoneInApp && !options.disablePrefetch;
  const ignorePrefetch = isPhoneInApp && !usePrefetch && { ignorePrefetch: true };
  const basics = { url, cookie: cookieString(), device, backupParams: "device", usePrefetch };
  const whitelisted = usePrefetch && whitelistedQuery(query, options.queryWhitelist);
  const type = build.defaultMethod && (options.type || build.defaultMethod);
  const request = {
    api: options.gatxApiName || build.defaultApi({}),
    v: "1.0",
    ...(type && { type }),
    dataType: options.dataType || "jsonp",
    jsonpIncPrefix: "jumbrel",
    timeout: serviceTimeoutMs,
    data: {
      ...basics,
      ...build.requestFields,
      ...deviceIdField(query),
      ...params,
      url,
      ...options.extraParams,
      ...whitelisted,
      ...ignorePrefetch,
    },
    ...ignorePrefetch,
  };
  const prefetch = {
    query,
    config: options.tavrixPrefetchConfig,
    request: { ...request, url, data: { ...basics, ...whitelisted } },
  };
  const screen = await build.send(context, request, usePrefetch ? prefetch : undefined);
  if (!screen) throw new Error("jumbrel gatx request has no data.resultValue");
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
