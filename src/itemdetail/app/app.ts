/*
 * Ties the item page together: one object takes the product, starts the page's background work in
 * its constructor and offers widgets, sign-in and statistics to other modules. Most data arrives
 * through `product.onLoad`, and widgets are handed to callbacks, some of them after their module
 * has loaded. Panel, lazy loader and tab statistics are kept on the instance and shared by later
 * callers. Work that can wait goes through the class's own `onLoad`, which has a time limit so
 * that a hanging request can't block it.
 */
import { query } from "../../service/fetch/query-tool";
import { whenContainerReady } from "../../shared/apps/container-ready";
import { watchLine } from "../../shared/async/line-return";
import { createLoader } from "../../shared/async/one-shot-loader";
import { leaveOldCovers } from "../../shared/cover-history";
import { sendImage } from "../../shared/network/beacon";
import { mallSignInHost } from "../../shared/settings/account";
import { recordLogHost } from "../../shared/settings/analytics";
import { itemPreReleaseHost, itemTestHost } from "../../shared/settings/item-detail";
import { marketplaceMobileLoginHosts } from "../../shared/settings/mall";
import { itemHost } from "../../shared/settings/sites";
import { secureScheme } from "../../shared/settings/url-parts";
import { joinPairs } from "../../shared/urls/query";
import { navigate } from "../../shared/urls/safe-url";
import { returnToPlace } from "../../shared/visitor-place";
import {
  forEnvironment,
  isVisitorAsked,
  loadModule,
  openWindow,
  pageQuery,
  queryValue,
  recordStep,
  reportLoadFailure,
  track,
  unlessLeft,
  waitForModule,
} from "../kit";
import type { LazyModules } from "../lazy-modules";
import Events from "../libraries/events";
import LazyLoader from "../libraries/lazy-loader";
import type { TradeResult } from "../model/buy-checks";
import type { Product } from "../model/product";
import type { Id, Params } from "../model/sku-types";
import type SkuPanel from "../sku-panel/sku-panel";
import type AreaChooser from "../widgets/area-chooser";
import Loading from "../widgets/loading";
import type PhotoViewer from "../widgets/photo-viewer";
import type TabStatistics from "../widgets/tab-statistics";
import Toast from "../widgets/toast";
import { keepChoiceForReturn, keepChoiceInHistory } from "./choice-in-history";
import { addSeed, debugVersionOf, gatewaySettings, registerModule } from "./configuration";
import { detectEnvironment, isAtLeast } from "./environment";
import { startOverForOthers } from "./other-visitor";
import { findPosition } from "./position";
import { keepSkuInUrl } from "./sku-in-url";
import { askSmartBanner, type SmartBannerCallback } from "./smart-banner";
import { registerServiceWorker, reportSkipData, traceAffiliateVisit } from "./start-reports";
import { recordWithContext, sendHeldImage, sendItemImage, tabStatisticsIds } from "./statistics";

const decisionDelayMs = 512;
/** One image or log request that hangs holds up the window's load event for good. Slow lines need several seconds. */
const maxLoadWaitMs = 10_000;
/**
 * How long `requireLogin` waits for the sign-in state before it goes on without it.
 */
const maxLoginCheckMs = 3000;
/**
 * Used when the delivery data has no area, and also when the city can't be found.
 */
const defaultCityId = 330100;
const defaultAddressLevel = 2;

/** The page's service object, in the global `app`: where the page runs, its widgets, sign-in and statistics. */
export class App extends Events<{ "trade.cart": [TradeResult]; "trade.buy": [TradeResult] }> {
  readonly env = detectEnvironment(queryValue("ttid") ?? "", navigator.userAgent);
  /** As the page was opened; keys without a value don't survive the app's rewriting of the URL. */
  readonly openingQuery = query();
  /** For page modules. */
  readonly pages: Params = {};
  // Each is made on first use.
  sku?: SkuPanel;
  /**
   * Set by `initTkq` after the page has loaded. Until then `tabClickTkq` sends nothing.
   */
  tkq?: TabStatistics;
  dl?: LazyLoader;
  ImageViewer?: typeof PhotoViewer;
  readonly whenLineIsBack = watchLine();
  /**
   * Becomes true with the first callback of `onLoad`, even when that came from the time limit.
   * Later callers then run at once.
   */
  private _isLoaded = false;

