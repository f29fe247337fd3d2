import { asRecord, type UnknownRecord } from "../../shared/values/objects";
import type { PageContext } from "./client-options";

/** The page's window; the native engine has none. */
export const getWindow = () => (typeof window === "undefined" ? undefined : window);

export const getQueryString = () => getWindow()?.location.search.slice(1) ?? "";

/** A value of the page's query; "+" stays, and old `%uXXXX` escapes are understood. */
export function getQuery(name: string) {
  for (const pair of getQueryString().split("&")) {
    const [key, value = ""] = pair.split("=");
    if (key === name) return unescape(value);
  }
  return "";
}

export const isFunction = (value: unknown): value is Function => typeof value === "function";

/** A `length` alone doesn't make an array: module data has such members too. */
const isListLike = (value: object): value is ArrayLike<unknown> =>
  Symbol.iterator in value && "length" in value;

/** Visits lists by index and other objects by key, until `visit` returns false. */
export function each(collection: object, visit: (key: string | number, value: unknown) => unknown) {
  const entries: Iterable<[string | number, unknown]> = isListLike(collection)
    ? Array.from(collection).entries()
    : Object.entries(collection);
  for (const [key, value] of entries) if (visit(key, value) === false) return;
}

/** The caller's options over the page's defaults. */
export const withPageDefaults = <Options>(options: Options) => ({
  ...asRecord(getWindow()?.g_config?.dynamicConfig),
  ...options,
});

export const contextOf = ({ ctx }: { ctx?: PageContext }): PageContext => ctx ?? getWindow() ?? {};

const checkConsole = () => typeof console !== "undefined";

/** Logs the errors that the client swallows. */
export function log(value: unknown) {
  if (value && checkConsole()) console.log("[pcom-dynamic]", value);
}

/** Parameters that the page forces into every slot request win over the request's own. */
export function mergeGlobalDynamicParamsToParams(context: PageContext, params: UnknownRecord): UnknownRecord {
  return { ...params, ...(context.forceDynamicParams ?? context.$mosaiko?.forceDynamicParams) };
}

/** Pages give timeouts in both units: up to this many they mean seconds, above it milliseconds. */
const maxSeconds = 100;

/** 0 when the option is unset or no number. */
export function readTimeoutMs(timeout: unknown) {
  const time = Number.parseInt(String(timeout), 10);
  return time > maxSeconds ? time : time * 1000 || 0;
}
