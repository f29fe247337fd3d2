/*
 * Decides for each screen which source answers: the fallback document, mock data, the app's
 * prefetched response, the page-data service or the browser build. `request` makes the first
 * choice; a prefetch that finds nothing goes on to the service, and a service that fails goes on
 * to the fallback document unless `disableBottomData` is set. Options are copied onto the instance
 * and read anew at each request, so `updateConfig` affects the requests that follow. The base
 * class owns `isFirstScreen`, which selects both the default parameters and the browser build's
 * method.
 */
import { requireDefault } from "../../platform/require-modules";
import { commaList, isFalse } from "../../shared/values/flags";
import { asRecord, asString, isObject, type UnknownRecord } from "../../shared/values/objects";
import { cloneJson } from "../../shared/values/parse-json";
import type { ServiceParams } from "../browser-service/types";
import type { ScreenSourceClass } from "../client/types";
import { backupParamsOf, olderPageFallbackFile } from "../fallback/older-page-fallback";
import { browserServiceId } from "../page-config";
import { cookieString, defaultCookieNames, pageDataApi } from "../page-data-service";
import type { PageDocument } from "../page-document";
import { parsePageUrl } from "../page-url";
import { ChannelDynamic } from "../slots/index";
import { renewSeed } from "../stored-seed";
import { PageDataLoaderBase } from "./loader-base";
import { dynamic, failDataRequest, fetchJsonp, gatx, prefetch, screenOf } from "./requests";
import type { CallOptions, LoaderOptions, RequestParams, ScreenResponse } from "./types";

/** The page builder's own way to a page's screens: no checks, no region, no records, and the caller does the paging. */
export default class PageDataLoader extends PageDataLoaderBase implements LoaderOptions {
  // For the page builder's other modules.
  static gatx = gatx;
  static dynamic = dynamic;
  static ChannelDynamic = ChannelDynamic;
  static fetch = fetchJsonp;
  static prefetch = prefetch;
  static failDataRequest = failDataRequest;

  firstScreenConfig: LoaderOptions["firstScreenConfig"];
  fellowScreenConfig: LoaderOptions["fellowScreenConfig"];
  localPageInfo: PageDocument = {};
  gatxConfig: LoaderOptions["gatxConfig"] = {};
  cookieKeys = defaultCookieNames;
  disableBottomData?: boolean;
  gatxInterceptors: LoaderOptions["gatxInterceptors"] = { request: null, response: null };
  dataServicePolyfill: LoaderOptions["dataServicePolyfill"];
  useDataService: LoaderOptions["useDataService"];
  seed: unknown;
  pageUrl = "";
  /**
   * Belongs to `pageUrl`; `updateConfig` sets the two together.
   */
  pageUrlObj: { pathname: string; params: UnknownRecord } = { pathname: "", params: {} };

  constructor(options: LoaderOptions = {}) {
    super();
    // The defaults apply to undefined alone, so a seed of null stays null and keeps the module
    // loader from being configured.
    const {
      localPageInfo = {},
      seed = localPageInfo.seed ?? window.g_config?.seed,
      url = location.href,
    } = options;
    // This has to run here and not in the base constructor, since the field initializers run after
    // `super()` and would overwrite the options. The three resolved values come last so that an
    // undefined `url` in the options doesn't hide the default.
    this.updateConfig({ ...options, localPageInfo, seed, url });
  }

  /** False when `changes` is no object. */
  updateConfig(changes: LoaderOptions) {
    if (!isObject(changes)) return false;
    // A key that is present with the value undefined also overwrites what was there.
    Object.assign(this, changes);
    if (typeof changes.url === "string") {
      this.pageUrl = changes.url;
      // An address that can't be parsed gives empty parameters, so later reads of `params` need no
      // check.
      this.pageUrlObj = parsePageUrl(changes.url) ?? { pathname: "", params: {} };
    }
    return true;
  }

  /** A copy, since the browser build cuts what it gets down to one screen. It calls this without the loader. */
  getLocalPageInfo = async () => cloneJson(this.localPageInfo);

  async request(given: RequestParams, options: CallOptions = {}): Promise<ScreenResponse> {
    // What the caller gives wins over the configured parameters. The result is a new object, so
    // the next line changes neither of them.
    const params = { ...(this.isFirstScreen ? this.firstScreenConfig : this.fellowScreenConfig), ...given };
    // `prefetch` accepts phone screens only, so a PC page goes straight to the service.
    if (params.device === "pc") params.usePrefetch = false;
    // The order matters when several are set: the fallback document beats mock data, and both beat
    // the prefetch.
    if (params.useBottomData) return this.getBottomDefault(params);
    if (params.mockData) return params.mockData;
    return params.usePrefetch ? this.getByNative(params, options) : this.getBySelf(params, options);
  }