  constructor(
    readonly product: Product,
    readonly minibuyH5?: string,
  ) {
    super();
    returnToPlace({ floors: "#J_content [id]", loadsInView: true });
    this.initGatx();
    this.initModSeed();
    this.initSkuUrl();
    this.initDecisionUrl();
    this.initPage();
    this.initRFQStat();
    this.registerSW();
    this.initTkq();
    this.sendPageRenderSuccess();
  }

  readonly createLoader = createLoader;
  /**
   * Passes on `params` alone, so further arguments of a caller don't reach `joinPairs`.
   */
  readonly getSearchString = (params: Params) => joinPairs(params);
  readonly getWhSeedVersion = debugVersionOf;
  readonly seedConfig = addSeed;
  readonly registerModule = registerModule;
  readonly getGeoLocation = findPosition;
  readonly tallyx = recordWithContext;
  readonly sendImage = sendHeldImage;
  readonly sendStat = (url: string) => sendImage(url);

  /** A value of the page's query; without a name, all of it as a string. */
  query(name?: string) {
    // `query()` without `this.` is the imported function, not this method, so there is no
    // recursion.
    return name === undefined ? query() : pageQuery()[name];
  }

  isHttps() {
    return location.protocol === "https:";
  }

  /**
   * False where the `ttid` has no version or no minimum is given. Parts compare as numbers: 9.8.0
   * is below "9.10.0", though as text it would be above. Parts over 127 count as 127.
   */
  compaticVersion(minimum?: string) {
    return isAtLeast(this.env.version, minimum);
  }

  itemHref(itemId: Id) {
    const host = forEnvironment({ test: itemTestHost, preRelease: itemPreReleaseHost, production: itemHost });
    return `//${host}/item.htm?id=${encodeURIComponent(itemId)}`;
  }

  wechatPreventDefault(event: Event) {
    if (/micromessenger/i.test(navigator.userAgent)) event.preventDefault();
  }

  /** Leaves for the sign-in page, which leads back here. */
  login() {
    // Has to come before leaving: amount, services and address aren't in the URL, and the page has
    // a new history entry after the sign-in.
    keepChoiceForReturn(this.product);
    // The fragment is cut off, while the chosen SKU stays in the query: "?id=7&skuId=redS#desc"
    // leads back to "?id=7&skuId=redS".
    const back = `redirectURL=${encodeURIComponent(location.href.replace(/#.*/, ""))}`;
    if (this.env.quelvoApp) navigate(`${secureScheme}//${marketplaceMobileLoginHosts[0]}/login.htm?${back}`);
    else {
      // `loginUrl` is extended with "&", so it must already have a query; the fallback address
      // starts its own with "?".
      this.product.onLoad("optionalApis", ({ loginUrl }) =>
        navigate(loginUrl ? `${loginUrl}&${back}` : `//${mallSignInHost}/?${back}`),
      );
    }
  }

