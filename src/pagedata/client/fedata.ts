/*
 * Runs the sequence of screens for a page. The first screen sets the state that later requests
 * depend on: the page view id, the schema version, the modules received so far and whether more
 * will follow. Each fellow request sends that state along, drops modules the page already has, and
 * updates it for the next round. Depending on the page context, screens come from the data service
 * or from a browser build of it that is loaded on demand.
 */
import type { FellowRequestInfo, PageInfo } from "../../platform/contracts/page-info";
import { requireDefault } from "../../platform/require-modules";
import { globalScope } from "../../shared/runtime";
import { asArray, asRecord, type UnknownRecord } from "../../shared/values/objects";
import { browserServiceId, fedataConfig } from "../page-config";
import { type ModuleInfo, moduleKey } from "../page-document";
import { campaignPageIdOf } from "../page-url";
import { repairPageDocument, type Screen } from "../read-document";
import { watchForLastScreen } from "../screen-feed";
import type { ClientBuild } from "./builds";
import { DataServiceClient } from "./data-service-client";
import { configureGatewayDomain } from "./gateway-domain";
import { createPageCtx } from "./page-context";
import { checkPageTime } from "./page-time";
import { descriptorSeparator } from "./tracking";
import type {
  FedataOptions,
  FellowScreenCallback,
  PageCtx,
  PageDataClient,
  ScreenSource,
  ScreenSourceClass,
} from "./types";

const defaultFellowDelayMs = 500;

/** Gets a page's screens one after another: from the page-data service, or from its build for the browser. */
export class FedataBase implements PageDataClient {
  readonly pageCtx: PageCtx;
  readonly dataService: DataServiceClient;
  /**
   * Holds the promise rather than the service, so calls made while it loads share one load.
   */
  private dataServicePolyfill?: Promise<ScreenSource<PageCtx>>;
  private pvuuid?: string;
  private schemaVersion?: string;
  private fri?: FellowRequestInfo;
  private gotModules: ModuleInfo[] = [];
  private hasMoreModules = false;
  private isFollowed = watchForLastScreen();
  private untilThere: NonNullable<FedataOptions["untilThere"]>;

  constructor(
    private build: ClientBuild,
    options: FedataOptions = {},
  ) {
    this.pageCtx = createPageCtx(build, options);
    // Without a hook from the page, the next screen is asked for at once.
    this.untilThere = options.untilThere ?? ((ask) => ask());
    this.dataService = new DataServiceClient(build, this.pageCtx);
    // Not awaited: a gateway that can't be configured is logged and doesn't stop the construction.
    this._gatxConfig(globalScope.__systemPreviewEnv);
  }

  async getFirstScreenData(reqParams?: UnknownRecord) {
    const { pageCtx } = this;
    try {
      const screen = pageCtx.useDataService
        ? await this.dataService.getFirstScreenData(pageCtx, reqParams)
        : await this.assembleFirstScreen();
      checkPageTime(pageCtx, screen);
      this.pvuuid = screen.pvuuid;
      this.schemaVersion = screen.pageInfo?.schemaVersion;
      this.gotModules = [...screen.modules];
      // A page may ask for it again.
      this.isFollowed = watchForLastScreen();
      // A first screen that doesn't say whether more follows counts as followed, until the watcher
      // on the next line decides.
      screen.hasMoreModules ??= true;
      this.hasMoreModules = screen.hasMoreModules = this.isFollowed(screen);
      this.fri = screen.fri;
      this.sendApiExp(screen);
      this.publishIds(screen);
      return screen;
    } catch (error) {
      console.error("getFirstScreenData catch error", error);
      pageCtx.log?.e(error);
      // Callers get this general error for a failure in any step above; the cause is in the
      // console and the page's log.
      throw new Error("get first screen data failed");
    }
  }

