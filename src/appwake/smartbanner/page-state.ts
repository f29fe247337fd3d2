import type { BannerControl, CallUp, SmartBanner } from "../../platform/contracts/smart-banner";
import { marketplaceMobileHomePath, marketplaceMobileHost } from "../../shared/settings/app-wake";
import { secureScheme } from "../../shared/settings/url-parts";
import { appendQuery } from "../../shared/urls/query";
import { asString } from "../../shared/values/objects";

declare global {
  interface Window {
    /** The page's group in an experiment. */
    bucket?: unknown;
  }
}

interface PageState {
  pageCode?: string;
  /** `isShowOrigin` is what the loader wanted before our throttles had their say. */
  control?: BannerControl & { isShowOrigin?: boolean };
  /** Once the loader is ready. */
  banner?: SmartBanner;
  callUpConfig?: { href?: string };
  /** By the `uiKey` of the control that asked. */
  callUps: Map<string, CallUp>;
}

export const state: PageState = { callUps: new Map() };

export const homePageCode = "mainIndex";
export const homeUrl = `${secureScheme}//${marketplaceMobileHost}${marketplaceMobileHomePath}`;

/** The page that the app is to open. From the home page it is always the app's own, with the query kept. */
export function targetUrlOf(givenUrl?: string) {
  let url = givenUrl || state.callUpConfig?.href || location.href;
  if (state.pageCode === homePageCode) {
    const [, query] = url.split("?");
    url = query ? `${homeUrl}?${query}` : homeUrl;
  }
  const bucket = asString(window.bucket);
  return bucket && !url.includes("_bucket_=") ? appendQuery(url, `_bucket_=${bucket}`) : url;
}

export function record(name: string, gmkey: "CLK" | "OTHER", uiKey?: string) {
  const bucket = asString(window.bucket);
  const pairs = [uiKey !== undefined && `uiKey=${uiKey}`, bucket && `bucket=${bucket}`];
  window.tallyx?.record?.(`/vndqsmb-h5.${name}`, gmkey, pairs.filter(Boolean).join("&"), "GET");
}
