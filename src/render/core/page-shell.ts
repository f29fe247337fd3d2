/*
 * Fills in the steps that `PageCore` calls, in the order before the first screen, first screen,
 * before the further screens, and each further screen. Each step runs the core's part as well as
 * its own settings and timing, and hands the drawing to the abstract methods. The first-screen
 * step can run twice in one visit, for the stored screen and then for the fresh one, so what it
 * adds to the document is remembered in `added` and replaced.
 */
import type { PageDocument, PageInfo } from "../../pagedata/api";
import { attempt } from "../../shared/guarded";
import { pageBuilderPreReleaseHost } from "../../shared/settings/page-data";
import { isTrue } from "../../shared/values/flags";
import { asString, type UnknownRecord } from "../../shared/values/objects";
import type { CoreBuild } from "./builds";
import { PageCore } from "./page-core";
import { backgroundImage, offlineBackgroundColor } from "./page-settings/background";
import { setTitle, shareElements, themeElements } from "./page-settings/document-settings";
import { loadLateExtras } from "./page-settings/late-extras";
import { applyPellmarTracking, fixLinkTargets } from "./page-settings/page-plugins";
import { type PageTiming, sinceNavigationStart } from "./page-timing";

/** All that an older page does around its modules: settings, timing, late scripts. A renderer adds the drawing. */
export abstract class PageShell extends PageCore {
  perf: PageTiming;
  /** What the last first screen added to the document; a fresh one replaces that of the stored one. */
  private added: Record<"theme" | "share", Element[]> = { theme: [], share: [] };

  constructor(build: CoreBuild) {
    super(build);
    const { ZEV } = window;
    if (this.pageUrl.includes("show_log=1") && ZEV?.send) {
      const { send } = ZEV;
      // With "show_log=1" in the page's URL, the fields of each record also go to the page's log.
      // `call` keeps `ZEV` as the receiver of its own method.
      ZEV.send = (name, fields, isFull, isImmediate) => {
        this.log.i(fields);
        send.call(ZEV, name, fields, isFull, isImmediate);
      };
    }
    this.perf = new build.Timing(this.log);
    // `loadLazyScripts` adds its load time to this object through the window.
    window.__perf = this.perf;
  }

  override async onBeforeFirstScreen() {
    const extras = await super.onBeforeFirstScreen();
    const { perf } = this;
    perf.logReqEntryTime();
    this._setPageBg();
    window.ZEV?.time("web-based-fs-data-avg");
    // Taken after the interceptor has answered, so its loading time isn't counted as time spent on
    // data.
    perf.FSDataStart = Date.now();
    perf.logBaseJsExecTime();
    window.ZEV?.timeStamp("web-based-init");
    perf.logInitTime();
    return extras;
  }

  override async onFirstScreenCallback(data: PageDocument, done: () => void) {
    // The page view and the interceptor come before any drawing. A rejection here or in
    // `renderFirstScreen` goes to the caller, which removes a stored copy or, for fresh data,
    // shows the notice if the page is blank.
    await super.onFirstScreenCallback(data, done);
    this._processPlugins(data);

    const { perf } = this;
    window.ZEV?.timeEnd("web-based-fs-data-avg");
    perf.prefetchTime = Number(data.prefetchTime) || 0;
    perf.trackProcessTime = Number(data.trackProcessTime) || 0;
    perf.hasFailApp = !!data.failApp?.length;
    perf.logFsDataTime();
    perf.rendStartTime = Date.now();
    window.ZEV?.time("wb_render");

    // Such a shell is the same for many pages, so these settings arrive with the data. The seed is
    // handed over before drawing starts, so that the loader knows it when the renderer asks for
    // modules.
    if (this.useAsyncRender) {
      this._setPageTitle(data.pageInfo);
      this._setPageBg(data.pageInfo);
      this._setPageTheme(asString(data.componentsStyle));
      this._setPageShare(data.pageInfo);
      this._reConfigRozadere(data.seed);
    }
    window.ZEV?.time("web-based-fs-render-avg");
    this.log.i(`render start:${sinceNavigationStart()}`);
    await this.renderFirstScreen(data, done);
  }

  /** A stored first screen may be all that there is for a while. */
  override onFirstScreenErrorCallback() {
    this.releaseHeld();
  }

