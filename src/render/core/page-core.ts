import "./page-flags";
import {
  forcePageUrl,
  type PageDocument,
  type PageInfo,
  parsePageUrl,
  renewSeed,
  type SysInfo,
} from "../../pagedata/api";
import { Fedata } from "../../pagedata/client/entries/current";
import { whenContainerReady } from "../../shared/apps/container-ready";
import { delay, withTimeout } from "../../shared/async/with-timeout";
import { showNoticeIfBlank } from "../../shared/error-notice";
import { attempt } from "../../shared/guarded";
import { navigate } from "../../shared/urls/safe-url";
import type { Url } from "../../shared/urls/url";
import { isTrue } from "../../shared/values/flags";
import type { UnknownRecord } from "../../shared/values/objects";
import { isFurtherDown, returnToPlace } from "../../shared/visitor-place";
import log from "../base/log";
import type { CoreBuild } from "./builds";
import { closePushWindowIfSlow, supportsPrefetch } from "./lifecycle/device-rules";
import { copyKey, readCopy, removeCopy, saveCopy } from "./lifecycle/first-screen-copy";
import { loadInterceptor, type PageInterceptor, type RequestExtras } from "./lifecycle/interceptor";
import { loadLazyScripts } from "./lifecycle/lazy-scripts";
import { setSpm } from "./lifecycle/page-spm";
import { redirectOutsideRunTime } from "./lifecycle/page-time";
import { createPersistentRequests } from "./lifecycle/persistent-requests";

/** Between drawing the stored first screen and requesting the fresh one. */
const refreshDelayMs = 800;
/** One image, log or JSONP request that hangs holds up the window's load event for good. */
const loadTimeoutMs = 10_000;
/** From the last screen's data to its modules. */
const lastScreenMs = 2000;
const fellowDelayMs = { standard: 800, smallDevice: 1200, largeDevice: 600 };
const deviceMemoryGb = { small: 2, large: 8 };

function failFirstScreen(error: unknown) {
  console.error(error);
  showNoticeIfBlank();
}

/** What lies below the first screen waits for the page to load, but not while a visitor is looking for it. */
function whenRestIsDue() {
  const due = new Promise<void>((resolve) => {
    whenContainerReady(resolve);
    // Component pages scroll inside their list, whose events only a capturing listener gets. A row of tabs may scroll too.
    function onScroll({ target }: Event) {
      if (target instanceof Element && target.id !== "recyclerview") return;
      window.removeEventListener("scroll", onScroll, true);
      resolve();
    }
    window.addEventListener("scroll", onScroll, true);
  });
  return withTimeout(due, loadTimeoutMs, () => {});
}

/** The life of an older page, from its first screen to its last. It draws nothing; see `PageShell`. */
export class PageCore {
  device = window.__detectedDevice;
  /** The URL as the page-data service is to see it. */
  pageUrl = location.href;
  /** Empty when the URL can't be parsed. */
  pageUrlObj: Partial<Url> = parsePageUrl(this.pageUrl) ?? {};
  useAsyncRender = !!window.__useH5AsyncRender;
  log = log;
  fedata: Fedata;
  interceptor?: PageInterceptor;
  /** The progressive container has hidden the page at least once. */
  isBackInTavrix = false;
  /** The first screen that is being drawn is the stored one. If its code can't be had, the fresh one's may be. */
  protected isDrawingCopy = false;
  private visitorPlace = returnToPlace();
  private requests = createPersistentRequests();
  /** The stored and the fresh first screen are one page view. */
  private isPageViewSent = false;
  private interceptorLoad?: Promise<PageInterceptor | undefined>;
  private lazyScriptLoad?: Promise<void>;

  constructor(protected readonly build: CoreBuild) {
    Object.assign(this, this._useForceJumbrelReqUrl(this.pageUrl, this.pageUrlObj));
    const { useAsyncRender, pageUrl, pageUrlObj, device } = this;
    this.fedata = new Fedata({
      useAsyncRender,
      useDataService: !!window.__useDataService,
      usePrefetch: !!window.__usePrefetch && device !== "pc",
      pageUrl,
      pageUrlObj,
      device,
      schemaVersion: document.body.getAttribute("sv") ?? undefined,
      log,
      ...this.requests,
    });
  }

