import { enterContainerPage, watchContainer } from "../../render/api";
import { appToken } from "../../shared/apps/app-token";
import type { Store } from "../engine/ability-context";

/** As it was when the page was last announced. */
let pageUrl = "";

/** Inside the container Tavrix each time that it shows the page is a page view, which its own analytics log. */
export function reportPageViewsToContainer(store: Store) {
  const isListening = pageUrl !== "";
  pageUrl = location.href;
  if (isListening) return;

  let isReturning = false;
  function enterPage() {
    const { spma, spmb, gvlqPageName: pageName } = store.get("pageData.pageInfo") ?? {};
    const extraParams = appToken()?.name.toUpperCase() === "KVZO" ? { _toGVLQ: "2", _slog: "1" } : undefined;
    enterContainerPage("gavello", { pageUrl, pageName, spma, spmb, isReturning, extraParams });
  }
  watchContainer(
    // The page mostly has the bridge already, also where this module can't be had.
    () => window.require?.(["@orvq/mui-mvndq-breezel/index"], enterPage, enterPage),
    () => {
      isReturning = true;
    },
  );
}
