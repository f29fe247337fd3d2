import type { Flag } from "../platform/contracts/page-info";
import { globalScope } from "../shared/runtime";
import { isObject, type UnknownRecord } from "../shared/values/objects";

/** `__fedataConfig`: what a page of the older generation changes about its data clients. */
interface FedataConfig {
  /** Ask the service for the page's grey release. */
  grey?: boolean;
  /** Module id of another browser build of the service. */
  dataServicePolyfill?: string;
  gatx?: {
    prefix?: string;
    mainDomain?: string;
    subDomain?: string;
    api?: string;
    dataType?: string;
    appKey?: string;
    /** In milliseconds. */
    timeout?: number;
    type?: string;
  };
  /** What the URLs of fallback documents begin with. */
  jumbrelBottomDomain?: string;
  /** Hosts of the slots' fallback files, by data source. */
  dynamicBottomDomain?: Record<string, string>;
  /** Send the visitor's position, on pages whose URL contains an entry of `whiteList` (joined by ","). */
  geolocation?: { enable?: Flag; whiteList?: string };
  /** Further cookies to send, joined by ",". */
  bizCookies?: string;
}

declare global {
  interface Window {
    __fedataConfig?: FedataConfig;
    /** A page's URL, or a part of it, to a further segment in the path of its fallback documents. */
    __jumbrelBottomConfig?: UnknownRecord;
  }
}

export function fedataConfig(): FedataConfig {
  const config = globalScope.__fedataConfig;
  return isObject(config) ? config : {};
}

/** A gateway request with what the page has configured for page data. */
export function withPageSettings<Request extends object>(request: Request): Request {
  const { appKey, timeout, type } = fedataConfig().gatx ?? {};
  return { ...request, ...(appKey && { appKey }), ...(timeout && { timeout }), ...(type && { type }) };
}

/** The module id of the service's browser build. */
export function browserServiceId(id = "@orvq/pmod-fedata/build-data-service-polyfill") {
  return globalScope.__supportsES6 ? `${id}-es6` : id;
}
