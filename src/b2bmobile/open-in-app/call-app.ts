/*
 * Carries out `$gourd.callApp`: it settles the link, tries to open the app with it, and on failure
 * may go on to the stores. The merged configuration decides method, timeout and store links, and
 * each stage is announced through `fire`, so that handlers can follow an attempt. The store links
 * are read again after a failure, because the call itself may have changed them with `setConfig`.
 */
import { openAndWatch } from "../../platform/app-links/open-and-watch";
import { playStoreUrl } from "../app-links/stores";
import { spmKeys } from "../common/page";
import type { GourdEnv } from "./environment";
import type { Lifecycle } from "./lifecycle";
import { buildDynamicLink, buildStoreLinks, buildTargetUrl, completeLink } from "./links";
import type { AndroidInstallType, CallOptions, CallView, Gourd, InstallAttempt } from "./types";

const defaultTimeoutMs = 1000;

/** One attempt. Success means that the page has lost the screen. */
function tryEvoke(link: string, { method, timeout }: CallView, onSuccess: () => void, onFailure: () => void) {
  // The default configuration says "locationHref", which ends up as "location" here, like other
  // names that aren't passed through.
  openAndWatch(link, {
    method: method === "alink" || method === "iframe" ? method : "location",
    timeoutMs: timeout ?? defaultTimeoutMs,
    onSuccess,
    onFailure,
  });
}

type Tools = Pick<Gourd, "getMergeConfig" | "setConfig"> & Pick<Lifecycle, "fire">;

export function createCallApp(page: GourdEnv, { getMergeConfig, setConfig, fire }: Tools): Gourd["callApp"] {
  function storeSteps({ targetUrl = "", ck, androidDownloadInfo, appStoreUrl }: CallView): InstallAttempt[] {
    if (!page.isAndroid) return [{ targetUrl: appStoreUrl, isAndroid: false, ck }];
    const built = buildStoreLinks(page, getMergeConfig(), targetUrl);
    // `playStoreUrl` is the default of all three settings and so means "not configured": the link
    // built here takes its place. A differing setting wins.
    const step = (androidInstallType: AndroidInstallType, configured: string, own: string) => ({
      targetUrl: configured === playStoreUrl ? own : configured,
      isAndroid: true,
      androidInstallType,
      ck,
    });
    // Tried in this order. A step with an empty link is dropped, so the list can be shorter than
    // three.
    return [
      step("googlePlaySchema", androidDownloadInfo.googleSchema, built.googleLink),
      step("androidPlaySchema", androidDownloadInfo.androidPlaySchema, built.vendorLink),
      step("androidAppLink", androidDownloadInfo.appLink, built.appLink),
    ].filter((step) => step.targetUrl);
  }

  function installFallback(view: CallView) {
    function tryStores([step, ...later]: InstallAttempt[]) {
      if (!step) return;
      fire("install", step);
      // A failed step passes quietly to the next one; "installFail" fires just for the last. With
      // three steps, two failures go unannounced.
      const onFailure = () => (later.length ? tryStores(later) : fire("installFail", step));
      tryEvoke(step.targetUrl, view, () => fire("installSuccess", step), onFailure);
    }
    fire("beforeInstall", view);
    tryStores(storeSteps(view));
  }

  /** Safari shows an error for the scheme of an app that is missing. The dynamic link leads to the store by itself. */
  function needsDynamicLink(ck: string | undefined) {
    const isWidget = ck === "wap_force_dialog" || ck === "wap_cornerbanner";
    return isWidget && (!page.isAndroid || page.spmAB === spmKeys.video);
  }

  return (options?: CallOptions) => {
    // `init` sets this flag after its "ready" handlers have run, so a call made from inside one of
    // them throws.
    if (!window.callAppHasInit) throw new Error("此函数依赖init, 请先执行init");
    const view = getMergeConfig(options);
    const { method, timeout, ck, pageId, callBack } = view;
    // Without a link of its own, a call opens the app's version of this page.
    const targetUrl = view.targetUrl || buildTargetUrl(page, pageId, ck);
    const completed = completeLink(page, targetUrl, ck, pageId);
    const isDynamic = needsDynamicLink(ck);
    const link = isDynamic ? buildDynamicLink(page, getMergeConfig(), completed, ck) : completed;
    if (page.isAndroid && view.useDynamicLinkForMarket) {
      const store = buildDynamicLink(page, getMergeConfig(), link, ck);
      setConfig({ androidDownloadInfo: { googleSchema: store, androidPlaySchema: store, appLink: store } });
    }

    const attempt = { targetUrl: link, method, timeout, ck };
    const onSuccess = () => {
      fire("evokeSuccess", attempt);
      callBack?.success?.();
    };
    const onFailure = () => {
      fire("evokeFail", attempt);
      callBack?.fail?.();
      // Merging again picks up store links set above. A dynamic link gets no second round, as it
      // leads to the store itself.
      if (view.hasInstall && !isDynamic) installFallback(getMergeConfig({ ...options, targetUrl }));
    };
    fire("evoke", attempt);
    tryEvoke(link, view, onSuccess, onFailure);
  };
}