  private async getByNative(params: RequestParams, options: CallOptions) {
    const startedAt = Date.now();
    const { zvh_pid, zvh_sid } = this.pageUrlObj.params;
    // A failed prefetch is logged and becomes undefined, which the next line treats like finding
    // none.
    const response = await prefetch(asString(zvh_pid || zvh_sid), options).catch(console.error);
    if (!response) return this.getBySelf(params, options);
    const screen = screenOf(response) ?? {};
    // A prefetched screen that carries an error rejects the call; the service is not asked in its
    // place.
    if (screen.error) throw screen.error;
    if (screen.failApp?.length) return failDataRequest(response);
    screen.prefetchTime = Date.now() - startedAt;
    return response;
  }

  private async getBySelf(params: RequestParams, { logger }: CallOptions) {
    // Either switch is enough: the option, or `zvh_dataservice` in the page's address.
    if (isFalse(this.useDataService) || isFalse(this.pageUrlObj.params.zvh_dataservice))
      return this.assemble(params);
    let response: UnknownRecord;
    // Only the service call is guarded. An error while refilling slots further down reaches the
    // caller and does not lead to the fallback document.
    try {
      response = await this.askService(params);
    } catch (failure) {
      if (this.disableBottomData) throw failure;
      logger?.error("gatx request error, request bottom data");
      return this.getBottomDefault(params);
    }
    const screen = screenOf(response);
    // Reached when the gateway answered. A missing screen counts as a failure just like one with
    // an `error`.
    if (screen && !screen.error) return failDataRequest(response);
    if (this.disableBottomData) {
      logger?.error("gatx error, disable bottom data");
      // The value thrown is the response itself, not an Error.
      throw response;
    }
    logger?.error("gatx return error, request bottom data");
    return this.getBottomDefault(params);
  }

  private async askService(params: RequestParams) {
    const { isFirstScreen, gatxInterceptors: interceptors } = this;
    const cookie = cookieString(this.cookieKeys);
    // The caller's parameters may replace `url` and `cookie`, but `backupParams` is computed and
    // always wins.
    const fields = { url: this.pageUrl, cookie, ...params, backupParams: backupParamsOf(params) };
    // The interceptor also sees `isFirstScreen`, which is not sent otherwise. What it returns is
    // sent as a whole, so it must pass on the fields it wants to keep.
    const data = interceptors?.request ? await interceptors.request({ ...fields, isFirstScreen }) : fields;
    const request = { api: pageDataApi, v: "1.0", dataType: "jsonp", jsonpIncPrefix: "jumbrel", data };
    const response = await gatx(request, this.gatxConfig);
    return interceptors?.response ? interceptors.response(response) : response;
  }

  private async getBottomDefault(params: RequestParams) {
    // Sorting makes the order in which the names were listed irrelevant: "b,a" and "a,b" ask for
    // the same file.
    const names = commaList(backupParamsOf(params)).sort();
    const { url, callbackName } = olderPageFallbackFile(
      this.pageUrl,
      names.map((name) => [name, params[name]]),
    );
    const document = asRecord(await fetchJsonp({ url, jsonpCallbackFunctionName: callbackName }));
    renewSeed(document);
    // Wrapped in the gateway's form, so that `screenOf` reads it like an answer of the service.
    return { data: { resultValue: { ...document, isBottomData: "true" } } };
  }

  private async assemble(params: RequestParams) {
    const service = await this.getDataServicePolyfill();
    const query = this.pageUrlObj.params;
    const schemaVersion = this.localPageInfo.pageInfo?.schemaVersion;
    // The caller's parameters come last and can replace any of these, even `dynamicReq`.
    const all = {
      url: this.pageUrl,
      dynamicReq: dynamic,
      query,
      pageUrlParams: query,
      schemaVersion,
      ...params,
    };
    return this.isFirstScreen ? service.getFirstScreenData(all) : service.getFellowScreenData(all);
  }

  /**
   * Accepts a ready service, a module id or nothing, and keeps the instance it creates, so later
   * screens use the same one.
   */
  private async getDataServicePolyfill() {
    const given = this.dataServicePolyfill;
    if (given && typeof given === "object") return given;
    const { rozadere } = window;
    if (!rozadere?.config) throw new Error("the page has no module loader");
    await new Promise((resolve) => rozadere.ready(resolve));
    // The seed has to be configured before the build is required, because it tells the loader
    // where the build lies.
    if (isObject(this.seed)) rozadere.config(this.seed);
    const BrowserDataService = await requireDefault<ScreenSourceClass<ServiceParams>>(
      browserServiceId(given || undefined),
    );
    this.dataServicePolyfill = new BrowserDataService(this.getLocalPageInfo);
    return this.dataServicePolyfill;
  }
}
