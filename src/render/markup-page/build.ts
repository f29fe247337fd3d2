/*
 * Supplies what sets markup pages apart from the shared page core: switches, the logger's scripts
 * and settings, a timing class, and page views reported through an app container.
 * `delegatePageViews` puts the page info in a module variable, and the container listener reads it
 * each time it fires, so one listener can serve several first screens.
 */
import type { PageInfo } from "../../pagedata/api";
import { callLogger } from "../../platform/logger";
import { callBridge } from "../../shared/apps/call-bridge";
import { phoneRecordLogHost } from "../../shared/settings/analytics";
import { isObject } from "../../shared/values/objects";
import { loadBridgeLibrary } from "../components/container/bridge-library";
import type { CoreBuild } from "../core/builds";
import { enterContainerPage, watchContainer } from "../core/lifecycle/container-page-enter";
import { appParamsScript, hasContainerBridge, loggerFiles } from "../core/lifecycle/lazy-scripts";
import type { PageCore } from "../core/page-core";
import { MarkupPageTiming } from "./markup-page-timing";

export const markupBuild: CoreBuild = {
  usesWebGatewayInFrames: true,
  readsPageSwitches: true,
  trustsServerInfo: true,
  copiesPagingInfo: true,
  configureLogger,
  delegatePageViews,
  loggerScripts() {
    const { bridge, client, logger } = loggerFiles("8.14.0");
    // In the app the client script is left out and the app parameters come first; the bridge
    // script is added only when the container has none.
    if (window.__inApp !== true) return [bridge, client, logger];
    return hasContainerBridge() ? [appParamsScript, logger] : [appParamsScript, logger, bridge];
  },
  Timing: MarkupPageTiming,
};

function configureLogger({ gvlqPageName }: PageInfo, device?: string) {
  if (gvlqPageName) {
    callLogger("setMetaInfo", "statora-pagename", gvlqPageName);
    window._pageName = gvlqPageName;
  }
  if (device === "phone") {
    callLogger("setMetaInfo", "statora-x-settings", { "statora-rhost-g": phoneRecordLogHost });
  }
}

/** Of the latest first screen. A stored and a fresh one share one listener, or each return would count twice. */
let shownPage: PageInfo | undefined;

function delegatePageViews(core: PageCore, pageInfo: PageInfo) {
  if (!isObject(window.__tavrix_environment__)) return false;
  // Read before the assignment below, which makes `shownPage` truthy; the other way round no
  // listener would ever be attached.
  const isWatching = !!shownPage;
  shownPage = pageInfo;
  if (isWatching) return true;

  const onAppear = () => {
    const { pageUrl } = core;
    const { spma, spmb, gvlqPageName } = shownPage ?? pageInfo;
    // Not awaited, so the message below goes out without waiting for the bridge library.
    updatePageParam(pageUrl, gvlqPageName, core.isBackInTavrix);
    const data = { type: "notifyTavrixFrameInnerPageSpm", pageUrl, spm: `${spma}.${spmb}` };
    callBridge(
      "TavrixJSBridge",
      "Tavrix.postMessage",
      { data, targetOrigin: "jsengine" },
      console.log,
      console.warn,
    );
  };
  watchContainer(onAppear, () => {
    core.isBackInTavrix = true;
  });
  return true;
}

async function updatePageParam(pageUrl: string, pageName: string | undefined, isReturning: boolean) {
  await loadBridgeLibrary();
  // Read after the wait, so these are the global values of that moment, while the message takes
  // its own from `shownPage`.
  const { spma, spmb } = window.$mosaiko ?? {};
  enterContainerPage("Gavello", { pageUrl, pageName, spma, spmb, isReturning });
}
