import type { Screen } from "../../../pagedata/api";
import { attempt } from "../../../shared/guarded";
import { appendQuery } from "../../../shared/urls/query";
import { isTrue } from "../../../shared/values/flags";
import { asRecord } from "../../../shared/values/objects";
import type { TabLoaderClass } from "./tab-loader";

declare global {
  interface Window {
    /** The prefetched first screens of tab pages, by `tabKey`. */
    ___$LMG_PREFETCH_DATA?: Record<string, Promise<Screen | undefined>>;
  }
}

const pairsOf = (query = "") => query.split("&").filter(Boolean);
const nameOf = (pair: string) => pair.replace(/=.*/, "");

/** A tab's page is known by its path and its page id. */
export function tabKey(tabUrl: string) {
  const [path, query] = tabUrl.split("?");
  const pids = pairsOf(query).filter((pair) => nameOf(pair) === "zvh_pid");
  return [path, ...pids].join("?");
}

/** The URL by which a tab's data is requested: it takes over the page's query, but not its page id. */
export function tabRequestUrl(tabUrl: string) {
  return pairsOf(location.search.slice(1)).reduce(
    (url, pair) => (nameOf(pair) === "zvh_pid" || url.includes(nameOf(pair)) ? url : appendQuery(url, pair)),
    tabUrl,
  );
}

/** Requests the page of the tab that the page's settings name, for the tab's code to find. */
export function prefetchTab(TabDataLoader: TabLoaderClass) {
  const { enable, tabUrl } = asRecord(window.__pageSettings?.tabPrefetch);
  if (!isTrue(enable) || !tabUrl) return;
  attempt(() => {
    const loader = new TabDataLoader({ ignoresForcedUrl: true });
    window.___$LMG_PREFETCH_DATA ??= {};
    window.___$LMG_PREFETCH_DATA[tabKey(String(tabUrl))] = loader.getPageData({
      url: tabRequestUrl(String(tabUrl)),
    });
  }, console.error);
}
