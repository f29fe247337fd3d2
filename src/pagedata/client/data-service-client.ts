/*
 * Fetches the first screen of a page and then its fellow screens, and turns each answer into a
 * screen that is ready to render. An answer is repaired, its failed slots are refilled, and its
 * track map and plugin data are merged in. The first screen leaves its track map, its plugins and,
 * on the intranet, a track data collector in fields that the fellow screens read, so it has to
 * come first. Both paths end in the same step, which stamps the sequence number and reports
 * fallbacks.
 */
import { makePageViewId } from "../../shared/page-view-id";
import { globalScope } from "../../shared/runtime";
import { isTrue } from "../../shared/values/flags";
import { asRecord, isPlainObject, type UnknownRecord } from "../../shared/values/objects";
import { moduleKey } from "../page-document";
import { repairPageDocument, type Screen } from "../read-document";
import type { ClientBuild } from "./builds";
import { checkPagePath, hasOtherSchema } from "./checks";
import { markFallbackData, refillFailedData } from "./failed-data";
import { wantsGray } from "./screen-request";
import { ScreenSources } from "./screen-sources";
import { mergePluginData, mergeTrackMap } from "./tracking";
import type { PageCtx, TrackData } from "./types";

/** Gets a page's screens from the page-data service, checks them, and completes the modules' data. */
export class DataServiceClient extends ScreenSources {
  /**
   * Stays undefined unless a first screen is marked as intranet. From then on, each finished
   * screen adds to it.
   */
  trackData?: TrackData;
  private inApp = isTrue(globalScope.__inApp);
  /** Of the first screen. */
  private trackMap: UnknownRecord = {};
  private plugins: UnknownRecord = {};

  constructor(build: ClientBuild, pageCtx: PageCtx) {
    super(build, pageCtx);
    // Nothing competes with the prefetch; without one, the first request should find its parameters ready.
    if (this.inApp && pageCtx.usePrefetch) return;
    if (this.inApp) this.cfgBaseSeed(pageCtx);
    this.getAsyncParam(pageCtx);
  }

  async getFirstScreenData(ctx: PageCtx, extra?: UnknownRecord) {
    const screen = await this.getCheckedFirstScreen(ctx, extra);
    await this.fillGaps(ctx, screen);
    if (isTrue(screen.sysInfo?.isOrvqIntranet)) {
      this.trackData = { pageInfo: screen.pageInfo ?? {}, data: {}, traceId: [] };
    }
    this.trackMap = asRecord(screen.trackMap);
    this.plugins = asRecord(screen.plugins);

    const startedAt = Date.now();
    mergeTrackMap(screen);
    // Takes every plugin id here, while a fellow screen accepts just the ids of modules it holds
    // itself.
    mergePluginData(screen, () => true);
    screen.trackProcessTime = Date.now() - startedAt;
    ctx.log?.i(`track process time:${screen.trackProcessTime}`);

    const isFallback = isTrue(screen.isBottomData);
    screen.resStatus ||= isFallback ? "server-bottom" : "normal";
    // The id in a fallback document is the same for all visitors.
    if (isFallback && !this.inApp && this.build.renewsFallbackPvuuid) screen.pvuuid = makePageViewId();
    return this.finish(screen);
  }

  async getFellowScreenData(ctx: PageCtx, extra?: UnknownRecord) {
    this.tracker.addStatus("fellow");
    this.sequence++;
    const document = await this.getBySelf(ctx, extra).catch((error) => {
      // Whoever asks again wants this screen, not the one after it.
      this.sequence--;
      throw error;
    });
    const screen = repairPageDocument(document ?? {});
    await this.fillGaps(ctx, screen);
    // The first screen's plugins replace whatever the fellow answer brought, because the merge
    // below reads them from the screen.
    screen.plugins = this.plugins;
    if (this.build.fellowTrackMap === "first screen") screen.trackMap = this.trackMap;
    mergeTrackMap(screen);
    mergePluginData(screen, (id) => screen.modules.some((module) => moduleKey(module) === id));
    return this.finish(screen);
  }

  private async getCheckedFirstScreen(ctx: PageCtx, extra?: UnknownRecord) {
    const { __INIT_DATA } = globalScope;
    // Data already in the page needs no request. It skips the path check, the schema check and the
    // status records below.
    if (isPlainObject(__INIT_DATA)) return repairPageDocument(__INIT_DATA);
    this.tracker.addStatus("first");
    const mayPrefetch = this.inApp && ctx.usePrefetch && ctx.inRightClientContainer;
    const usesPrefetch = mayPrefetch && !ctx.forceStatic && !wantsGray(ctx);
    const document = await (usesPrefetch ? this.getByNative(ctx, extra) : this.getBySelf(ctx, extra));
    this.tracker.reportMissingFields(document, ctx.pageUrl);
    const screen = repairPageDocument(document ?? {});
    checkPagePath(ctx, screen);
    // On a mismatch the service is asked directly once more, and that answer is taken whatever its
    // schema, so a lasting mismatch can't cause a loop.
    if (!hasOtherSchema(ctx, screen)) return screen;
    ctx.log?.e("data schema version not equal with page schema version");
    return repairPageDocument((await this.getBySelf(ctx)) ?? {});
  }

  private async fillGaps(ctx: PageCtx, screen: Screen) {
    markFallbackData(screen);
    // Comes before the refill, which loads the slot client's modules on demand.
    if (screen.failApp?.length && screen.seed) this.cfgBaseSeed(ctx, false);
    await refillFailedData(ctx, screen);
  }

  private finish(screen: Screen) {
    if (this.trackData) {
      // Modules are merged by id, so a later screen's data replaces earlier data under the same
      // id.
      Object.assign(this.trackData.data, screen.data);
      if (screen.traceId) this.trackData.traceId.push(screen.traceId);
    }
    screen.sequence = this.sequence;
    if (isTrue(screen.isBottomData)) globalScope.__jumbrelRespBottom = true;
    this.tracker.reportDataBottom(screen);
    return screen;
  }
}
