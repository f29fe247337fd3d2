import { asRecord, type UnknownRecord } from "../../shared/objects";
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
