/*
 * Builds the context object that the client and its services work with: the page's address, its
 * options, and the functions for requests, storage, seed and tracking. Defaults fill in options
 * the page leaves out. Requests to the gateway, by fetch and for slots pass through the page's
 * leaving guard, while prefetch and cookie reads run directly.
 */
import codeTracker from "../../errorreport/code-tracker/entries/module";
import { attempt } from "../../shared/guarded";
import { globalScope } from "../../shared/runtime";
import { localStore } from "../../shared/storage";
import { appendQuery } from "../../shared/urls/query";
import { navigate } from "../../shared/urls/safe-url";
import { isPlainObject } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { fedataConfig } from "../page-config";
import type { PageDocument } from "../page-document";
import { parsePageUrl } from "../page-url";
import type { ClientBuild } from "./builds";
import { defaultSeed, installSeed } from "./default-seed";
import { QueuedLogger } from "./records";
import { cookieReq, dynamicReq, fetchReq, gatxReq, prefetchReq } from "./requests";
import type { FedataOptions, PageCtx, PromiseStorage } from "./types";
import { geolocation } from "./visitor";

export function createPageCtx(build: ClientBuild, options: FedataOptions): PageCtx {
  const {
    device = "phone",
    useDataService = false,
    useAsyncRender = false,
    usePrefetch = false,
    inRightClientContainer = true,
    schemaVersion,
    log,
    unlessLeaving = (ask) => ask(),
  } = options;
  // An empty address counts as none and falls back to the bundle's URL, then to an empty string.
  const pageUrl = options.pageUrl || globalScope.natyx?.config?.bundleUrl || "";
  const pageUrlObj = options.pageUrlObj ?? parsePageUrl(pageUrl);
  const pageUrlParams = pageUrlObj?.params ?? {};
  // Left off if the URL already carries the value "true", so it isn't added twice. The parsed
  // parameters stay as they were; just the address string changes.
  const addsGrey =
    build.hasPreviewSwitches && fedataConfig().grey === true && pageUrlParams.zvh_grey !== "true";
  return {
    pageUrl: addsGrey ? appendQuery(pageUrl, "zvh_grey=true") : pageUrl,
    pageUrlObj,
    pageUrlParams,
    device,
    schemaVersion,
    useDataService,
    useAsyncRender,
    usePrefetch,
    inRightClientContainer,
    log,
    // The request starts inside the guard's callback, so a guard that doesn't call it keeps the
    // request from being sent.
    gatxReq: (request) => unlessLeaving(() => gatxReq(request)),
    fetchReq: (request) => unlessLeaving(() => fetchReq(request)),
    prefetchReq,
    cookieReq,
    dynamicReq: (tag, options) => unlessLeaving(() => dynamicReq(tag, options)),
    geolocation,
    localPageInfo,
    // The default seed is built at the time of the call, so it takes in the page's own seed as it
    // is then.
    baseSeedCfg: (seed, useDaily) => installSeed(seed ?? defaultSeed(build), useDaily),
    tracker: new QueuedLogger(),
    bat: codeTracker,
    storage,
    location: { replace: (url) => navigate(url, { replace: true }) },
  };
}

/** A fresh copy of the page information that the shell carries. */
async function localPageInfo(): Promise<PageDocument> {
  // A missing element ends in the same error as unreadable JSON, and as a rejection, because the
  // function is async.
  const info = parseJson(document.querySelector<HTMLTextAreaElement>("#local-page-info")?.value);
  if (isPlainObject(info)) return info;
  throw new Error("无法解析#local-page-info中的json数据, 请检查是否有按照readme.md的要求进行操作");
}

const storage: PromiseStorage = {
  async getItem(key) {
    const value = attempt(() => localStorage.getItem(key), console.error);
    // Null means that the key isn't there; an empty string can also mean that reading failed,
    // which has been logged.
    return value === undefined ? "" : value;
  },
  async setItem(key, value) {
    localStore.set(key, value, console.error);
  },
  async removeItem(key) {
    localStore.remove(key, console.error);
  },
};
