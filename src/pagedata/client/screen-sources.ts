import { homeRegionId } from "../../shared/regions";
import { globalScope } from "../../shared/runtime";
import { pageBuilderPreReleaseHost } from "../../shared/settings/page-data";
import { commaList } from "../../shared/values/flags";
import { asArray, asString, isPlainObject, type UnknownRecord, valueAt } from "../../shared/values/objects";
import { prefetchTimeoutMessage } from "../app-prefetch";
import { olderPageFallbackFile } from "../fallback/older-page-fallback";
import { fedataConfig } from "../page-config";
import { isScreenFor } from "../read-document";
import { renewSeed } from "../stored-seed";
import type { ClientBuild } from "./builds";
import { DataStatusTracker } from "./records";
import { ResourceFilter } from "./resource-filter";
import { gatewayRequest, requestData } from "./screen-request";
import type { PageCtx, VisitorParams } from "./types";
import { gatherVisitorParams, getRegionId } from "./visitor";

/** Only the page's own `__getBottom` can deliver nothing. */
type Delivery = Promise<UnknownRecord | undefined>;

/** Where screens come from: the app's prefetch, the service, a fallback document. Each turns to the next. */
export class ScreenSources {
  readonly tracker: DataStatusTracker;
  readonly resFilter: ResourceFilter;
  /** The number of the screen that is being requested. */
  sequence = 1;
  private asyncParamPromise?: Promise<VisitorParams>;
  private hasBaseSeed = false;

  constructor(
    protected build: ClientBuild,
    pageCtx: PageCtx,
  ) {
    this.tracker = new DataStatusTracker(build, pageCtx);
    const loadedFiles = build.sharesResourceList ? globalScope.resource_filter_withoutHost : undefined;
    this.resFilter = new ResourceFilter(loadedFiles);
  }

  /** Adds the visitor's cookies, id and position to the context. They are gathered once. */
  async getAsyncParam(ctx: PageCtx): Promise<PageCtx> {
    this.asyncParamPromise ??= gatherVisitorParams(ctx);
    return Object.assign(ctx, await this.asyncParamPromise);
  }

  protected async getByNative(ctx: PageCtx, extra?: UnknownRecord): Delivery {
    this.tracker.addStatus("prefetch");
    const startedAt = Date.now();
    try {
      const document = await ctx.prefetchReq(asString(ctx.pageUrlParams.zvh_pid), ctx);
      this.filterRes(document);
      if (!ctx.useAsyncRender) document.comboJSScript = "";
      this.tracker.addStatus("suc").sendStatus();
      document.prefetchTime = Date.now() - startedAt;
      ctx.log?.i(`prefetch data time:${document.prefetchTime}`);
      return document;
    } catch (failure) {
      console.error(failure);
      const reason = failure instanceof Error ? failure.message : failure;
      this.tracker.addStatus(reason === prefetchTimeoutMessage ? "timeout" : "fail");
      this.cfgBaseSeed(ctx);
      return this.getBySelf(ctx, extra);
    }
  }

  protected async getBySelf(ctx: PageCtx, extra?: UnknownRecord): Delivery {
    const data = requestData(await this.getAsyncParam(ctx), this.sequence, extra);
    this.tracker.addStatus("self");
    if (ctx.forceStatic) {
      ctx.log?.i("forceDynamic is true, _getBottom");
      return this.getBottom(ctx, data);
    }
    const startedAt = Date.now();
    try {
      const document = valueAt(await ctx.gatxReq(gatewayRequest(ctx, data)), "data", "resultValue");
      if (!isScreenFor(ctx.device, document)) throw new Error("fs data get by gatx cause error");
      const durationMs = Date.now() - startedAt;
      ctx.log?.i(`by self gatx time:${durationMs}`);
      this.filterRes(document);
      this.tracker.addStatus("suc").sendStatus();
      this.tracker.sendRequestTime(ctx, ctx.excludes ? "fellow" : "first", durationMs);
      return document;
    } catch (error) {
      this.tracker.addStatus("fail");
      ctx.log?.e("getBySelf  req catch error, here is detail:");
      ctx.log?.e(error);
      return this.getBottom(ctx, data);
    }
  }

  private async getBottom(ctx: PageCtx, data: UnknownRecord): Delivery {
    this.cfgBaseSeed(ctx);
    globalScope.__jumbrelRespBottom = true;
    if (typeof globalScope.__getBottom === "function") {
      const document = await new Promise((resolve) => globalScope.__getBottom?.(ctx, data, resolve));
      return isPlainObject(document) ? document : undefined;
    }
    const params = fallbackParams(data, await getRegionId());
    try {
      return await this.getBottomDefault(ctx, params).catch((error) => {
        if (this.sequence === 1) throw error;
        // The CDN can't hold a file for every set of modules that visitors have had, but one for every number.
        const bySequence = params.map<Param>((param) =>
          param[0] === "excludes" ? ["sequence", this.sequence] : param,
        );
        return this.getBottomDefault(ctx, bySequence);
      });
    } catch (error) {
      this.tracker.addStatus("fail").sendStatus();
      console.error("get bottom catch err:", error);
      throw new Error("get bottom failed");
    }
  }

  private async getBottomDefault(ctx: PageCtx, params: Param[]) {
    this.tracker.addStatus("bottom");
    const startedAt = Date.now();
    const { url, callbackName } = olderPageFallbackFile(ctx.pageUrl, params, {
      bottomUrlPrefix: fedataConfig().jumbrelBottomDomain,
      pageUrlBottomQueryKeys: this.build.fallbackQueryKeys,
    });
    const document = await ctx.fetchReq({ url, method: "jsonp", callback: callbackName });
    if (!isScreenFor(ctx.device, document)) throw new Error("get bottom data empty");
    ctx.log?.i(`by bottom fetch time:${Date.now() - startedAt}`);
    this.tracker.addStatus("suc").sendStatus();
    renewSeed(document);
    return { ...document, resStatus: "oss-bottom", isBottomData: true };
  }

  /** Tells the loader, once, where the modules for fallbacks and refills lie. */
  protected cfgBaseSeed(ctx: PageCtx, useDaily = ctx.pageUrlObj?.hostname === pageBuilderPreReleaseHost) {
    if (!this.hasBaseSeed) ctx.baseSeedCfg(undefined, useDaily);
    this.hasBaseSeed = true;
  }

  private filterRes({ device, seedComboUris }: UnknownRecord) {
    if (device !== "native") return;
    for (const combo of asArray(seedComboUris))
      this.resFilter.addBaseComboRes(asString(valueAt(combo, "uri")));
  }
}

type Param = [name: string, value: unknown];

/** What tells this screen's fallback document from the page's others, by name. */
function fallbackParams(data: UnknownRecord, regionID: string) {
  const params = commaList(data.backupParams).map<Param>((name) => [name, data[name]]);
  if (regionID !== homeRegionId) params.push(["regionID", regionID]);
  return params.sort(([one], [other]) => (one < other ? -1 : 1));
}