  getFellowScreenData(
    callback: FellowScreenCallback,
    reqParams?: UnknownRecord,
    delayMs = defaultFellowDelayMs,
  ) {
    // Also the case before a first screen has arrived, since the flag starts as false. The
    // callback then gets "end" synchronously.
    if (!this.hasMoreModules) {
      this.gotModules = [];
      callback("end");
      return;
    }
    this.untilThere(() => this.getNextScreen(reqParams))
      .then((screen) => {
        // Scheduled before the callback runs, so a callback that throws doesn't break the chain,
        // and the delay counts from the screen's arrival.
        setTimeout(() => this.getFellowScreenData(callback, reqParams, delayMs), delayMs);
        callback(screen);
      })
      .catch(console.error);
  }

  getTrackData() {
    return this.dataService.trackData;
  }

  parsePid(pageInfo?: PageInfo) {
    return campaignPageIdOf(pageInfo?.path);
  }

  getDataServicePolyfill() {
    const customId = (this.build.hasPreviewSwitches && fedataConfig().dataServicePolyfill) || undefined;
    // A custom id matters only to the call that starts the load; later calls get the stored
    // promise.
    this.dataServicePolyfill ??= requireDefault<ScreenSourceClass<PageCtx>>(browserServiceId(customId)).then(
      (BrowserDataService) => new BrowserDataService(this.pageCtx.localPageInfo),
      (error) => {
        // The next call tries again.
        this.dataServicePolyfill = undefined;
        throw error;
      },
    );
    return this.dataServicePolyfill;
  }

  _gatxConfig(previewEnv?: string) {
    configureGatewayDomain(this.build, previewEnv).catch(console.error);
  }

  private async assembleFirstScreen() {
    // The parameters and the service don't depend on each other, so they load in parallel.
    const [ctx, service] = await Promise.all([
      this.dataService.getAsyncParam(this.pageCtx),
      this.getDataServicePolyfill(),
    ]);
    return repairPageDocument(asRecord(await service.getFirstScreenData(ctx)));
  }

  private async getNextScreen(reqParams?: UnknownRecord) {
    // Sorted, so that the same set of modules gives the same string in whatever order it arrived:
    // keys "b" and "a" become "a;b".
    const ids = this.gotModules.map(moduleKey).sort();
    // A copy, so the state of one request doesn't leak into the shared page context.
    const ctx: PageCtx = { ...this.pageCtx, pvuuid: this.pvuuid, excludes: ids.join(";") };
    if (this.fri) ctx.fri = JSON.stringify(this.fri);
    if (this.schemaVersion) ctx.schemaVersion = this.schemaVersion;
    const source = ctx.useDataService ? this.dataService : await this.getDataServicePolyfill();
    const screen = repairPageDocument(asRecord(await source.getFellowScreenData(ctx, reqParams)));

    // The watcher sees the screen before known modules are filtered out. State changes only after
    // the answer is in, so a failed request leaves the excludes as they were.
    this.hasMoreModules = screen.hasMoreModules = this.isFollowed(screen);
    screen.modules = screen.modules.filter((module) => !ids.includes(moduleKey(module)));
    this.gotModules.push(...screen.modules);
    this.fri = screen.fri;
    return screen;
  }

  /** Sends the exposure records that the service asks for. */
  private sendApiExp({ trackInfo }: Screen) {
    for (const descriptor of asArray(trackInfo)) {
      const [logkey = "", gokey = "", method, surplus] = String(descriptor).split(descriptorSeparator);
      // Sends descriptors of exactly three parts: with two, the method is undefined, and with
      // four, there is a surplus. Both are skipped.
      if (method !== undefined && surplus === undefined)
        this.pageCtx.tracker.tallyx(logkey, "EXP", gokey, method);
    }
  }

  /** All slot requests of the page carry the page view's id and the campaign page's. */
  private publishIds({ pageInfo, pvuuid }: Screen) {
    if (!pageInfo) return;
    globalScope.__pvuuid = pageInfo.__pvuuid = pvuuid;
    const pid = this.parsePid(pageInfo);
    // Without a campaign page id, the forced slot parameter keeps its earlier value.
    if (!pid) return;
    globalScope.$mosaiko ??= {};
    globalScope.$mosaiko.forceDynamicParams ??= {};
    globalScope.$mosaiko.forceDynamicParams.zvh_pid = pid;
  }
}