  async start() {
    try {
      const reqParams = (await this.onBeforeFirstScreen())?.reqParams;
      // A first screen from the server is as fresh as any.
      const stored = !window.__INIT_DATA && this._getFirstScreenDataCache();
      if (stored && (await this.drawStoredCopy(stored, reqParams))) return;
      this._getFirstScreenDataAsync(false, reqParams);
    } catch (error) {
      failFirstScreen(error);
    }
  }

  async onBeforeFirstScreen(): Promise<RequestExtras | undefined> {
    const gateway = window.lib?.gatx;
    if (this.build.usesWebGatewayInFrames && gateway && window.top !== window)
      gateway.config.H5Request = true;
    return (await this._getPageInterceptor())?.onBeforeFirstScreen?.();
  }

  onFirstScreenErrorCallback() {}

  /** Subclasses draw the screen and call `done`, or reject. */
  async onFirstScreenCallback(data: PageDocument, _done: () => void) {
    const { pageInfo = {} } = data;
    const pageSwitch = this.build.readsPageSwitches ? pageInfo.customConfig?.disableSendSpm : undefined;
    const isDisabled = pageSwitch === undefined ? window.__disableSendSpm : isTrue(pageSwitch);
    if (!isDisabled) {
      const isDelegated = this.build.delegatePageViews?.(this, pageInfo);
      if (pageInfo.spma && pageInfo.spmb) {
        setSpm(`${pageInfo.spma}.${pageInfo.spmb}`, !isDelegated, this.isPageViewSent);
        this.isPageViewSent = true;
      }
    }
    await (await this._getPageInterceptor())?.onFirstScreenCallback?.(data);
  }

  async onBeforeFellowScreen() {
    const extras = await (await this._getPageInterceptor())?.onBeforeFellowScreen?.();
    this.onFellowScreenReady();
    return extras;
  }

  onFellowScreenReady() {
    if (window.__autoDisablePushWindow && this.device === "phone") closePushWindowIfSlow();
  }

  async onFellowScreenCallback(screen: PageDocument) {
    await (await this._getPageInterceptor())?.onFellowScreenCallback?.(screen);
  }

  getSendSpmMod() {
    return setSpm;
  }

  async _getPageInterceptor() {
    // A module of the first screen may name one too.
    if (window.__pageInterceptor) this.interceptorLoad ??= loadInterceptor();
    this.interceptor ??= await this.interceptorLoad;
    return this.interceptor;
  }

  _dispatchEvent(name: "onFirstScreenReady" | "onFellowScreenEnd") {
    attempt(() => window.dispatchEvent(new Event(name)), console.warn);
  }

  async _startFellow({ pageInfo }: PageDocument) {
    const configured = this.build.readsPageSwitches && pageInfo?.customConfig?.fellowDelayTime;
    await this._loadRunner(Number.parseInt(String(configured), 10) || undefined);
    this._dispatchEvent("onFirstScreenReady");
    const extras = await this.onBeforeFellowScreen();
    this.fedata.getFellowScreenData(
      (screen) => {
        if (screen === "end") {
          window.__trackData = this.fedata.getTrackData();
          this._dispatchEvent("onFellowScreenEnd");
          setTimeout(this.visitorPlace.pageIsComplete, lastScreenMs);
        } else {
          this.copyPagingInfo(screen);
          this.onFellowScreenCallback(screen).catch(console.error);
        }
      },
      extras?.reqParams,
      this.visitorPlace.isAwaited() ? 0 : undefined,
    );
  }

  _getFirstScreenDataCache() {
    return readCopy(this._getFsDataKey());
  }

  _saveFirstScreenDataCache(data: PageDocument) {
    return saveCopy(this._getFsDataKey(), data);
  }

  _removeFirstScreenDataCache() {
    return removeCopy(this._getFsDataKey());
  }

  async _getFirstScreenDataAsync(hasCache: boolean, reqParams?: UnknownRecord) {
    const { unlessLeaving, untilThere } = this.requests;
    const request = () =>
      Promise.all([
        this._getFirstScreenData(reqParams),
        // One that hangs never fails.
        window.__lazyloadScript === true && withTimeout(this._getLzyScript(), loadTimeoutMs, () => {}),
      ]);
    const [data] = await untilThere(async () => {
      try {
        return await unlessLeaving(request);
      } catch (error) {
        showNoticeIfBlank();
        this.onFirstScreenErrorCallback();
        throw error;
      }
    });
    try {
      data.hasFsDataCache = hasCache;
      this._saveFirstScreenDataCache(data);
      // After saving, so that a page which has ended leaves no copy behind.
      this._processFsData(data);
      const startFellow = () => this._startFellow(data).catch(console.error);
      this.onFirstScreenCallback(data, startFellow).catch(failFirstScreen);
    } catch (error) {
      failFirstScreen(error);
      this.onFirstScreenErrorCallback();
    }
  }