  override onFellowScreenReady() {
    loadLateExtras(this.device, this.pageUrlObj.params);
    this.perf.logT0T1Time();
    // Loggers of other teams may throw, and the rest of the page is still to come.
    attempt(() => this.perf.sendPerf(), console.error);
    super.onFellowScreenReady();
  }

  /**
   * `PageCore` doesn't wait for this promise, so the next screen may arrive while this one is
   * still being drawn.
   */
  override async onFellowScreenCallback(screen: PageDocument) {
    await super.onFellowScreenCallback(screen);
    await this.renderFellowScreen(screen);
  }

  /** Calls `done` when the screen is drawn, or rejects when it can't be. */
  abstract renderFirstScreen(data: PageDocument, done: () => void): Promise<void>;

  /** Draws what was held back from the first screen. */
  abstract releaseHeld(): void;

  abstract renderFellowScreen(screen: PageDocument): Promise<void>;

  _setPageTitle(pageInfo?: PageInfo) {
    if (pageInfo) setTitle(pageInfo);
  }

  /**
   * Does nothing unless a renderer overrides it. It is called first without page information,
   * before the data is requested, and again with it when the shell renders asynchronously.
   */
  _setPageBg(_pageInfo?: PageInfo) {}

  _getPageBgImage(pageInfo?: PageInfo) {
    return backgroundImage(this, pageInfo) || "";
  }

  _getPageBgColor(pageInfo?: PageInfo) {
    if (window.__isZcache) return offlineBackgroundColor(this, pageInfo) || "";
    // A build that doesn't read page switches gets `false` here and falls through to the color of
    // the shell's theme, then to an empty string.
    const pageColor = this.build.readsPageSwitches && pageInfo?.theme?.backgroundColor;
    return pageColor || window.__pageTheme?.backgroundColor || "";
  }

  _setPageTheme(markup: string) {
    // If `#mallPage` is missing, the arguments aren't evaluated either, so the earlier sheets stay
    // in place and on record.
    document.getElementById("mallPage")?.prepend(...this.replaceAdded("theme", themeElements(markup)));
  }

  _setPageShare(pageInfo?: PageInfo) {
    // An empty result still removes the earlier elements, so a stored screen's share texts don't
    // outlive fresh data that has none.
    document.head.append(...this.replaceAdded("share", shareElements(pageInfo)));
  }

  _reConfigRozadere(seed?: UnknownRecord) {
    const startTime = Date.now();
    const { host } = location;
    // The pattern needs a dot on both sides: "a.wapa.b" matches, "wapa.b" doesn't.
    if (/\.(wapa|waptest)\./.test(host) || host === pageBuilderPreReleaseHost) {
      window.rozadere?.config?.({ useDailyAssets: true });
    }
    if (seed) {
      // An existing `g_config` keeps its other entries; its seed is replaced.
      window.g_config ??= {};
      window.g_config.seed = seed;
      window.require?.config(seed);
    }
    this.perf.reConfigTime = Date.now() - startTime;
    this.log.i(`reconfig time:${this.perf.reConfigTime}`);
  }

  _processPlugins(data: PageDocument) {
    // A stored and a fresh screen may each add a click listener; the later one finds a link
    // already marked and leaves it alone.
    if (isTrue(data.pageInfo?.plugins?.["mosaiko-plugin-pellmar"]?.enable)) applyPellmarTracking(data);
    fixLinkTargets();
  }

  /** For renderers: the first screen is in the document. */
  protected logFirstScreenDrawn() {
    // Ends the two measurements that `onFirstScreenCallback` began, so a renderer has to call this
    // after that step has started them.
    window.ZEV?.timeEnd("wb_render");
    this.perf.logFsRenderAllTime();
    this.perf.logRenderTesTime();
    window.ZEV?.timeStamp("web-based-render");
    window.ZEV?.timeEnd("web-based-fs-render-avg");
  }

  private replaceAdded(kind: "theme" | "share", elements: Element[]) {
    // The old elements leave before the caller inserts the new ones, so the two sets never apply
    // together.
    for (const stale of this.added[kind]) stale.remove();
    this.added[kind] = elements;
    return elements;
  }
}