  /**
   * Goes on if the visitor is signed in, and leaves for the sign-in page if not. When the check takes too long, the
   * request that needs the sign-in finds out.
   */
  requireLogin(goOn: () => void) {
    let isDone = false;
    let timer: ReturnType<typeof setTimeout>;
    // Undefined means that the time ran out, and counts as permission to go on. False and null are
    // real responses and lead to the sign-in page.
    const leaveOrGoOn = unlessLeft((isLogin?: boolean | null) => {
      if (isLogin || isLogin === undefined) goOn();
      else this.login();
    });
    // The timer and the sign-in check race, and whichever is first decides. The flag makes the
    // other one do nothing, so `goOn` can't run twice.
    const finish = (isLogin?: boolean | null) => {
      if (isDone) return;
      isDone = true;
      clearTimeout(timer);
      this.onLoading((loading) => loading.hide());
      leaveOrGoOn(isLogin);
    };
    const limitWait = () => {
      // While `isVisitorAsked()` holds, another full wait starts instead of giving up, so time the
      // visitor spends on a question doesn't end the check.
      timer = setTimeout(() => (isVisitorAsked() ? limitWait() : finish()), maxLoginCheckMs);
    };
    // Runs before the check is requested, so that a response that is there at once can clear the
    // timer.
    limitWait();
    this.product.onLoad("isLogin", finish);
    // `finish` may already have run inside the line above. Showing the indicator then would leave
    // it on screen, since its `hide` is over.
    if (!isDone) this.onLoading((loading) => loading.show());
  }

  /** Calls back once the page has loaded or, in an app, once its bridge is ready; also when that is overdue. */
  onLoad(callback: () => void) {
    if (this._isLoaded) return callback();
    let isCalled = false;
    const callOnce = () => {
      if (isCalled) return;
      isCalled = true;
      this._isLoaded = true;
      callback();
    };
    whenContainerReady(callOnce);
    // This timer isn't cleared when the page loads in time; `callOnce` ignores the second call.
    setTimeout(callOnce, maxLoadWaitMs);
  }

  /**
   * Calls back before it returns, so `requireLogin` has hidden the indicator by the time it goes
   * on or leaves.
   */
  onLoading(callback: (loading: Loading) => void) {
    callback(Loading.getInstance());
  }

  onToast(callback: (toast: Toast) => void) {
    callback(Toast.getInstance());
  }

  onCover(callback: (Cover: LazyModules["detail-m/widgets/cover/index"]) => void) {
    loadModule("detail-m/widgets/cover/index", callback, reportLoadFailure);
  }

  onImageViewer(callback: (Viewer: typeof PhotoViewer) => void) {
    loadModule("detail-m/widgets/photoSwipe/index", callback, reportLoadFailure);
  }

  onDatalazyload(callback: (loader: LazyLoader) => void) {
    // Made once with these margins; later callers share it, including whatever was registered with
    // it.
    this.dl ??= new LazyLoader({ autoDestroy: false, diff: { top: 0, bottom: 10, left: 20, right: 20 } });
    callback(this.dl);
  }

  /**
   * `options` count only for the call that creates the panel. Once it exists, callers get it
   * synchronously and their options are ignored.
   */
  onSku(callback: (panel: SkuPanel) => void, options?: object) {
    if (this.sku) return callback(this.sku);
    waitForModule("detail-m/mods/sku/index", (Panel) => {
      // Several callers can be waiting for the module together. The first creates the panel and
      // the others must get the same one, or the page would have two.
      this.sku ??= new Panel(this.product, options);
      callback(this.sku);
    });
  }

  /** Some items are chosen on a page of their own. */
  onSkuH5() {
    this.product.onLoad("skuItem", ({ skuH5Url }) => openWindow(skuH5Url));
  }

  /** A new area chooser, in which areas that the item isn't delivered to are disabled. */
  onAddress(callback: (chooser: AreaChooser) => void) {
    // A missing, zero or non-numeric `addressLevel` gives level 2.
    this.product.onLoad("item", ({ extData }) =>
      waitForModule("detail-m/widgets/address/index", (Chooser) =>
        callback(
          new Chooser({
            title: "配送区域",
            level: Number(extData?.addressLevel) || defaultAddressLevel,
            disableCanClick: false,
            // This `callback` is the chooser's, and hides the one passed to `onAddress`. The
            // product says whether an area is sold to, the chooser wants to know whether to
            // disable it, hence the negation.
            getAreaStatus: (id, callback) =>
              this.product.canSoldArea(id, (isSold) => callback({ disabled: !isSold })),
          }),
        ),
      ),
    );
  }