  _processFsData(data: PageDocument) {
    const { pageInfo, sysInfo } = data;
    const { configureLogger, trustsServerInfo } = this.build;
    configureLogger?.(pageInfo ?? {}, this.device);
    this.copyPagingInfo(data);
    window.$mosaiko = { ...window.$mosaiko, ...pageInfo };
    const intranetFlag = sysInfo?.isOrvqIntranet;
    window.__isOrvqIntranet = trustsServerInfo ? isTrue(intranetFlag) : intranetFlag === "true";
    if (trustsServerInfo && sysInfo) sysInfo.isBottomData ??= isTrue(data.isBottomData);
    log.i(`env isOrvqIntranet:${window.__isOrvqIntranet} isZcache:${window.__isZcache}`);
    this._checkPageTime(pageInfo, trustsServerInfo ? sysInfo : undefined);
  }

  _getFirstScreenData(reqParams?: UnknownRecord): Promise<PageDocument> {
    return this.fedata.getFirstScreenData(reqParams);
  }

  /** Once, however often the data is asked for: a second logger would count everything twice. */
  _getLzyScript() {
    this.lazyScriptLoad ??= loadLazyScripts(this.build.loggerScripts()).catch((error) => {
      this.lazyScriptLoad = undefined;
      throw error;
    });
    return this.lazyScriptLoad;
  }

  async _loadRunner(delayMs = fellowDelayMs.standard) {
    if (this.visitorPlace.isAwaited()) return;
    await whenRestIsDue();
    const memoryGb = navigator.deviceMemory;
    if (memoryGb && memoryGb <= deviceMemoryGb.small) await delay(fellowDelayMs.smallDevice);
    else if (memoryGb && memoryGb >= deviceMemoryGb.large) await delay(fellowDelayMs.largeDevice);
    else await delay(delayMs);
  }

  /** A shell in the app's offline package opens at any time; elsewhere the server turns visitors away. */
  _checkPageTime(pageInfo?: PageInfo, sysInfo?: SysInfo) {
    if (!window.__isZcache || !pageInfo || window.__isOrvqIntranet) return;
    const target = redirectOutsideRunTime(pageInfo, sysInfo);
    if (!target) return;
    this._removeFirstScreenDataCache();
    navigate(target, { replace: true });
  }

  _useForceJumbrelReqUrl(pageUrl: string, pageUrlObj: Partial<Url>) {
    const forced = forcePageUrl(pageUrlObj.params ?? {});
    return forced ? { pageUrl: forced.toString(), pageUrlObj: forced } : { pageUrl, pageUrlObj };
  }

  _getFsDataKey() {
    return copyKey(this.pageUrlObj);
  }

  /** For subclasses that prefetch. */
  _prefetchDowngrade(usePrefetch: boolean) {
    if (!usePrefetch || supportsPrefetch()) return usePrefetch;
    log.i("not support prefetch");
    return false;
  }

  /** A copy that can't be drawn is removed: it would leave the page blank on every visit. */
  private async drawStoredCopy(stored: PageDocument, reqParams?: UnknownRecord) {
    this.isDrawingCopy = true;
    renewSeed(stored);
    try {
      this._processFsData(stored);
      await this.onFirstScreenCallback(stored, () =>
        this.whenFreshIsDue().then(() => this._getFirstScreenDataAsync(true, reqParams)),
      );
      return true;
    } catch (error) {
      console.error(error);
      this._removeFirstScreenDataCache();
      return false;
    } finally {
      this.isDrawingCopy = false;
    }
  }

  /** Whoever is coming back to a place further down needs more than the stored screen. */
  private whenFreshIsDue() {
    if (!this.visitorPlace.isAwaited()) return delay(refreshDelayMs);
    return withTimeout(new Promise<void>(whenContainerReady), refreshDelayMs, () => {});
  }

  /** A first screen without a budget is for visitors who are further down on the page, or on their way there. */
  protected wantsWholeScreen() {
    return this.visitorPlace.isAwaited() || isFurtherDown();
  }

  private copyPagingInfo({ pageInfo, fri }: PageDocument) {
    if (this.build.copiesPagingInfo && pageInfo) pageInfo.fri ||= fri;
  }
}
