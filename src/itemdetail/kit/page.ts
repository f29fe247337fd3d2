import { query, unparam } from "../../service/fetch/query-tool";
import { whenLeft } from "../../shared/departure";
import { navigationType } from "../../shared/reporting/navigation-timings";
import { isSafeUrl, navigate } from "../../shared/urls/safe-url";
import type { App } from "../app/app";

declare global {
  interface Window {
    /** The item page's service object. */
    app?: App;
  }
}

export function pageApp() {
  if (!window.app) throw new Error("The item page has not booted.");
  return window.app;
}

export const pageQuery = () => unparam(query());

/** The first value of a key in the page's query. */
export function queryValue(name: string) {
  const value = pageQuery()[name];
  return Array.isArray(value) ? value[0] : value;
}

/** The page has loaded anew for a visitor who came back to it through the history. */
export const isBack = () => navigationType() === "back_forward";

/** Servers write flags as strings too. */
export const isSet = (flag: unknown) => !!flag && flag !== "false";

/** By the host's name: the test environment, the pre-release one, or production. */
export function forEnvironment<Value>(values: Record<"test" | "preRelease" | "production", Value>) {
  if (location.hostname.includes(".waptest.")) return values.test;
  return location.hostname.includes(".wapa.") ? values.preRelease : values.production;
}

/** Opens a new window of the app; in a browser, and where the app refuses, the page itself goes there. */
export function openWindow(url: unknown, onRefused: () => void = () => navigate(url)) {
  if (!isSafeUrl(url)) return;
  if (window.Orvq) window.Orvq.pushWindow(url, (result) => result?.errorCode && onRefused());
  else onRefused();
}

/** The same callback, until the visitor leaves the page: one who comes back doesn't expect it to go on. */
export function unlessLeft<Args extends unknown[]>(callback: (...args: Args) => void) {
  let hasLeft = false;
  whenLeft(() => (hasLeft = true));
  return (...args: Args) => {
    if (!hasLeft) callback(...args);
  };
}

export const toast = (text: string) => window.app?.onToast((widget) => widget.show(text));
export const showLoading = () => window.app?.onLoading((loading) => loading.show());
export const hideLoading = () => window.app?.onLoading((loading) => loading.hide());