  onSmartbanner(callback: SmartBannerCallback) {
    askSmartBanner(this.product, callback);
  }

  getCityId(callback: (cityId: Id) => void) {
    // The default replaces an undefined `areaId` or `cityId`, but not null. If the module fails to
    // load, the callback still runs, with the same default.
    this.product.onLoad("delivery", ({ areaId = defaultCityId }) =>
      loadModule(
        "detail-m/widgets/address/queryAreaInfo",
        ({ getCityId }) => getCityId(areaId, ({ cityId = defaultCityId }) => callback(cityId)),
        () => callback(defaultCityId),
      ),
    );
  }

  getAddressData(callback: (areas: unknown) => void) {
    loadModule("detail-m/widgets/address/queryAreaInfo", ({ getTdist }) => getTdist(callback));
  }

  tabClickTkq(tab: string) {
    // Tabs without an entry in the table are ignored.
    const id = tabStatisticsIds[tab];
    if (id) this.tkq?.sendTickora(id);
  }

  /** Older callers pass a number for `params`. */
  sendTickora(id: string, params?: Params | number) {
    // A number is replaced by an empty object, so it never reaches the request.
    this._sendImg(`//${recordLogHost}/${id}`, typeof params === "object" ? params : {});
  }

  _sendImg(url?: string, params?: Params) {
    if (url) sendItemImage(this.product, url, params);
  }

  // Page modules of other teams still call these.
  initOpenAPI() {}
  tesReady() {}
  toggleDisAppSlider() {}
  onDownloadPopup() {}

  private initGatx() {
    // Changes the gateway client's config object in place. Without that client the settings go
    // into a temporary object and have no effect.
    Object.assign(window.lib?.gatx?.config ?? {}, gatewaySettings());
  }

  private initModSeed() {
    // Entries without a version, or whose key doesn't start with "detail-mods", are skipped by
    // `registerModule`.
    this.product.onLoad("detailData", ({ modules }) => modules?.modules?.forEach(registerModule));
  }

  private initSkuUrl() {
    // Listens before `keepChoiceInHistory` can select a SKU, so that a restored choice also
    // reaches the URL.
    keepSkuInUrl(this.product);
    keepChoiceInHistory(this.product);
    startOverForOthers(this.product);
    leaveOldCovers();
  }

  private initDecisionUrl() {
    const decision = queryValue("decision");
    // A `decision` in the page's query opens the SKU panel without a tap, and is passed to its
    // `show`.
    if (decision) setTimeout(() => this.onSku((panel) => panel.show(decision)), decisionDelayMs);
  }

  private initPage() {
    track("app.init");
    // Sets the margins of the shared instance; the loader from `onDatalazyload` gets its own.
    LazyLoader.instance().set("diff", { top: 50, bottom: 20, left: 20, right: 0 });
    reportSkipData();
    const sellerId = window._DATA_Detail?.seller?.userId;
    // Appended with a leading space, so that classes already on the body stay.
    if (sellerId) document.body.className += ` seller-${sellerId}`;
    track("app.init");
  }

  private initRFQStat() {
    traceAffiliateVisit(this.product);
  }

  private registerSW() {
    this.onLoad(() => registerServiceWorker(this));
  }

  private initTkq() {
    this.onLoad(() =>
      loadModule("detail-m/widgets/tkq/index", (Statistics) => {
        // Assigned only when both the page and the module are ready, and before `start` runs.
        this.tkq = new Statistics(this);
        this.tkq.start();
      }),
    );
  }

  private sendPageRenderSuccess() {
    // Only this exact value leaves the record out; other values and undefined send it.
    if (this.minibuyH5 === "minibuyH5") return;
    this.product.onLoad("bizCode", (bizCode) => recordStep("pageRenderSuccess", { bizCode }, { echo: true }));
  }
}
